/*
 * Replaces the build under a running app and checks that the app asks for a new start only when
 * nothing is left to submit. An unsubmitted mark and typed text are tried in turn.
 */
import { expect, test } from '../fixtures'
import { MarkingScreen } from '../pages/marking_screen'
import { replaceBuild } from '../pages/replace_build'

const openAnew = '应用已更新，请重新打开'
const submitFirst = '应用已更新，请先返回并提交未完成的内容'

test('an app whose build has gone from the server starts anew, once nothing is left to submit', async ({
  app,
}) => {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion('12')
  await replaceBuild(app.page)
  await screen.give('4')
  await app.openRoute('/SuggestReplyAddPage')
  await app.shows(submitFirst)
  await app.button('返回').last().click()
  await screen.submit()
  await screen.shows('第12题（4/15）')
  await app.openRoute('/SuggestReplyAddPage')
  await app.shows(openAnew)

  // With the page's route handlers gone, the new start gets its files from the server again.
  await app.page.unrouteAll()
  await app.button('重新打开').click()
  await app.tab('个人中心').waitFor()
  await app.openRoute('/SuggestReplyAddPage')
  const text = app.screen.getByRole('textbox').last()
  await text.fill('键盘坏了')
  await replaceBuild(app.page)
  await app.openRoute('/UsercenterSettingPage')
  await app.shows(submitFirst)
  await app.back()
  await expect(text).toHaveValue('键盘坏了')

  // a part of a screen has no page to say it on
  const inside = await app.inside()
  const missParts = () =>
    inside.evaluate(() => {
      // Two failed parts in one go, sent as the event Vite dispatches when a preload fails.
      for (const name of ['player', 'editor'])
        dispatchEvent(Object.assign(new Event('vite:preloadError'), { payload: new Error(name) }))
    })
  await missParts()
  await app.shows('应用已更新，请先提交未完成的内容，再重新打开')
  // An empty field leaves nothing to submit, so the message changes to the new start.
  await text.fill('')
  // one question, however many are missing
  await missParts()
  await app.answer(openAnew, '稍后')
})
