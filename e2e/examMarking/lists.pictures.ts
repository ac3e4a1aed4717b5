/*
 * Every entry calls startAt itself and then taps its way to one state of the task list, so no
 * entry leans on another or on their order.
 */
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  tasks: (app) => app.startAt('考试阅卷'),
  classes: async (app) => {
    await app.startAt('考试阅卷')
    await app.button('班级列表').click()
  },
  subjects: async (app) => {
    await app.startAt('考试阅卷')
    await app.button('全部学科').click()
  },
  'no tasks': async (app) => {
    await app.startAt('考试阅卷')
    await app.button('全部学科').click()
    await app.button('生物').click()
    await app.shows('暂无内容')
  },
  filter: async (app) => {
    await app.startAt('考试阅卷')
    await app.button('筛选').click()
  },
}
