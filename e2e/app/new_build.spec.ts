import { expect, test } from '../fixtures'
import { MarkingScreen } from '../pages/marking_screen'
import { replaceBuild } from '../pages/replace_build'
import { tapUntil } from '../pages/touch'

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
  await app.hasArrived()
  await screen.submit()
  await screen.shows('第12题（4/15）')
  await app.openRoute('/SuggestReplyAddPage')
  await app.shows(openAnew)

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
  await app.hasArrived()
  await expect(text).toHaveValue('键盘坏了')

  // a service has no page to say it on
  const pickPhoto = async () => {
    await tapUntil(app.button('添加图片'), app.button('相册'))
    await app.button('相册').click()
  }
  await pickPhoto()
  await app.shows('应用已更新，请先提交未完成的内容，再重新打开')
  await text.fill('')
  // one question, whatever a screen misses
  const inside = await app.inside()
  await inside.evaluate(({ host }) => {
    void host().playback.keepAwake(AbortSignal.timeout(5000))
    void host().files.exists('a')
  })
  await app.answer(openAnew, '稍后')
})
