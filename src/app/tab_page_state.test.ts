/*
 * Runs the tab view's state against a fake school server, with fake timers and a played app
 * lifecycle. A test sets the server's replies, opens the tabs, presses the buttons of the alert
 * shown and checks which alert or semester follows. The replies have to be set before the tabs
 * open or the app resumes, because those steps send the requests.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { QorJsonMap } from '../json/qor_json'
import { kind } from '../json/qor_model'
import { ZVConfirm } from '../kit/alerts/zv_confirm'
import { type ZVLayer, zvNavigator } from '../kit/navigation/zv_navigator'
import { QorTermininfo } from '../model/qor_termininfo'
import { QorUser } from '../model/qor_user'
import { QorLogin } from '../model/qor_user_record'
import { FakeSchool, openedWith } from '../testing/fake_school'
import { QorRouter } from '../kit/navigation/qor_router'
import { playLifecycle } from '../testing/play_lifecycle'
import { screenLife } from '../testing/screen_life'
import { toasts } from '../testing/toasts'
import { showSessionAlert } from './session_alert'
import { TabPageState } from './tab_page_state'

const reminder = '为保护您的账号安全，请先绑定手机号'
const update = '发现新版本'
const newest = (more: QorJsonMap = {}) => ({
  version: '9.0',
  url: 'https://school.test/9.apk',
  isrelease: 'YES',
  ...more,
})

let server: FakeSchool
let layer: ZVLayer
let appBecomes: ReturnType<typeof playLifecycle>

/** The alert that the user sees, if any. */
const alert = () => ZVConfirm.shown?.title ?? ZVConfirm.shown?.message
/**
 * The asynchronous variant also lets promises settle between timers, which the awaits before an
 * alert need.
 */
const wait = (milliseconds = 1000) => vi.advanceTimersByTimeAsync(milliseconds)

async function press(button: 'left' | 'right'): Promise<void> {
  ZVConfirm.shown?.press(button)
  await wait()
}

/**
 * Opens the tab view and its state, and checks the delay on the way: no alert after 999 ms, while
 * the last millisecond completes the 1000 after which the version is asked for.
 */
async function openTabs(): Promise<TabPageState> {
  void QorRouter.jumpAboveHome('/TabPage')
  if (!zvNavigator.top) throw new Error('no tab view')
  layer = zvNavigator.top
  const state = new TabPageState(layer)
  state.open(screenLife().signal)
  await wait(999)
  expect(alert()).toBeUndefined()
  await wait(1)
  return state
}

beforeEach(async () => {
  vi.useFakeTimers()
  server = new FakeSchool()
  appBecomes = playLifecycle()
  server.reply('latest', newest())
  void QorUser.instance.clearCacheUser()
  // The login carries no phone number, so the reminder is due until the flag of user 7 is stored.
  QorUser.instance.updateUserFromLogin(QorLogin({ authtoken: 'token-1', user: { id: 7 } }))
  await wait()
})

test('a new version that was put off is not offered again, and the reminder follows it once', async () => {
  await openTabs()
  expect(alert()).toBe(update)
  await press('left')
  expect(alert()).toBe(reminder)
  await press('left')
  expect(alert()).toBeUndefined()

  // Version 9.0 is now stored as declined and the reminder as shown, so neither comes again.
  await openTabs()
  expect(alert()).toBeUndefined()
  // A forced version is offered although the same 9.0 was declined. It has no left button, and its
  // alert stays after the right one is pressed.
  server.reply('latest', newest({ forceupdate: true }))
  await openTabs()
  expect(ZVConfirm.shown?.left).toBeUndefined()
  await press('right')
  expect(alert()).toBe(update)
})

test('who updates is not reminded in the same run', async () => {
  await openTabs()
  // The right button does not call `onLater`, which is what would start the reminder.
  await press('right')
  expect(alert()).toBeUndefined()
  expect(server.device.calls.map(({ method }) => method)).toContain('download')
})

test('after a version that says nothing the reminder leads to the binding and back', async () => {
  // A version that can't be compared counts as no new one: no offer and no toast, just the
  // reminder.
  server.reply('latest', newest({ version: '9.0b' }))
  await openTabs()
  expect([alert(), toasts()]).toEqual([reminder, []])
  await press('right')
  openedWith('/BindPhonePage').callBack()
  expect(zvNavigator.top).toBe(layer)
})

test('an alert waits until nothing covers the tabs, and never follows a logout', async () => {
  for (const ending of ['back', 'logout']) {
    // The version's answer is held back, so that the session alert already covers the tabs when
    // the reminder becomes due.
    const answerVersion = server.replyLate('latest', newest({ isrelease: 'NO' }))
    await openTabs()
    showSessionAlert('登录信息已失效', () => {
      if (ending === 'logout') void QorUser.instance.clearCacheUser()
    })
    await answerVersion()
    await wait()
    expect(alert()).toBe('提示')
    await press('right')
    expect(alert()).toBe(ending === 'back' ? reminder : undefined)
    // The first round has stored this flag. If it stayed, the logout round would show no reminder
    // for that reason and prove nothing about the session.
    await server.device.preferences.remove('QorBindPhoneAlertFlag-7')
  }
})

const inSemester = (semester: string) => [
  { year: 2026, termName: '', status: 'NOW', semesters: [{ semester, status: 'NOW' }] },
]

test('whoever comes back in another semester finds the tabs in it, once nothing covers them', async () => {
  QorUser.instance.updateUserFromTermininfo(kind.list(QorTermininfo)(inSemester('FIRST')))
  server.reply('latest', newest({ isrelease: 'NO' }))
  // Marks the reminder as already shown, so that no alert lies over the tabs.
  await server.device.preferences.set('QorBindPhoneAlertFlag-7', true)
  const state = await openTabs()
  // The refresh on return fails here: it must stay silent and leave the semester as it was.
  server.cut('terminfo')
  appBecomes('paused', 'resumed')
  await wait()
  expect([toasts(), state.semester]).toEqual([[], '2026 FIRST'])

  // A screen over the tabs, under which the tab's screen must not begin anew.
  const marking = zvNavigator.push({
    kind: 'page',
    transition: 'own',
    duration: 0,
    build: () => null,
  })
  // Two returns overlap: the first request gets FIRST, but late, and the second gets SECOND at
  // once.
  const late = server.replyLate('terminfo', inSemester('FIRST'))
  appBecomes('paused', 'resumed')
  await wait()
  server.reply('terminfo', inSemester('SECOND'))
  appBecomes('paused', 'resumed')
  await wait()
  // The older answer arrives last and must not overwrite the newer one, or the tabs would stay in
  // FIRST after the cover is gone.
  await late()
  expect(state.semester).toBe('2026 FIRST')
  marking.close()
  await wait()
  expect(state.semester).toBe('2026 SECOND')
})
