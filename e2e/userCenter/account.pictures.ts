/*
 * Brings the account pages into the states to be pictured: password, phone, settings and
 * cancellation. Pages that can be reached by their rows are opened that way, the others directly
 * by route. The binding of a phone is the exception, since it needs a code and a number already in
 * use.
 */
import { enterCode, field, openRows, openWith } from '../pages/account'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  password: (app) => openRows(app, 'teacher', '修改密码'),
  'password by code': (app) => openRows(app, 'teacher', '修改密码', '通过验证码修改'),
  phone: (app) => openRows(app, 'teacher', '手机号'),
  'phone, verify': async (app) => {
    await openWith(app, '/ChangePhonePage')
    await app.shows('下一步')
  },
  'phone, bind': async (app, sandbox) => {
    await app.start('nophone')
    await app.answer('请先绑定手机号', '去绑定')
    await field(app, '手机号').fill('12900010001')
    await enterCode(app, sandbox, '12900010001')
    await app.button('绑定').click()
    // This number belongs to the account teacher, so the app asks before it goes on. The question
    // is left open for the picture.
    await app.shows('继续绑定')
  },
  'phone, bound': async (app) => {
    await openWith(app, '/BindPhoneResultPage')
    await app.shows('您已成功绑定手机!')
  },
  settings: (app) => openRows(app, 'teacher', '设置'),
  cancellation: (app) => openRows(app, 'teacher', '设置', '账号注销'),
  'cancellation, applied': async (app) => {
    await app.start()
    await app.openRoute('/CAInfoPage', {})
    await app.shows('账号注销中')
  },
}
