/*
 * Drives MyHomePageState through starts, logouts, session ends and maintenance, and judges it from
 * outside: by the stack of screens and alerts, the requests made, and the calls and stored values
 * of the device. A test arranges replies and the remembered user before it calls start, because
 * opening the state already sets requests going. Then it fires events or presses an alert's
 * button, and lets time pass with settle before it looks. The school is new for each test, while
 * the user is one shared instance that must be reset.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ZVConfirm } from '../kit/alerts/zv_confirm'
import { ZVEventBus } from '../kit/events/zv_event_bus'
import {
  LogoutEvent,
  ZVNAuthTokenUpdateFailedEvent,
  ZVNAuthTokenUpdateSuccessEvent,
  ZVNSystemUnusableEvent,
  ZVNUserDidKickedOutEvent,
} from '../kit/events/zv_events'
import { ZVLoading } from '../kit/feedback/zv_loading'
import { ZVToast } from '../kit/feedback/zv_toast'
import { QorUser } from '../model/qor_user'
import { QorLogin } from '../model/qor_user_record'
import { FakeSchool, stack } from '../testing/fake_school'
import { LoginManager } from '../modules/login/login_manager'
import { setSqliteEngine } from '../sql/sqlite_database'
import { screenLife } from '../testing/screen_life'
import { settle } from '../testing/settle'
import { toasts } from '../testing/toasts'
import { MyHomePageState } from './my_home_page_state'

const policy = 'Lumora网用户协议与隐私政策'
const onLogin = ['/MyHomePage', '/AccountLoginPage']
const onTabs = ['/MyHomePage', '/TabPage']
/**
 * In the order of sending. The first two go out even while the policy is still open; the other
 * four wait until it is accepted.
 */
const together = ['terminfo', 'myinfo', 'listbytypes', 'list', 'myschool', 'modulepermission']
const user = QorUser.instance

let school: FakeSchool
let life: AbortController

vi.useFakeTimers()

beforeEach(async () => {
  school = new FakeSchool()
  await settle(3000)
  user.initData()
  // The policy counts as accepted, so a start runs through without the alert unless a test removes
  // the flag or the server asks again.
  school.device.preferences.values.set('QorPolicyFlag', true)
})

/** The device remembers a user of an earlier run. */
async function remember(data = {}): Promise<void> {
  // Later keys win, so data can replace the token or add showModifyPwd. The reset after saving
  // makes the start depend on the cached copy.
  user.updateUserFromLogin(QorLogin({ authtoken: 'old', user: { id: 7 }, ...data }))
  await user.saveCacheUser()
  user.initData()
}

async function start(): Promise<void> {
  life = screenLife()
  new MyHomePageState().open(life.signal)
  await settle(400)
}

/** Two requests find the server closed. */
async function closeServer(): Promise<void> {
  // The second event arrives while checkingUnusable is set and is dropped, so a pair costs one
  // request for update.json.
  ZVEventBus.fire(new ZVNSystemUnusableEvent())
  ZVEventBus.fire(new ZVNSystemUnusableEvent())
  await settle(400)
}

test('a remembered session is renewed once and leads to the tab view', async () => {
  await remember()
  school.device.preferences.values.delete('QorPolicyFlag')
  await start()
  expect(stack()).toEqual(['/MyHomePage', policy])
  expect(school.names).toEqual(['refresh', 'terminfo', 'myinfo'])
  ZVConfirm.shown?.press('right')
  await settle(400)
  expect(stack()).toEqual(onTabs)
  expect(school.names.filter((name) => name === 'refresh' || name === 'confirmpolicy')).toEqual([
    'refresh',
    'confirmpolicy',
  ])
  expect(school.device.preferences.values.get('QorPolicyFlag')).toBe(true)
})

test('after the renewal a start waits for one more round trip, and stores the right courses', async () => {
  await remember()
  const replies = together.map((name) => school.hold(name))
  await start()
  // All six are out before a single one is answered, which proves that none waits for another.
  expect(school.names).toEqual(['refresh', ...together])
  for (const reply of replies) await reply()
  expect(stack()).toEqual(onTabs)

  // the own record names another school than the renewal
  school = new FakeSchool()
  school.device.preferences.values.set('QorPolicyFlag', true)
  school.reply('myinfo', { id: 7, schoolId: 2 })
  await start()
  // The first list is asked for with school 1, from the renewal, before myinfo is answered; its
  // school 2 then makes a second request necessary.
  expect(school.requests('course/list')).toEqual([{ schoolId: ['1'] }, { schoolId: ['2'] }])
  expect(stack()).toEqual(onTabs)
})

