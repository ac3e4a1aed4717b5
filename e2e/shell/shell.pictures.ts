import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  home: (app) => app.start(),
  'not open yet': async (app) => {
    await app.startAt('个人中心')
    await app.button('设置').click()
  },
}
