/*
 * Checks the rules for SMS codes, for logins by QR code and for answering suggestions. The tests
 * share one state, so what one of them sends or answers remains for the next. The first two move a
 * fake clock, and real time returns after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { Suggestions } from '../suggestions/suggestions'
import { SandboxState } from './sandbox_state'

const state = new SandboxState(() => {})
afterEach(() => vi.useRealTimers())

test('a code serves its number and purpose, for a few minutes, a few tries and one use', () => {
  vi.useFakeTimers()
  const { smsCodes } = state
  const number = '12900010001'
  const sent = () => {
    smsCodes.send(number)
    return smsCodes.newest(number)
  }
  let code = sent()
  expect(() => smsCodes.check('12900010002', code)).toThrow('验证码错误')
  expect(() => smsCodes.check(number, code, 'NEW_DEVICE_LOGIN')).toThrow('验证码错误')
  smsCodes.check(number, code)
  smsCodes.use(number, code)
  expect(() => smsCodes.check(number, code)).toThrow('验证码错误')

  code = sent()
  // After five wrong tries even the right code is refused, with a different message.
  for (let tries = 0; tries < 5; tries++) expect(() => smsCodes.check(number, '')).toThrow('错误')
  expect(() => smsCodes.check(number, code)).toThrow('次数过多')

  code = sent()
  // One second more than five minutes.
  vi.advanceTimersByTime(301_000)
  expect(() => smsCodes.check(number, code)).toThrow('已过期')
})

test('a QR code opens one session, for the device that waits, and then expires', () => {
  vi.useFakeTimers()
  const { scanLogins } = state
  const user = state.account('newdevice')
  const key = scanLogins.create('TCH_APP', user.id)
  scanLogins.poll(key, 'new')
  scanLogins.confirm(key, user)
  // The first poll bound the key to the device 'new', so another device gets no session even after
  // the confirmation.
  expect(() => scanLogins.poll(key, 'other')).toThrow('二维码无效')
  const { session } = scanLogins.poll(key, 'new')
  expect(session?.account).toBe(user)
  // Polling again returns the same session object and does not open a second one.
  expect(scanLogins.poll(key, 'new').session).toBe(session)
  vi.advanceTimersByTime(61_000)
  expect(scanLogins.poll(key, 'new')).toEqual({ subCode: 'QR_CODE_EXPIRED' })
})

test('the inbox needs its right and holds the own school; a complaint is answered once', () => {
  const suggestions = state.part(Suggestions)
  const manager = state.account('manager')
  expect(() => suggestions.inboxOf(state.account('teacher'))).toThrow('未开通')
  const decline = (username: string) => () => {
    const [newest] = suggestions.sentBy(state.account(username))
    suggestions.handle(manager, String(newest?.id), 'UN_SOLVE', '暂不调整', [])
  }
  // The manager's present job is at the first school and this sender's at the other, so the
  // suggestion counts as absent.
  expect(decline('qh_p06_chinese_1')).toThrow('不存在')
  decline('teacher')()
  expect(decline('teacher')).toThrow('已被处理')
})
