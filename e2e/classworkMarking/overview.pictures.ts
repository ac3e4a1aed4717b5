/*
 * Each entry leads from the classwork list to one state of the overview and ends there, so that
 * the state stands ready for its picture.
 */
import { startAtOverview } from '../pages/classwork_list'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  questions: (app) => startAtOverview(app, '(3)班'),
  students: async (app) => {
    await startAtOverview(app, '(3)班')
    await app.text('按题批改').click()
    await app.chooseFromWheel('按人批改')
    await app.shows('纸质作业名单')
  },
  missing: async (app) => {
    await startAtOverview(app, '(3)班')
    await app.screen.getByRole('button', { name: /^未提交/ }).click()
  },
}
