/*
 * Follows a specialist from the audit list to recommendations by class and by grade, for exams and
 * a combined task. Some open as a web page and are left by its own 返回, the summary is a screen of
 * the app.
 */
import { expect, tablet, test } from '../fixtures'
import { openRows } from '../pages/account'
import { openEntry } from '../pages/exam_list'
import { tap } from '../pages/touch'
import { webPage } from '../pages/web_page'

// on a phone the analyses are turned, and a click into a turned page misses
test.use({ size: tablet })

test('a specialist audits the recommendations of exams and of a combined task', async ({
  app,
  school,
}) => {
  await openRows(app, 'manager', '资源审核')
  const page = webPage(app, '网页')
  // Held back so that the moment between choosing a subject and opening the page lasts: the
  // chooser must be gone by then, not only after the answer.
  const version = await school.hold('data/version')
  await openEntry(app, '综合素养测评', '班级推题')
  await app.button('英语').click()
  await version.reached()
  await expect(app.text('请选择科目：')).toHaveCount(0)
  await version.release()
  await expect(page.getByText('班级推题 · 英语')).toBeVisible()
  await tap(page, '返回')

  await openEntry(app, '综合素养测评', '推题汇总')
  await app.shows('初二(3)班', '林晓岚')
  await app.button('数学').click()
  await app.chooseFromWheel('英语')
  await app.shows('彭世杰')
  await expect(app.text('林晓岚').filter({ visible: true })).toHaveCount(0)
  await app.tab('年级推题').click()
  await app.shows('推题人')
  await expect(app.screen.getByRole('cell', { name: '语文' })).toBeVisible()
  await app.tab('班级推题').click()
  // Back on this tab the subject is 数学 again, not the 英语 chosen before.
  await expect(app.button('数学')).toBeVisible()
  await app.back()

  await openEntry(app, '错题组合', '年级推题')
  await expect(page.getByRole('heading', { name: '期中A&B卷#1 错题组合' })).toBeVisible()
  await tap(page, '返回')
  await openEntry(app, /初二数学\d+月月考/, '年级推题')
  await app.shows('当前无权限查看')
})
