/*
 * Handles what happens before a session exists or around its start: login by password, text
 * message or scanned code, renewing a token, resetting a password and taking back an account's
 * cancellation. All routes are open, so each handler does its own checking of passwords, codes or
 * tokens. A password login on an unknown device may be refused; the client then requests a code
 * with sendsms and finishes through sms/login. Successful logins open or fetch a session and
 * return it through loginResult.
 */
import type { Account } from '../../school/account'
import { isPassword, newPassword } from '../../school/password'
import { loginResult } from '../../school/records'
import type { SandboxState } from '../../school/sandbox_state'
import { bodyEndpoint, endpoint, type Endpoint } from '../../server/endpoint'
import { flag, id, map, oneOf, optional, secret, text } from '../../server/kinds'
import { Refusal } from '../../server/refusal'

/** Paths below "usercenter/nnauth/": login, new devices, forgotten passwords. */
export const loginEndpoints: Endpoint[] = [
  bodyEndpoint(
    'POST',
    'usercenter/nnauth/user/login',
    {
      open: true,
      body: map({
        username: text,
        plainPwd: secret,
        clientVersion: text,
        clientType: oneOf('TCH_APP'),
        systemType: text,
        systemVersion: text,
        autoLogin: flag,
        deviceId: optional(text),
      }),
    },
    ({ state }, { username, plainPwd, clientType, deviceId }) => {
      const account = state.accounts.find((one) => one.username === username)
      // An unknown name and a wrong password give the same refusal, so the answer doesn't tell
      // which of them was wrong.
      if (!account || !isPassword(plainPwd, account.password)) {
        throw new Refusal('LOGIN_FAILED', '账号或密码错误')
      }
      // Comes after the password check because this refusal hands out the token that can undo the
      // cancellation.
      refuseCancelled(account)
      // the test environments send no device
      if (deviceId !== undefined) refuseNewDevice(state, account, deviceId)
      return loginResult(state.sessions.open(account, clientType, deviceId ?? ''))
    },
  ),
  endpoint('GET', 'usercenter/nnauth/user/token/refresh', { open: true }, ({ state, token }) => {
    const session = state.sessions.refresh(token)
    // Unlike refuseCancelled, this refusal carries no cancellation token, since a renewed session
    // is no fresh proof of the password.
    if (session.account.cancellation) throw new Refusal('ACCOUNT_LOGOFF', '账号注销申请中')
    return loginResult(session)
  }),
  bodyEndpoint(
    'POST',
    'usercenter/nnauth/user/sms/login',
    {
      open: true,
      body: map({
        username: text,
        phoneNum: text,
        smsCode: secret,
        clientversion: text,
        clienttype: oneOf('TCH_APP'),
        systemtype: text,
        systemversion: text,
        deviceid: text,
      }),
    },
    ({ state }, { username, phoneNum, smsCode, clienttype, deviceid }) => {
      // Name and phone number must belong together before the code is used up, so a mistyped name
      // doesn't cost the user the code. No device check follows, as the code itself is the proof
      // that a new device needs.
      const account = ownerOf(state, username, phoneNum)
      state.smsCodes.use(phoneNum, smsCode, 'NEW_DEVICE_LOGIN')
      refuseCancelled(account)
      return loginResult(state.sessions.open(account, clienttype, deviceid))
    },
  ),
  endpoint(
    'GET',
    'usercenter/nnauth/user/sendsms',
    {
      open: true,
      query: {
        phoneNum: text,
        validAccount: optional(flag),
        smscodeType: optional(oneOf('NEW_DEVICE_LOGIN')),
      },
    },
    ({ state }, { phoneNum, validAccount = true, smscodeType }) => {
      // The check is on unless the client sends false, which allows codes to numbers that no
      // account has yet.
      if (validAccount && !state.accounts.some((one) => one.phoneNumber === phoneNum)) {
        throw new Refusal('PHONE_UNKNOWN', '该手机号码未绑定账号')
      }
      // The type goes along with the code, and sms/login asks for NEW_DEVICE_LOGIN when using it.
      // Without a type the code is sent as a general one, as the password reset uses.
      state.smsCodes.send(phoneNum, smscodeType)
    },
  ),
  endpoint(
    'GET',
    'usercenter/nnauth/user/smscode/verify',
    { open: true, query: { smsCode: secret, phoneNum: text } },
    ({ state }, { smsCode, phoneNum }) => state.smsCodes.check(phoneNum, smsCode),
  ),
  endpoint(
    'GET',
    'usercenter/nnauth/user/loginqrcode',
    {
      open: true,
      query: {
        clienttype: oneOf(
          'TCH_APP',
          'BROWSER',
          'RECOGNIZE_CLIENT',
          'WINDOWS_MARKING',
          'LIVE_CLIENT',
          'LECTURE_CLIENT',
        ),
        clientversion: text,
        systemtype: text,
        systemversion: text,
        // the other clients don't know yet who will scan their code
        userid: optional(id),
      },
    },
    ({ state }, { clienttype, userid }) => state.scanLogins.create(clienttype, userid),
  ),
  endpoint(
    'GET',
    'usercenter/nnauth/user/getlogininfo',
    { open: true, query: { key: secret, deviceid: text } },
    ({ state, reply }, { key, deviceid }) => {
      // The client calls this repeatedly. The progress is written to the reply itself, beside the
      // result, and the result stays null until the poll yields a session.
      const { subCode, session } = state.scanLogins.poll(key, deviceid)
      reply['subCode'] = subCode
      return session ? loginResult(session) : null
    },
  ),
  endpoint(
    'GET',
    'usercenter/nnauth/user/listUserByParam',
    { open: true, query: { userName: text } },
    ({ state }, { userName }) =>
      state.accounts
        .filter(({ username }) => username === userName)
        .map(({ usertypeCode, phoneNumber, name, username }) => ({
          user: { usertypeCode, phoneNumber, name, username },
        })),
  ),
  bodyEndpoint(
    'POST',
    'usercenter/nnauth/user/resetpwdbysmscode',
    {
      open: true,
      body: map({ newPlainPwd: secret, phoneNum: text, smsCode: secret, userName: text }),
    },
    ({ state }, { newPlainPwd, phoneNum, smsCode, userName }) => {
      const account = ownerOf(state, userName, phoneNum)
      // The new password is processed before the code is used, so one that is turned down leaves
      // the code for another try. The account is touched only after both have succeeded.
      const password = newPassword(newPlainPwd)
      state.smsCodes.use(phoneNum, smsCode)
      account.password = password
      // The user has now chosen a password, so the demand to change it is lifted.
      account.mustChangePassword = false
    },
  ),
  endpoint(
    'GET',
    'usercenter/nnauth/user/logoff/recover',
    { open: true, query: { userVerToken: secret } },
    ({ state, token }, { userVerToken }) => {
      // The token comes from the refusal that refuseCancelled sends at login. It must arrive
      // twice, as the query value and as the token of the call, and both must be equal.
      const account = state.accounts.find((one) => one.cancellation?.token === userVerToken)
      if (!account || token !== userVerToken) {
        throw new Refusal('RECOVER_FAILED', '恢复申请已失效，请重新登录后再试')
      }
      // Clearing the cancellation also makes its token useless, so a second recovery with it is
      // refused.
      account.cancellation = undefined
    },
  ),
]

