import { beforeEach, expect, test, vi } from 'vitest'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { QorUser } from '../../model/qor_user'
import { QorLogin } from '../../model/qor_user_record'
import { FakeSchool, openedWith, stack } from '../../testing/fake_school'
import { settle } from '../../testing/settle'
import { toasts } from '../../testing/toasts'
import { LoginAccountManager } from './login_account_manager'
import { LoginManager } from './login_manager'
import { LoginRun } from './login_run'
import { renewSession } from './renew_session'

let school: FakeSchool
const login = async () => {
  void LoginManager.loginBtnClick('li', 'typed')
  await settle(400)
}
const remembered = () => LoginAccountManager.accountMapList()
const mustChange = { authtoken: 't', showModifyPwd: true, user: { id: 7 } }

vi.useFakeTimers()

beforeEach(async () => {
  school = new FakeSchool()
  LoginManager.jumpToLogin()
  // the last test's messages and animations end
  await vi.advanceTimersByTimeAsync(3000)
  await QorUser.instance.clearCacheUser()
})

test('a login loads what the screens need, in order, and leaves only the tab view', async () => {
  await login()
  expect(school.names.filter((name) => name !== 'myschool')).toEqual([
    'login',
    'terminfo',
    'myinfo',
    'listbytypes',
    'list',
    'modulepermission',
  ])
  expect(school.requests('login')).toMatchObject([{ deviceId: 'device-1' }])
  expect(stack()).toEqual(['/MyHomePage', '/TabPage'])
  expect(ZVLoading.visible).toBe(false)
  expect(await remembered()).toEqual([{ account: 'li', pwd: 'typed' }])
})

test('a login and its renewal may say nothing of the user', async () => {
  school.reply('login', { authtoken: 'a' })
  school.reply('token/refresh', { authtoken: 'b', user: {} })
  school.reply('myinfo', { id: 7, name: '李老师', schoolId: 1 })
  await login()
  expect(stack()).toEqual(['/MyHomePage', '/TabPage'])
  await renewSession()
  expect(QorUser.instance).toMatchObject({ authtoken: 'b', id: 7, name: '李老师', schoolId: 1 })
})

test.each<[string, () => void, string]>([
  ['is refused', () => school.refuse('login', 'PWD', '密码错误'), '密码错误'],
  ['has a reply that can not be read', () => school.reply('login', []), '数据加载失败，请稍后重试'],
  ['can not load the own record', () => school.refuse('myinfo', 'X', '稍后再试'), '稍后再试'],
  [
    'gets no answer from the device',
    () => (school.device.deviceInfo = () => new Promise(() => {})),
    '登录失败，请重试',
  ],
])('a login that %s says so once and leaves the screen usable', async (_, arrange, message) => {
  arrange()
  await login()
  // the device gets five seconds
  if (ZVLoading.visible) await vi.advanceTimersByTimeAsync(5000)
  expect(toasts()).toEqual([message])
  expect(stack()).toEqual(['/MyHomePage', '/AccountLoginPage'])
  expect(ZVLoading.visible).toBe(false)
})

test('an account that is being cancelled leads to its recovery', async () => {
  school.reply('login', { refusal: { code: 'ACCOUNT_LOGOFF', msg: '注销中', data: 'ver-1' } })
  await login()
  expect(toasts()).toEqual(['注销中'])
  expect(stack().at(-1)).toBe('账号注销申请中')
  ZVConfirm.shown?.press('right')
  await vi.waitFor(() => openedWith('/CAInfoPage'))
  expect(openedWith('/CAInfoPage')).toEqual({ type: 'recover', userVerToken: 'ver-1' })
})

test.each([
  ['/LDSmsPage', { phoneNumber: '13800000000' }, -1],
  ['/LDScanPage', { id: 7 }, 7],
] as const)('a new device is verified on %s, and the login goes on', async (page, known, id) => {
  const data = { username: 'li.na', ...known }
  school.reply('login', { refusal: { code: 'NEW_DEVICE_LOGIN', data } })
  await login()
  const { callback, ...device } = openedWith(page)
  expect(device).toMatchObject({ user_name: 'li.na', user_id: id })
  QorUser.instance.updateUserFromLogin(QorLogin({ authtoken: 'verified', user: { id: 7 } }))
  callback()
  await settle(400)
  expect(stack()).toEqual(['/MyHomePage', '/TabPage'])
  expect(await remembered()).toEqual([{ account: 'li.na', pwd: 'typed' }])
})

test.each(['password', 'new device'])(
  'a forced password change after a login by %s is demanded once',
  async (way) => {
    school.reply('login', mustChange)
    if (way === 'new device') {
      school.reply('login', {
        refusal: { code: 'NEW_DEVICE_LOGIN', data: { username: 'li', id: 7 } },
      })
    }
    await login()
    if (way === 'new device') {
      QorUser.instance.updateUserFromLogin(QorLogin(mustChange))
      openedWith('/LDScanPage').callback()
      await settle(400)
    }
    expect(school.names).not.toContain('modulepermission')
    openedWith('/ForceChangepwdPage')('chosen')
    await settle(400)
    expect(stack()).toEqual(['/MyHomePage', '/TabPage'])
    expect(await remembered()).toEqual([{ account: 'li', pwd: 'chosen' }])
    QorUser.instance.initData()
    await QorUser.instance.getCacheUser()
    expect(QorUser.instance).toMatchObject({ authtoken: 't', showModifyPwd: false })
  },
)

test('what still arrives for a login that was overtaken changes nothing', async () => {
  const answer = school.replyLate('login', { authtoken: 'late', user: { id: 7 } })
  await login()
  LoginRun.cancel()
  await answer()
  await settle(400)
  expect(QorUser.instance.authtoken).toBe('')
  expect(stack()).toEqual(['/MyHomePage', '/AccountLoginPage'])
  expect(school.names).toEqual(['login'])
})
