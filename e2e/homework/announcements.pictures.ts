/*
 * Brings the announcements into two states for pictures: the list, and the form with pictures
 * loaded.
 */
import type { Pictures } from '../pictures/pictures'
import { openAnnouncements } from './announcement_pages'

export const pictures: Pictures = {
  list: openAnnouncements,
  form: async (app) => {
    await openAnnouncements(app)
    await app.button('编辑').first().click()
    await app.button('删除图片2').waitFor()
  },
}
