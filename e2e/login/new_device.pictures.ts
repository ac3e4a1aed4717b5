/*
 * Brings the app to one state of logging in on a new device per entry and waits for the text or
 * picture that marks it. Some entries take the whole way through the login form, others open a
 * route directly with the parameters it needs.
 */
import {
  enterCode,
  enterPassword,
  field,
  guardedPhone,
  logInAnew,
  openWith,
} from '../pages/account'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  code: async (app, sandbox) => {
    await logInAnew(app, 'newdevice')
    await enterCode(app, sandbox, guardedPhone)
    // The prompt goes once the code has been taken, so the picture cannot show the form halfway.
    await app.text('您正在新设备上登录，请先验证身份').waitFor({ state: 'hidden' })
  },
  'QR code': async (app) => {
    await openWith(app, '/LDScanPage', { user_name: 'nophone', user_id: 1 })
    await app.screen.getByAltText('登录二维码').waitFor()
  },
  authorise: async (app) => {
    await app.start()
    await app.openRoute('/LDAuthPage', { key: '' })
    await app.shows('新设备登录授权')
  },
  authorised: async (app) => {
    await app.start()
    await app.openRoute('/LDAuthSuccessPage')
    await app.shows('已授权登录')
  },
  'scanned login': async (app) => {
    await openWith(app, '/ScanLoginPage', { loginStr: 'Lumora网登录确认' })
    await app.shows('确认登录')
  },
  'forced password': async (app) => {
    await logInAnew(app, 'newpassword')
    await enterPassword(app)
    await field(app, '确认密码').fill('Qinghe')
  },
}
