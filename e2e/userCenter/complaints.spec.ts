/*
 * Tests of complaints from both ends: a teacher writes one with pictures, and a manager finds and
 * answers it in an inbox with tabs. One test passes through both accounts in turn, with a logout
 * between them. The requests that reached the school are counted, to show that a failed upload
 * sends nothing, a double click sends once, and a tab loads again when it is chosen again.
 */
import { createCanvas } from '@napi-rs/canvas'
import { expect, test } from '../fixtures'
import type { QorId } from '../../src/json/qor_json'
import { openRows, write } from '../pages/account'

test('a complaint survives a refused upload, reaches the inbox, and its answer comes back', async ({
  app,
  school,
}) => {
  const comment = '三份答题卡扫描歪了'
  // The locator is looked up anew at each use, so it finds the teacher's card and later the same
  // complaint in the manager's inbox.
  const card = app.screen.getByRole('article').filter({ hasText: comment })
  await openRows(app, 'teacher', '受理回复', '投诉建议')
  await write(app, comment, 3)
  // Three pictures are the most a complaint takes, so the button for more is gone.
  await expect(app.button('添加图片')).toHaveCount(0)
  await school.refuse('PUT storage', { code: 'FAILURE', msg: '' })
  await app.button('提交').click()
  await app.shows('上传失败,请稍后再试')
  // The pictures go up before the complaint does. As an upload failed, no complaint may have been
  // sent, and the text must still be there for another try.
  expect(await school.requests('POST loginuserinfo/suggestion')).toEqual([])
  await expect(app.screen.locator('textarea')).toHaveValue(comment)
  await expect(app.text('上传失败,请稍后再试')).toHaveCount(0)
  // Two quick clicks must make one complaint, which the count of requests proves below.
  await app.button('提交').dblclick()
  await expect(card.getByRole('button')).toHaveCount(3)
  expect(await school.requests('POST loginuserinfo/suggestion')).toHaveLength(1)
  await app.back()
  await app.logOut()

  await app.logIn('manager')
  await app.tab('个人中心').click()
  await app.button('问题受理').click()
  await app.button('提交人信息').first().click()
  await expect(app.alert('提交人信息')).toContainText('班级：初二(3)班')
  await app.button('关闭').click()
  await app.screen.getByRole('article').nth(8).scrollIntoViewIfNeeded()
  // Scrolling to the ninth card brings the rest of the list, eleven in all.
  await expect(app.screen.getByRole('article')).toHaveCount(11)
  await app.tab('教师 (4)').click()
  // while the rows still move, the test's own scrolling would swipe to another tab
  await expect(card).toBeVisible()
  await expect(app.text('刷新中...').last()).toBeHidden()
  // Without `exact`, the name would also match longer labels that contain 处理.
  await card.getByRole('button', { name: '处理', exact: true }).click()
  await write(app, '已 重新扫描', 1)
  await app.button('确定').click()
  await expect(card).toContainText('沈若岚 处理')
  // The answered complaint no longer counts, so the tab goes from 4 to 3.
  await expect(app.tab('教师 (3)')).toBeVisible()
  await app.back()
  await app.logOut()

  await app.logIn('teacher')
  await app.tab('个人中心').click()
  await app.button('受理回复').click()
  await expect(card).toContainText(/已处理.*处理结果已 重新扫描/)
  // The card's first three buttons are the teacher's own pictures and the fourth is the one sent
  // with the answer. It opens as a set of its own, hence 1/1.
  await card.getByRole('button').nth(3).click()
  await app.shows('1/1')
})

test('a complaint takes no text that is named like a picture, and sends a picture as it is', async ({
  app,
  school,
}) => {
  // PNG bytes that are sent under the name of a JPEG below, so a conversion on the way would show
  // in the comparison.
  const picture = createCanvas(300, 200).toBuffer('image/png')
  await openRows(app, 'teacher', '受理回复', '投诉建议')
  const editor = app.screen.locator('textarea')
  await editor.fill('答题卡')
  await editor.blur()
  await app.button('添加图片').click()
  const chooser = app.page.waitForEvent('filechooser')
  await app.button('相册').click()
  // The first file is plain text behind a picture's name. It is turned down with a message, while
  // the second is still taken.
  const files = [Buffer.from('no picture'), picture]
  await (
    await chooser
  ).setFiles(files.map((buffer, at) => ({ name: `${at}.jpg`, mimeType: 'image/jpeg', buffer })))
  await app.shows('获取照片失败, 请重试')
  await expect(app.button('删除图片1')).toBeVisible()
  await expect(app.button('删除图片2')).toHaveCount(0)
  await app.button('提交').click()
  // Gives nothing until the complaint has arrived, so it can be polled.
  const sent = async () => (await school.requests('POST loginuserinfo/suggestion'))[0]?.params
  await expect.poll(sent).toBeTruthy()
  const { fileUrls } = (await sent()) as { fileUrls: string[] }
  const stored = await Promise.all(fileUrls.map(async (url) => (await fetch(url)).arrayBuffer()))
  // The stored files are fetched and compared byte for byte: one file, unchanged.
  expect(stored.map((bytes) => Buffer.from(bytes))).toEqual([picture])
})

test('a swipe over the cards leads to the next tab, and a tab that returns loads anew', async ({
  app,
  school,
}) => {
  const cards = app.screen.locator('article')
  await openRows(app, 'manager', '问题受理')
  await expect(cards).toHaveCount(9)
  // A trial click clicks nothing but waits until the card is at rest and can be hit, so that the
  // swipe starts on it.
  await cards.first().click({ trial: true })
  await app.swipe(400, 350, 40)
  await expect(app.tab('教师')).toHaveAttribute('aria-selected', 'true')
  await expect(cards.filter({ hasText: '林晓岚' }).first()).toBeVisible()
  await expect(cards.filter({ hasText: '谭清妍' })).toHaveCount(0)
  await app.tab('学生').click()
  await expect(cards).toHaveCount(9)
  // One request for the students, one for the teachers, and one more for the students on return.
  expect(await school.requests('GET school/suggestion')).toHaveLength(3)
})

test("a colleague's answer shows on the way back to the inbox", async ({ app, school }) => {
  const card = app.screen.getByRole('article').filter({ hasText: '这两道题我的答案' })
  const inbox = 'usercenter/teacher/school/suggestion'
  await openRows(app, 'manager', '问题受理')
  await expect(card).toContainText('未处理')
  // Takes the number out of the tab's label: '学生 (12)' gives '12', and 11 is expected at the end.
  const [, count] = /(\d+)/.exec((await app.tab('学生').textContent()) ?? '') ?? []
  await card.getByRole('button', { name: '处理', exact: true }).click()
  await expect(app.screen.locator('textarea')).toBeVisible()
  const range = { pageNum: 1, pageSize: 9, userTypeCode: 'STUDENT' }
  // Another account answers the complaint straight at the server while the manager has the same
  // one open. The page learns of it only if it loads again on the way back.
  const { dataList } = (await school.call('operator', 'GET', inbox, range)) as {
    dataList: { id: QorId; comment: string }[]
  }
  const suggestId = String(dataList.find((one) => one.comment.startsWith('这两道题'))?.id)
  const answer = { handleStatus: 'SOLVED', remarks: '已更正', suggestId }
  await school.call('operator', 'POST', `${inbox}/solve`, answer)
  await app.back()
  await expect(card).toContainText('已更正')
  await expect(app.tab(`学生 (${Number(count) - 1})`)).toBeVisible()
})
