/*
 * Each entry drives the app to one state to be pictured and returns with that state on screen. The
 * entries `handbooks`, `groups` and `roles` end by waiting for a text, so the new content is there
 * when they return.
 */
import { chooseOfClasswork, startAtClasses } from '../pages/classwork_list'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  tasks: (app) => app.startAt('作业批改'),
  handbooks: async (app) => {
    await app.startAt('作业批改')
    await app.text('高效复习手册').click()
    await app.shows('典例精练')
  },
  classes: (app) => startAtClasses(app, '整式的乘法 单元作业'),
  problem_papers: (app) => startAtClasses(app, '最短路径问题 课时作业'),
  groups: async (app) => {
    await app.startAt('作业批改')
    await chooseOfClasswork(app, '等腰三角形分层作业', '分组列表')
    await app.shows('A层（拓展组）')
  },
  finishing: async (app) => {
    await startAtClasses(app)
    await app.button('结束作业').last().click()
  },
  roles: async (app) => {
    await startAtClasses(app)
    await app.button('教师公布设置').click()
    await app.shows('任课老师')
  },
}
