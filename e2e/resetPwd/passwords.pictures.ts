/*
 * Leads to the screens of a forgotten password. The first two are reached by clicking from the
 * login, the others by opening their route with the arguments that an earlier step would have
 * passed on.
 */
import { openLogin } from '../pages/account'
import type { App } from '../pages/app'
import type { Pictures } from '../pictures/pictures'

async function switchNumber(app: App): Promise<void> {
  await app.start()
  // Two numbers, so that there is another one to switch to.
  const phoneNums = [
    { phoneNumber: '12900020312', role: '' },
    { phoneNumber: '12900880017', role: '家长' },
  ] as const
  const account = { role: 'STUDENT', name: '', username: '', backRouteName: '/TabPage' } as const
  await app.openRoute('/QorRPCaptchaPage', { ...account, phoneNums })
  await app.button('切换手机号 >').click()
}

export const pictures: Pictures = {
  account: async (app) => {
    await openLogin(app)
    await app.button('忘记密码?').click()
    await app.shows('下一步')
  },
  code: async (app) => {
    await openLogin(app)
    await app.button('忘记密码?').click()
    await app.screen.getByPlaceholder('请输入您要找回密码的账号').fill('teacher')
    await app.button('下一步').click()
    await app.shows('确认并重置密码')
  },
  numbers: switchNumber,
  done: async (app) => {
    await app.start()
    await app.openRoute('/QorRPSuccessPage', '/TabPage')
    await app.shows('密码重置成功!')
  },
}
