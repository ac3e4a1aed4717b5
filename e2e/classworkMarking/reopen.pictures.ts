/*
 * Opens the reopening page of a classwork and waits for its binding note.
 */
import { startAtClassworkReopening } from '../pages/reopen'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  classwork: async (app) => {
    await startAtClassworkReopening(app)
    await app.shows('已绑定答题卡')
  },
}
