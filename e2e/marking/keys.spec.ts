/*
 * Drives the columns and the keypad from the keyboard, with a first question worth 60 points and
 * automatic submission, and counts the save requests.
 */
import { expect, tablet, test } from '../fixtures'
import { MarkingScreen } from '../pages/marking_screen'

test.use({ size: tablet })

test('a key that is held gives one score, and two quick presses are two', async ({
  app,
  school,
  sandbox,
}) => {
  const exam = '初二数学期中联考'
  const [question] = sandbox.state.exams.titled(exam).plan.groups[0]?.questions ?? []
  if (question) Object.assign(question.onSheet, { itemScores: [60] })
  const screen = await MarkingScreen.open(app, '批阅', exam)
  await app.button('设置').click()
  await screen.sheet.getByRole('switch', { name: '自动提交' }).check()
  await screen.confirmSettings()
  const saves = async () => (await school.requests('batch_save_marking_exception_info')).length
  const { keyboard } = app.page

  await screen.columns.getByRole('button', { name: '3', exact: true }).focus()
  // Pressing down again without a release counts as a repeat. Sixty beats of 33 ms hold the key
  // for about two seconds, long enough for the next answer to come under it.
  for (let beat = 0; beat < 60; beat++) {
    await keyboard.down('Enter')
    await app.page.waitForTimeout(33)
  }
  await keyboard.up('Enter')
  expect(await saves()).toBe(1)

  await app.button('打分板').click()
  await screen.keypad.getByRole('button', { name: '1', exact: true }).focus()
  await keyboard.press('Enter')
  // Two presses of 1 make the number 11, one complete score and so one more save.
  await keyboard.press('Enter')
  await expect.poll(saves).toBe(2)
})
