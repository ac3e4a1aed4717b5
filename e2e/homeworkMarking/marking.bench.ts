import type { Bench } from '../bench/bench'
import { nextAnswerRows } from '../bench/next_answer'
import { HomeworkScreen } from '../pages/homework_screen'

/** By question, where the next answer is fetched ahead. */
export const bench: Bench = nextAnswerRows(async (app) => {
  const screen = await HomeworkScreen.of(app, '周末巩固练习')
  await app.button('设置').click()
  await screen.sheet.getByRole('switch', { name: '自动提交' }).uncheck()
  await screen.confirmSettings()
  return screen
})
