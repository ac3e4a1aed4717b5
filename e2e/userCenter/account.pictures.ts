import type { App } from '../pages/app'
import type { Pictures } from '../pictures/pictures'
import {
  enterCode,
  enterPassword,
  field,
  guardedPhone,
  logInAnew,
  openLogin,
  openRows,
  write,
} from '../pages/account'

async function switchNumber(app: App): Promise<void> {
  await app.start()
  const phoneNums = [
    { phoneNumber: '12900020312', role: '' },
    { phoneNumber: '12900880017', role: '家长' },
  ] as const
  const account = { role: 'STUDENT', name: '', username: '', backRouteName: '/TabPage' } as const
  await app.openRoute('/QorRPCaptchaPage', { ...account, phoneNums })
  await app.button('切换手机号 >').click()
}

async function openParents(app: App): Promise<void> {
  await openRows(app, 'manager', '问题受理')
  await app.tab('家长').click()
  await app.screen.getByText('两个孩子').waitFor()
  await app.text('刷新完毕').last().waitFor({ state: 'hidden' })
}

/** For a screen whose arguments hold a function, which no picture calls. */
async function openWith(
  app: App,
  name: '/ScanLoginPage' | '/ChangePhonePage' | '/BindPhoneResultPage' | '/LDScanPage',
  args: object = {},
): Promise<void> {
  await app.start()
  await app.openRoute(name, args as never)
}

export const pictures: Pictures = {
  'new device, code': async (app, sandbox) => {
    await logInAnew(app, 'newdevice')
    await enterCode(app, sandbox, guardedPhone)
    await app.text('您正在新设备上登录，请先验证身份').waitFor({ state: 'hidden' })
  },
  'new device, QR code': async (app) => {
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
  'reset, account': async (app) => {
    await openLogin(app)
    await app.button('忘记密码?').click()
    await app.shows('下一步')
  },
  'reset, code': async (app) => {
    await openLogin(app)
    await app.button('忘记密码?').click()
    await app.screen.getByPlaceholder('请输入您要找回密码的账号').fill('teacher')
    await app.button('下一步').click()
    await app.shows('确认并重置密码')
  },
  'reset, numbers': switchNumber,
  'reset, done': async (app) => {
    await app.start()
    await app.openRoute('/QorRPSuccessPage', '/TabPage')
    await app.shows('密码重置成功!')
  },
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
  complaints: async (app) => {
    await openRows(app, 'teacher', '受理回复')
    await app.shows('未处理')
  },
  'complaints, new': async (app) => {
    await openRows(app, 'teacher', '受理回复', '投诉建议')
    await write(app, '初二(3)班有两份答题卡扫描歪了，请重新扫描。', 2)
  },
  inbox: async (app) => {
    await openRows(app, 'manager', '问题受理')
    await app.screen
      .locator('img[src*="2.jpg"]')
      .evaluate((last: HTMLImageElement) => last.decode())
  },
  'inbox, submitter': async (app) => {
    await openParents(app)
    await app.button('提交人信息').first().click()
  },
  'inbox, handling': async (app) => {
    await openRows(app, 'manager', '问题受理')
    await app.button('处理').first().click()
    await app.shows('班级: 初二(3)班')
  },
}
