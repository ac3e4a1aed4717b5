/*
 * Moves the sandbox's calendar or logs in elsewhere while the app is open, and checks what has
 * changed once the app is back from the background. `comeBack` plays that return, and the tests
 * look only after it has been answered.
 */
import { semesterStart } from '../../sandbox/school/school_years'
import { expect, tablet, test } from '../fixtures'
import type { App } from '../pages/app'
import { MarkingScreen } from '../pages/marking_screen'

test.use({ size: tablet })

/** From the background, once all that this asks for has been answered. */
async function comeBack(app: App): Promise<void> {
  // Set up before the event, or a quick answer would pass unseen.
  const answered = app.page.waitForResponse(/loginuserinfo\/terminfo/)
  const inside = await app.inside()
  await inside.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await answered
}

test('a semester that has begun fills the tabs, and leaves what lies above them', async ({
  app,
  sandbox: { state },
}) => {
  // One millisecond before the semester starts, so the list is still empty.
  state.calendar = () => semesterStart(Date.now()) - 1
  await app.startAt('考试阅卷')
  await app.shows('暂无内容')
  state.calendar = () => Date.now()
  await comeBack(app)
  const task = app.button('批阅').first()
  // The handle holds this very element, so a list that was built anew would leave it disconnected,
  // though it looks the same.
  const shown = await task.elementHandle()
  await comeBack(app)
  expect(await shown?.evaluate((one) => one.isConnected)).toBe(true)

  const screen = new MarkingScreen(app)
  await screen.enter('批阅', '初二数学期中联考')
  await screen.give('1')
  const scores = await screen.scores()
  // A step of a year empties the list below, while the open marking keeps its scores.
  state.calendar = () => Date.now() + 365 * 24 * 3600_000
  await comeBack(app)
  expect(await screen.scores()).toEqual(scores)
  await app.back()
  await app.answer('当前批改尚未提交', '不提交')
  await app.shows('暂无内容')
})

test('whoever has logged in on another device hears of it on coming back', async ({
  app,
  school,
}) => {
  const screen = await MarkingScreen.open(app)
  await school.login('teacher')
  await comeBack(app)
  await expect(app.alert('同一账号已在其他设备登录')).toBeVisible()
  expect(await school.requests('batch_save_marking_exception_info')).toEqual([])
  await app.answer('同一账号已在其他设备登录', '确定')
  await expect(app.button('登录')).toBeVisible()
  await expect(screen.title).toHaveCount(0)
})
