/*
 * Drives the page state with a fake scanner and spies, without camera or navigation. Each test
 * opens a page, lets the scanner see a text, and checks where that leads: to a confirmation, to a
 * refusal that keeps scanning, or to a closed page.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorRouter } from '../../kit/navigation/qor_router'
import { QorUser } from '../../model/qor_user'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { QorScanPageState } from './qor_scan_page_state'
import { QorScanStartScanEvent } from './scan_events'

afterEach(() => void vi.restoreAllMocks())

/**
 * The user type is set on the shared QorUser instance, which the state reads only when a code is
 * seen.
 */
function openPage(usertypeCode = 'TEACHER') {
  QorUser.instance.usertypeCode = usertypeCode
  const jump = vi.spyOn(QorRouter, 'jumpToPageWithNavigator').mockResolvedValue(undefined)
  const page = { nextPageCallBack: vi.fn(), playNotice: vi.fn(), close: vi.fn() }
  // The fake keeps the callback that open gets as its own see, so that a test calls see to play a
  // code into the state. isOn mirrors the last start or stop.
  const scanner = {
    isOn: false,
    see: (_text: string) => {},
    open: (onCode: (text: string) => void) => void (scanner.see = onCode),
    start: () => void (scanner.isOn = true),
    stop: () => void (scanner.isOn = false),
  }
  new QorScanPageState(scanner, page).open(screenLife().signal)
  return { jump, page, scanner }
}

// Each key is a known prefix with a suffix, and the whole key has to reach the confirmation, not
// just the prefix.
test.for([
  ['RECOGNIZE_CLIENT_1', 'PARENT', '识别客户端登录确认'],
  ['WINDOWS_MARKING_1', 'OPERATION_SPECIALIST', '运营客户端登录确认'],
  ['LIVE_CLIENT_1', 'TEACHER', '直播客户端登录确认'],
  ['BROWSER_1', 'TEACHER', 'Lumora网登录确认'],
  ['LECTURE_CLIENT_1', 'TEACHER', '讲评客户端登录确认'],
] as const)('%s lets a %s confirm', ([key, usertype, loginStr]) => {
  const { jump, scanner } = openPage(usertype)
  scanner.see(key)
  expect(jump).toHaveBeenCalledExactlyOnceWith('/ScanLoginPage', {
    arguments: { loginStr, key, callBack: expect.any(Function) },
  })
})

// The last two rows show that a prefix counts only at the very start and in its exact case.
test.for([
  ['WINDOWS_MARKING_1', 'TEACHER', '该用户不是运营专员，请重新输入账号登录!', 'goes on'],
  ['LIVE_CLIENT_1', 'OPERATION_SPECIALIST', '直播客户端仅允许教师账号登录', 'goes on'],
  ['my BROWSER', 'TEACHER', '只可用于扫描Lumora网登录二维码', 'closes'],
  ['browser_1', 'TEACHER', '只可用于扫描Lumora网登录二维码', 'closes'],
] as const)('%s is refused to a %s with %s, and the page %s', ([key, usertype, toast, end]) => {
  const { jump, page, scanner } = openPage(usertype)
  scanner.see(key)
  // The repeat is swallowed for different reasons: after a wrong user type because the same text
  // was refused less than two seconds ago, after an unknown code because the first one is still
  // being handled.
  scanner.see(key)
  expect(ZVToast.messages.map(({ text }) => text)).toEqual([toast])
  expect(page.playNotice).toHaveBeenCalledOnce()
  expect(page.close).toHaveBeenCalledTimes(end === 'closes' ? 1 : 0)
  expect(scanner.isOn).toBe(end === 'goes on')
  expect(jump).not.toHaveBeenCalled()
})

test('a second code in view changes nothing until the confirmation has closed', async () => {
  const { jump, page, scanner } = openPage()
  scanner.see('BROWSER_1')
  // On its own this text would show a toast and close the page, so the empty list of close calls
  // proves that it was ignored.
  scanner.see('a poster')
  expect([scanner.isOn, page.close.mock.calls, page.playNotice.mock.calls]).toEqual([
    false,
    [],
    [[]],
  ])
  ZVEventBus.fire(new QorScanStartScanEvent())
  await settle()
  expect(scanner.isOn).toBe(true)
  scanner.see('TCH_APP_1')
  expect(jump).toHaveBeenLastCalledWith('/LDAuthPage', { arguments: { key: 'TCH_APP_1' } })
})