test.each<[string, () => unknown, string[]]>([
  ['there is no session', () => {}, []],
  ['a new password is demanded', () => remember({ showModifyPwd: true }), []],
  [
    'the device does not answer',
    () => (school.device.preferences.get = () => new Promise(() => {})),
    [],
  ],
  [
    'the school years are refused',
    async () => {
      await remember()
      school.refuse('terminfo', 'X', '')
    },
    ['refresh', ...together],
  ],
  [
    'the renewal has the wrong shape',
    async () => {
      await remember()
      school.reply('token/refresh', [])
    },
    ['refresh'],
  ],
])('when %s, the login screen follows', async (_, arrange, asked) => {
  await arrange()
  await start()
  // Long enough for answerInTime to give up on the device that stays silent. Its policy flag can't
  // be read either, so the alert may have to be accepted first.
  await settle(10_000)
  if (stack().at(-1) === policy) ZVConfirm.shown?.press('right')
  await settle(400)
  expect(stack()).toEqual(onLogin)
  expect(school.names).toEqual(asked)
})

test('local data that can not be used is told, and the session waits for the next start', async () => {
  await remember()
  setSqliteEngine({ run: () => Promise.reject(new Error('已在另一个窗口中打开')) })
  await start()
  expect(ZVToast.messages.map(({ text }) => text)).toEqual(['已在另一个窗口中打开'])
  expect(stack()).toEqual(onLogin)
  // The renewal succeeded but openDatabase gave false, so isOver is false and the state jumps to
  // the login without clearCacheUser.
  expect(school.device.preferences.values.has('QorUserModelKey')).toBe(true)
})

test('a device without room keeps the session and says so', async () => {
  await remember()
  school.reply('listbytypes', {
    GRADE: [{ dictType: 'GRADE', dictCode: 'G7', dictValue: '七年级', classify: null, seq: 1 }],
  })
  const full = new Error('sqlite3 result code 13: database or disk is full')
  setSqliteEngine({
    // Calls that carry statements fail, others give an empty result. openDatabase still returns
    // true for a full device, so the start goes on.
    run: ({ statements }) => (statements.length > 0 ? Promise.reject(full) : Promise.resolve([])),
  })
  await start()
  expect(toasts()).toEqual(['设备存储空间不足，请清理后重试'])
  expect(stack()).toEqual(onTabs)
  expect(user.authtoken).not.toBe('')
})

test('a policy that the server asks for again is shown; who refuses leaves the app', async () => {
  await remember()
  // The flag on the device is already true, so it is showPolicy in the renewal that brings the
  // alert back.
  school.reply('token/refresh', { authtoken: 't', showPolicy: true, user: { id: 7 } })
  await start()
  expect(stack()).toEqual(['/MyHomePage', policy])
  ZVConfirm.shown?.press('left')
  await settle(400)
  expect(school.device.left).toBe(true)
  expect(stack()).toEqual(['/MyHomePage'])
})

test('the end of a session is told once, and logs out by the button or after five seconds', async () => {
  for (const end of [async () => ZVConfirm.shown?.press('right'), () => settle(5000)]) {
    user.updateUserFromLogin(QorLogin({ authtoken: 't', user: { id: 7 } }))
    await start()
    // This never finishes by itself; endSession has to take the loading view away, or it would
    // stay with the alert.
    void ZVLoading.during(new Promise(() => {}))
    school.device.commonChannel.receive('nativeKickedOut')
    ZVEventBus.fire(new ZVNUserDidKickedOutEvent())
    await settle(2000)
    // The timer is already running, so this changes neither the message nor the deadline: 2000 ms
    // have passed, and 5000 more go beyond the limit of 5000.
    ZVEventBus.fire(new ZVNAuthTokenUpdateFailedEvent())
    await settle(0)
    expect(stack().slice(-2)).toEqual(['/TabPage', '提示'])
    expect(ZVConfirm.shown?.message).toBe('同一账号已在其他设备登录')
    expect(ZVLoading.visible).toBe(false)
    await end()
    await settle(400)
    expect(user.authtoken).toBe('')
    expect(stack()).toEqual(onLogin)
    // neither the timer nor a late refusal has anything left to say
    ZVEventBus.fire(new ZVNUserDidKickedOutEvent())
    // Longer than the logout timer. With the token empty, endSession returns before it opens an
    // alert.
    await settle(6000)
    expect(stack()).toEqual(onLogin)
    // Removes this round's listeners; otherwise two states would answer the events of the next
    // round.
    life.abort()
  }
})

