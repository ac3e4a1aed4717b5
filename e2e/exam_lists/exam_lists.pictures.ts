/*
 * Pictures the exam list as it opens, with its classes unfolded, and with the filter open.
 */
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  tasks: (app) => app.startAt('考试阅卷'),
  classes: async (app) => {
    await app.startAt('考试阅卷')
    await app.button('班级列表').click()
  },
  filter: async (app) => {
    await app.startAt('考试阅卷')
    await app.button('筛选').click()
  },
}
