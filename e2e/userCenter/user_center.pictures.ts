/*
 * Brings the personal page into the states to be pictured: for a teacher, for the operator, and
 * with the choice of schools open.
 */
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  teacher: (app) => app.startAt('个人中心'),
  specialist: (app) => app.startAt('个人中心', 'operator'),
  'switch school': async (app) => {
    await app.startAt('个人中心')
    await app.button('切换学校').click()
  },
}