test('what still arrives for a start after a logout or a login changes nothing', async () => {
  await remember()
  const answer = school.replyLate('terminfo', { refusal: { code: 'X' } })
  await start()
  ZVEventBus.fire(new LogoutEvent())
  await settle(400)
  expect(stack()).toEqual(onLogin)
  school.reply('terminfo', [])
  void LoginManager.loginBtnClick('li', 'typed')
  await settle(400)
  // The refusal belongs to the first start, whose run is aborted by now. Without that check it
  // would log out the new session.
  await answer()
  await settle(400)
  expect(stack()).toEqual(onTabs)
  expect(user.authtoken).toBe('token-1')
})

test('the maintenance page opens once, and only when the flag file says so', async () => {
  await start()
  // The text 'true', a list and a missing key all count as no maintenance; the boolean true is
  // needed.
  for (const reply of [{ update: 'true' }, [], {}]) {
    school.replyRaw('update.json', () => reply)
    await closeServer()
  }
  expect(school.names).toEqual(['update.json', 'update.json', 'update.json'])
  expect(stack()).toEqual(onLogin)
  school.replyRaw('update.json', () => ({ update: true }))
  await closeServer()
  await closeServer()
  expect(stack()).toEqual([...onLogin, '/QorSystemUnusablePage'])
})

test('a start during maintenance ends on its page, however long the screen takes to turn', async () => {
  await remember()
  vi.stubGlobal('window', { innerWidth: 1280, innerHeight: 800 })
  // Turning takes 300 ms, within the 1000 that restorePortrait allows. The maintenance page waits
  // for this logout and so lands above the login.
  school.device.display.setOrientation = () => new Promise((turned) => setTimeout(turned, 300))
  school.reply('token/refresh', { refusal: { code: 'CIRCUIT_BREAK', msg: '' } })
  school.replyRaw('update.json', () => ({ update: true }))
  await start()
  await settle(400)
  expect(stack()).toEqual([...onLogin, '/QorSystemUnusablePage'])
})

test('a start that fails late leaves the maintenance page where it is', async () => {
  await remember()
  const answers = ['listbytypes', 'terminfo'].map((name) => school.hold(name))
  school.reply('course/list', { refusal: { code: 'CIRCUIT_BREAK', msg: '' } })
  school.refuse('listbytypes', 'X')
  school.replyRaw('update.json', () => ({ update: true }))
  await start()
  await settle(400)
  expect(stack().at(-1)).toBe('/QorSystemUnusablePage')
  for (const answer of answers) await answer()
  await settle(400)
  // The late failure logs out, which closes everything above the first screen; showLogin notes the
  // open page beforehand and opens it again.
  expect(stack()).toEqual([...onLogin, '/QorSystemUnusablePage'])
})

test('a start ends at its first failure', async () => {
  await remember()
  // Never answered, so the refusal of myinfo alone has to end the start.
  school.hold('terminfo')
  school.refuse('myinfo', 'X')
  await start()
  expect(stack()).toEqual(onLogin)
})

test('a landscape screen that is logged out of turns upright before the login shows', async () => {
  await remember()
  await start()
  vi.stubGlobal('window', { innerWidth: 1280, innerHeight: 800 })
  const turned: unknown[] = []
  // Records the top screen at the moment of turning: '/TabPage' shows that the login has not been
  // opened yet.
  school.device.display.setOrientation = async (to) => void turned.push(to, stack().at(-1))
  ZVEventBus.fire(new LogoutEvent())
  await settle(400)
  expect(turned).toEqual(['portrait', '/TabPage'])
  expect(school.device.calls).toContainEqual({ method: 'setSystemBars', argument: 'all' })
  expect(stack()).toEqual(onLogin)
})

test('the host learns of a renewed token', async () => {
  await start()
  ZVEventBus.fire(new ZVNAuthTokenUpdateSuccessEvent('new'))
  await settle(400)
  expect(school.device.calls).toContainEqual({
    method: 'updateUserInfo',
    argument: user.toCacheMap(),
  })
  expect(user.authtoken).toBe('new')
})
