/*
 * Visits the materials of one topic, then of another, then of the first again. Both hold an
 * archive of the same name, so a download must be remembered for its own topic alone.
 */
import { expect, test } from '../fixtures'
import { openHolidayMarking, openResources } from '../pages/holiday_lists'
import { tapUntil } from '../pages/touch'

const triangles = '专题九 全等三角形微课'

test('materials show when they are open, and archives of one name stay apart', async ({
  app,
  school,
}) => {
  const section = (name: string) => app.screen.getByRole('region', { name })
  const archive = app.screen.getByRole('group', { name: '练习资料.zip' })
  const download = archive.getByRole('button', { name: '下载' })
  await openHolidayMarking(app)
  await openResources(app, triangles)
  await expect(app.text('个性化作业')).toHaveCount(0)
  await school.refuse('GET storage', { code: 'FAILURE', msg: '' })
  await download.click()
  await app.shows('文件下载失败')
  // After the refused download the button must still work, so it is clicked until the archive can
  // be opened.
  await tapUntil(download, archive.getByText('打开', { exact: true }))
  await app.back()
  // The page has to be gone, or `archive` would still find the old topic's file.
  await expect(archive).toHaveCount(0)

  await openResources(app)
  await expect(section('解析资料')).toContainText(/\d{4}-\d\d-\d\d \d\d:\d\d 开放/)
  await expect(section('课前资料')).toContainText('暂无资料')
  await expect(section('课后资料')).toContainText('暂未发布')
  await expect(download).toBeVisible()
  await app.back()
  await expect(archive).toHaveCount(0)

  await openResources(app, triangles)
  // The first topic's archive can be opened without another download.
  await expect(archive).toContainText(/打开$/)
})
