/*
 * Names the states of the login that are pictured, each with the steps that lead to it from an app
 * that is not open yet.
 */
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  launch: (app) => app.open(),
  policy: async (app) => {
    await app.open()
    await app.alert('隐私政策').waitFor()
  },
  form: async (app) => {
    await app.open()
    await app.acceptPolicy()
    await app.button('登录').waitFor()
  },
  'remembered accounts': async (app) => {
    await app.startWithForm()
    await app.tab('个人中心').click()
    await app.button('退出登录').click()
    await app.alert('确定退出').getByRole('button', { name: '确定' }).click()
    await app.button('最近登录').click()
  },
}
