/*
 * Brings the app into the states that are to be pictured, one function for each picture name. Some
 * go through the start helpers of the page module; others start the app, look a topic up in the
 * sandbox and open a route with it. The pictures about group members share one way in, which
 * leaves three students ticked, and go on from there.
 */
import type { Sandbox } from '../../sandbox/start_sandbox'
import type { App } from '../pages/app'
import {
  card,
  question,
  startAtNewGroup,
  startAtQuotes,
  startAtTogether,
  students,
  topicNamed,
} from '../pages/ask_lists'
import type { Pictures } from '../pictures/pictures'

async function tickStudents(app: App, sandbox: Sandbox): Promise<void> {
  await startAtNewGroup(app, sandbox)
  await app.button('添加成员').click()
  // Places count from 0, so these are the third, fourth and sixth students.
  for (const at of [2, 3, 5]) await students(app).nth(at).click()
}

export const pictures: Pictures = {
  quotes: startAtQuotes,
  whole_topic: async (app, sandbox) => {
    await app.start()
    const model = topicNamed(sandbox, '假期作业第1题')
    await app.openRoute('/AskShowAllPage', { model, isQuto: true })
    await app.shows('引用')
  },
  together: async (app, sandbox) => {
    await startAtTogether(app, sandbox, '假期作业第1题', true)
    await card(app, '老师在吗').getByRole('checkbox').click()
  },
  paper_question: async (app, sandbox) => {
    await app.start()
    await app.openRoute('/AskQuestionInfoPage', topicNamed(sandbox, '第8题'))
    // Waiting for the last picture keeps the state from being taken before the row is complete.
    await question(app).getByRole('img').last().waitFor()
  },
  holiday_question: async (app, sandbox) => {
    await app.start()
    await app.openRoute('/AskQuestionInfoPage', topicNamed(sandbox, '假期作业第1题'))
    await question(app).getByText('解方程').waitFor()
  },
  group: async (app, sandbox) => {
    await tickStudents(app, sandbox)
    await app.button('确定').click()
    await app.screen.getByLabel('讨论组名称').fill('分式方程的检验')
  },
  members: tickStudents,
  chosen_members: async (app, sandbox) => {
    await tickStudents(app, sandbox)
    await app.button('详细').click()
  },
  member_classes: async (app, sandbox) => {
    await tickStudents(app, sandbox)
    await app.button('初二(3)班').click()
  },
}
