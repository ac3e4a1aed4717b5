/*
 * Leads the holiday lists, their filter and search, and the AI check into the states to be
 * pictured. Where a helper already ends on the wanted state, it stands as the entry itself; the
 * others go on from there and mostly wait for a text or photo of the result.
 */
import {
  openHolidayMarking,
  openHolidayTasks,
  openTask,
  searchTopics,
  startAtAiCheck,
} from '../pages/holiday_lists'
import { homeworkCard } from '../pages/homework_list'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  marking_list: openHolidayMarking,
  modules: async (app) => {
    await openHolidayMarking(app)
    await homeworkCard(app, '专题二 一次函数').getByRole('button', { name: '批改' }).click()
  },
  filter: async (app) => {
    await openHolidayMarking(app)
    await app.button('筛选').click()
    // The choice is made but not confirmed, so the list isn't filtered by it yet.
    await app.button('只看今天').click()
  },
  search: async (app) => {
    await openHolidayMarking(app)
    await searchTopics(app, '预习')
    await app.text('专题十一 平行四边形预习').waitFor()
  },
  tasks: openHolidayTasks,
  topics: async (app) => {
    await openHolidayTasks(app)
    await app.button(openTask).click()
    await app.text('专题二 一次函数').waitFor()
  },
  ai_check: startAtAiCheck,
  ai_check_photos: async (app) => {
    await startAtAiCheck(app)
    await app.button('详情').first().click()
    // Counted from 0, this is the third photo, so the picture waits until three are there.
    await app.screen.getByAltText('作业照片').nth(2).waitFor()
  },
}