function ownerOf(state: SandboxState, username: string, phoneNumber: string): Account {
  const account = state.account(username)
  // The phone number must be the one stored for this account; a number that belongs to some other
  // account is refused as well.
  if (account.phoneNumber !== phoneNumber) {
    throw new Refusal('PHONE_UNKNOWN', '该手机号码未绑定此账号')
  }
  return account
}

function refuseCancelled({ cancellation }: Account): void {
  // The third argument travels with the refusal, so that the client can offer to recover the
  // account with it.
  if (cancellation) throw new Refusal('ACCOUNT_LOGOFF', '账号注销申请中', cancellation.token)
}

function refuseNewDevice(state: SandboxState, account: Account, deviceId: string): void {
  // Either the whole sandbox or the single account can demand the check. A device that the
  // sessions already know for this account passes in both cases.
  const isGuarded = state.refuseNewDevices || account.verifiesDevices
  if (!isGuarded || state.sessions.knows(account, deviceId)) return
  const { username, id, phoneNumber } = account
  // The refusal carries what the client needs to go on with a text message. An account without a
  // phone number gets no phoneNumber key at all, rather than an empty one.
  throw new Refusal('NEW_DEVICE_LOGIN', '您正在新设备上登录，请先验证身份', {
    username,
    id,
    ...(phoneNumber === '' ? {} : { phoneNumber }),
  })
}
