/*
 * Opens the start and the maintenance screen for pictures, the latter by its route.
 */
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  home: (app) => app.start(),
  maintenance: async (app) => {
    await app.start()
    await app.openRoute('/QorSystemUnusablePage')
    await app.shows('网站维护中')
  },
}
