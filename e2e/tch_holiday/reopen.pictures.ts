/*
 * Brings the pages for reopening a homework into the states that are to be pictured. Each entry
 * ends on the state it wants, usually after waiting for a text that only the loaded page has.
 */
import { openHolidayMarking } from '../pages/holiday_lists'
import { chooseClass, openTopicReopening, startAtHomeworkReopening } from '../pages/reopen'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  exercise: async (app) => {
    await startAtHomeworkReopening(app, '周末巩固练习')
    await chooseClass(app, '初二(3)班', '初二(4)班')
    // The number belongs to the class just chosen, so the sorting below acts on its rows.
    await app.shows('99010220240901000003')
    await app.button('学号').click()
    // The first click sorts the numbers upwards, and this one moves on from that order.
    await app.button('学号').click()
  },
  question: async (app) => {
    await startAtHomeworkReopening(app, '数学拓展：一题多解')
    await app.screen.getByRole('cell').getByRole('button').first().click()
  },
  out_of_date: async (app) => {
    await openHolidayMarking(app)
    await openTopicReopening(app, '专题五 整式的乘法', '配套练习')
  },
  punch_in: async (app) => {
    await openHolidayMarking(app)
    await openTopicReopening(app, '专题七 每日计算打卡', '打卡任务')
    await app.text('（未参与）').scrollIntoViewIfNeeded()
  },
}
