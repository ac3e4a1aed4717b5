/*
 * Checks which new passwords are accepted and how often a code may be asked for. The password
 * cases share one table, where an empty fault means that the password passes. The code case runs
 * on fake timers, so its steps depend on each other: a refusal, a pair of sends, then the
 * countdown to its end.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { FakeServer } from '../../testing/fake_server'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { AccountRequest } from './account_request'
import { NewPassword } from './new_password'
import { SmsCode } from './sms_code'

afterEach(() => vi.useRealTimers())

/**
 * Equals `passwordNote` plus the tail that `check` appends, so a change to either text fails these
 * cases.
 */
const broken = '8-20位，数字、字母与标点符号至少含2种，支持符号.@$!%*#_~?&^'

test.each([
  ['abcd1234', 'abcd1234', ''],
  ['abcdefg^', 'abcdefg^', ''],
  ['abcd1234', 'abcd1235', '两次输入密码不一致'],
  ...[
    'abc1234',
    '12345678',
    'abcdEFGH',
    '.@$!%*#_',
    'abcd 1234',
    'abcd-1234',
    `${'a'.repeat(20)}1`,
  ].map((text) => [text, text, broken]),
])('the password %s, confirmed as %s', (text, confirmation, fault) => {
  ZVToast.messages = []
  const password = new NewPassword()
  password.type(text)
  // With the confirmation still empty there is no mismatch, though the two texts differ.
  expect(password.mismatch).toBe('')
  password.confirm(confirmation)
  expect(password.check()).toBe(fault === '')
  expect(ZVToast.messages[0]?.text ?? '').toBe(fault)
})

test('a code is asked for once, and again after a refusal or after 60 s', async () => {
  vi.useFakeTimers()
  const server = new FakeServer()
  const request = new AccountRequest()
  request.open(screenLife().signal)
  const code = new SmsCode(request, () => QorUsercenterNet.get_usercenter_nnauth_user_sendsms('1'))
  await code.send()
  expect([code.canSend, code.countdownBtnStr]).toEqual([true, '获取验证码'])

  server.reply('sendsms')
  // The second call finds the first still running and asks nothing: with the refused one, that
  // makes 2.
  await Promise.all([code.send(), code.send()])
  await settle(59_000)
  await code.send()
  expect([server.asked.length, code.countdownBtnStr]).toEqual([2, '1s 重新获取'])
  await settle(1000)
  await code.send()
  expect([server.asked.length, code.countdownBtnStr]).toEqual([3, '60s 重新获取'])
})
