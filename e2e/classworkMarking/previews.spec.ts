/*
 * Checks that what lies over the marking screen belongs to the student and question now shown, and
 * goes when it is left. The sandbox plays the slow or failing server: a reply is dropped or held
 * while the taps go on, and its record of requests shows how many were sent.
 */
import { ClassworkCommands } from '../../sandbox/classwork/classwork_commands'
import { expect, test } from '../fixtures'
import { firstClasswork } from '../pages/classwork_list'
import { ClassworkMarkingScreen } from '../pages/classwork_marking_screen'

test("the question, the pictures and the paper are always the present student's", async ({
  app,
  school,
  sandbox,
}) => {
  const { classes } = sandbox.state.part(ClassworkCommands).stored(firstClasswork)
  // Index 1 is the student whom the screen counts as 2/12 after one tap on 下一份.
  const second = classes.find(({ name }) => name.includes('(3)'))?.students[1]
  const screen = await ClassworkMarkingScreen.start(app, { question: '1' })
  const panel = app.alert('原题（题号：1~4）')
  const question = panel.frameLocator('iframe[title=题目]').locator('main')
  const chip = (name: string) => panel.getByRole('button', { name, exact: true })
  await app.button('原题').click()
  await expect(question).not.toBeEmpty()
  const first = await question.innerText()
  // The lost reply brings up the reload button, so question 3 must arrive by the second attempt.
  await school.drop('viewQuestion')
  await chip('3').click()
  await app.button('重新加载').click()
  await expect(question).not.toBeEmpty()
  expect(await question.innerText()).not.toBe(first)
  await chip('关闭').click()

  await app.button('查看原图').click()
  await app.button('向左旋转').waitFor()
  await app.back()

  await app.button('下一份').click()
  await screen.shows('（2/12）')
  // Held back, the reply keeps the loading view up long enough for another tap.
  const late = await school.hold('stuQuestionInfoByStu')
  await app.button('原卷').click()
  await late.reached()
  // further taps begin nothing anew
  await expect(app.frame.locator('.zv-loading-view')).toBeVisible()
  // Forced, because Playwright would otherwise wait until nothing covers the button.
  await app.button('原卷').click({ force: true })
  await late.release()
  await app.button('向左旋转').waitFor()
  expect(await school.requests('stuQuestionInfoByStu')).toHaveLength(1)
  const shown = app.screen.locator('.hd-photo-preview-page')
  await expect(shown).toHaveCount(1)
  // The picture's address has the student's id as a folder, which tells whose paper it is.
  await expect(shown.locator('img[src^=http]').first()).toHaveAttribute(
    'src',
    new RegExp(`/${second?.id}/`),
  )
})

test('who leaves a picture leaves its download too, however slow that is', async ({ app }) => {
  await ClassworkMarkingScreen.start(app, { question: '1' })
  await app.button('原卷').click()
  const shown = app.screen.locator('.hd-photo-preview-page')
  await app.button('向左旋转').waitFor()
  // A fetch is neither continued nor answered here, so the download stays pending until the test
  // ends.
  await app.page.route('**', (route) => {
    if (route.request().resourceType() !== 'fetch') void route.continue()
  })
  // A press of 800 ms brings up the menu for saving.
  await shown.locator('img[src^=http]').first().click({ delay: 800 })
  await app.button('保存到相册').click()
  const overlay = app.frame.locator('.zv-loading-view')
  await overlay.waitFor()
  await app.back()
  await expect(shown).toHaveCount(0)
  await expect(overlay).toHaveCount(0)
})
