/*
 * Takes the app to three views of the holiday tasks: the whole list, the list after a search, and
 * the question of one topic's paper. Each function ends by waiting for content of its view, so it
 * does not return while that is still loading.
 */
import { question, startAtTasks, topicNamed } from '../pages/ask_lists'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  tasks: async (app) => {
    await startAtTasks(app)
    await app.shows('视频')
  },
  task_search: async (app) => {
    await startAtTasks(app)
    await app.button('输入练习名称').click()
    await app.screen.getByRole('searchbox').fill('练习')
    await app.screen.getByRole('searchbox').press('Enter')
    await app.button('视频').first().waitFor()
  },
  video_question: async (app, sandbox) => {
    await app.start()
    const exampaperId = topicNamed(sandbox, '假期作业第1题').paperId ?? 0
    const which = { exampaperId, questionId: '5', questionName: '第5题' }
    await app.openRoute('/QuestionInfoPage', { resourceSource: 'HOLIDAY_HOMEWORK', ...which })
    await question(app).locator('p').first().waitFor()
  },
}
