/*
 * Brings the app to each screen of reopening homework that is to be pictured. Classwork and
 * exercises are reached through their lists, the two holiday topics by a direct route that needs
 * the homework's id from the sandbox.
 */
import { SandboxControl } from '../../sandbox/control_client'
import type { Pictures } from '../pictures/pictures'
import {
  chooseClass,
  openTopicReopening,
  startAtClassworkReopening,
  startAtHomeworkReopening,
} from './reopen_pages'

export const pictures: Pictures = {
  classwork: async (app) => {
    await startAtClassworkReopening(app)
    await app.shows('已绑定答题卡')
  },
  exercise: async (app) => {
    await startAtHomeworkReopening(app, '周末巩固练习')
    await chooseClass(app, '初二(3)班', '初二(4)班')
    await app.shows('99010220240901000003')
    // The second click acts on what the first one left, so the picture shows the state after both.
    await app.button('学号').click()
    await app.button('学号').click()
  },
  question: async (app) => {
    await startAtHomeworkReopening(app, '数学拓展：一题多解')
    await app.screen.getByRole('cell').getByRole('button').first().click()
  },
  out_of_date: async (app, { controlUrl }) => {
    await app.start()
    await openTopicReopening(app, new SandboxControl(controlUrl), '专题五 整式的乘法', 'EXERCISES')
  },
  punch_in: async (app, { controlUrl }) => {
    await app.start()
    await openTopicReopening(
      app,
      new SandboxControl(controlUrl),
      '专题七 每日计算打卡',
      'SCHEDULING',
    )
    await app.text('（未参与）').scrollIntoViewIfNeeded()
  },
}
