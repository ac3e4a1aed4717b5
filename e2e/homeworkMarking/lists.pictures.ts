/*
 * Shows the marking list for pictures, as it opens and scrolled to one homework.
 */
import { scrollToHomework } from '../pages/homework_list'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  tasks: (app) => app.startAt('练习批改'),
  closed_tasks: async (app) => {
    await app.startAt('练习批改')
    await scrollToHomework(app, '二次根式单元练习')
  },
}
