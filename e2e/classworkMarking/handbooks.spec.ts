/*
 * Follows handbooks through download, records, a restart, sharing and deletion in one long test.
 * Later steps rely on the two files kept by earlier ones. Storage requests are held to see
 * progress and dropped to see a failure, while the sandbox's list of requests shows what was asked
 * for.
 */
import { Classworks } from '../../sandbox/classwork/classworks'
import { expect, test } from '../fixtures'
import { isCut } from '../pages/app'
import { download, general, leaveRecords, personalized, startAtHandbooks } from './handbook_pages'

test('handbooks are chosen, downloaded, kept, previewed, shared and deleted', async ({
  app,
  sandbox,
  school,
}) => {
  const longName = `八年级数学第一学期 第十五章 分式与分式方程 ${personalized}`
  // Renamed before the app starts, so that it loads the long name from the beginning.
  for (const { plan } of sandbox.state.part(Classworks).all)
    if (plan.name === personalized) plan.name = longName
  const [pdf, word] = [`${general}-典例精练教师版`, `${longName}-年级推题教师版`]
  await startAtHandbooks(app)
  await download(app, general, '典例精练教师版')
  await expect(app.button(pdf)).toBeEnabled()
  await leaveRecords(app)
  // Set after the first file is done, so it holds the second one at 0.00%.
  const slow = await school.hold('GET storage')
  await download(app, personalized, '原题解析', '原题')
  await app.shows('0.00%')
  await leaveRecords(app)
  await app.button('下载记录').click()
  await app.shows('0.00%', word)
  await leaveRecords(app)
  // The same choice again while it is still downloading: the request is sent, but the records keep
  // a single entry.
  await download(app, personalized, '原题解析', '原题')
  await app.shows('0.00%')
  await expect(app.text(word)).toHaveCount(1)
  await slow.release()
  await expect(app.button(word)).toBeEnabled()
  // The long name has to be readable in full.
  expect(await app.text(word).evaluate(isCut)).toBe(false)
  expect(await school.requests('recommendDownload')).toMatchObject([
    { params: { userType: 'teacher' } },
    { params: { personalParts: ['extraContents', 'extraAnswers', 'wrongs', 'explains'] } },
    { params: { personalParts: ['extraContents', 'extraAnswers', 'wrongs', 'explains'] } },
  ])

  await app.reload()
  await app.tab('作业批改').click()
  await app.text('高效复习手册').click()
  // The new download fails and loses its entry; the two files from before the reload stay.
  await school.drop('GET storage', { every: true })
  await download(app, general)
  await app.shows('文件下载失败，该项已移除', pdf, word)
  await expect(app.button('分享')).toHaveCount(2)
  const shared = app.page.waitForEvent('download')
  // The last entry is the oldest, the first file that was downloaded.
  await app.button('分享').last().click()
  expect((await shared).suggestedFilename()).toBe(`${pdf}.pdf`)
  await app.button(word).click()
  await expect(app.screen.getByRole('heading', { name: word })).toBeVisible()
  await app.back()

  // A swipe may not uncover the button the first time, so swipe and tap are repeated together. The
  // short limit on the tap leaves time for another try.
  await expect(async () => {
    await app.swipe(130, 250, 30)
    await app.button('删除').click({ timeout: 2000 })
  }).toPass()
  await expect(app.text(word)).toHaveCount(0)
  await app.button('批量删除').click()
  await expect(app.button('删除')).toBeDisabled()
  await app.button(pdf).click()
  await app.shows('已选 1 份')
  await app.button('删除').click()
  await app.shows('已选 0 份', '暂无内容')
  await leaveRecords(app)
  // Opens the records anew, to see that the deleted entries do not come back.
  await app.button('下载记录').click()
  await app.shows('暂无内容')
})
