/*
 * Runs a sandbox from outside, as a client would, and checks logins, refusals, school switches,
 * account rules and the control port. `send` makes the plain HTTP requests and returns the parsed
 * reply, whatever its code, while `sandbox.control` arranges what a client cannot, such as an
 * expired token or a lost reply. `beforeEach` calls `testSandbox` anew, and within a test the
 * steps build on each other, so their order matters.
 */
import { request } from 'node:http'
import { beforeEach, expect, test } from 'vitest'
import { QorJson, type QorJsonMap, type QorJsonValue } from '../src/json/qor_json'
import { kind } from '../src/json/qor_model'
import { testSandbox, type TestSandbox } from './test_sandbox'

const password = 'Lumora.2026'
const myinfo = 'usercenter/common/loginuserinfo/myinfo'
const loginPath = 'usercenter/nnauth/user/login'
const refreshPath = 'usercenter/nnauth/user/token/refresh'

let sandbox: TestSandbox
beforeEach(async () => {
  sandbox = await testSandbox()
})

/**
 * An empty token sends no `AuthToken` header and an undefined body sends none at all. The HTTP
 * status is not looked at, so a refusal comes back as a normal reply with its `code`; only a
 * broken connection or unreadable text rejects. `QorJson` is used both ways because ids may come
 * as bigints.
 */
async function send(
  verb: string,
  path: string,
  token = '',
  body?: QorJsonValue,
): Promise<QorJsonMap> {
  const response = await fetch(`${sandbox.url}/api/${path}`, {
    method: verb,
    headers: { 'Content-Type': 'application/json', ...(token === '' ? {} : { AuthToken: token }) },
    ...(body === undefined ? {} : { body: QorJson.stringify(body) }),
  })
  return QorJson.parse(await response.text()) as QorJsonMap
}

/**
 * The default device is the same for each login, so a test about devices has to name its own.
 */
function logIn(username: string, plainPwd = password, deviceId = 'tablet'): Promise<QorJsonMap> {
  const client = { clientVersion: '1.0.0', clientType: 'TCH_APP' }
  const system = { systemType: 'ABC_64', systemVersion: '13', autoLogin: false, deviceId }
  return send('POST', loginPath, '', { username, plainPwd, ...client, ...system })
}

/**
 * `rest` is the password and then the device, as in `logIn`.
 */
async function tokenOf(username: string, ...rest: string[]): Promise<string> {
  return tokenIn(await logIn(username, ...rest))
}

function tokenIn(reply: QorJsonMap): string {
  return kind.text(kind.map(reply['data'])['authtoken'])
}

/** The status with which the control port answers a caller with these headers. */
function askControl(headers: Record<string, string>): Promise<number | undefined> {
  return new Promise((resolve, reject) => {
    // `request` from node:http lets the test set the Host header itself.
    const call = request(`${sandbox.controlUrl}/requests`, { method: 'POST', headers }, (reply) => {
      // The body is not needed but must be drained, or the connection would stay occupied.
      reply.resume()
      resolve(reply.statusCode)
    })
    call.on('error', reject).end('{"path":""}')
  })
}

test('a token lapses, is refreshed, and ends with a login on another device', async () => {
  const first = await tokenOf('teacher')
  expect(await send('GET', myinfo, first)).toMatchObject({ code: 'SUCCESS' })

  await sandbox.control.expire('teacher')
  expect(await send('GET', myinfo, first)).toMatchObject({ code: 'AUTH_EXPIRED' })
  // An expired token opens nothing more, yet it can still be exchanged for a new one.
  const second = tokenIn(await send('GET', refreshPath, first))
  expect(await send('GET', myinfo, second)).toMatchObject({ code: 'SUCCESS' })
  expect(await send('GET', myinfo, first)).toMatchObject({ code: 'AUTH_EXPIRED' })
  // a late refresh with the old token leaves the new one good
  expect(tokenIn(await send('GET', refreshPath, first))).toBe(second)

  await sandbox.control.login('teacher')
  expect(await send('GET', myinfo, second)).toMatchObject({ code: 'AUTH_ANOTHERNEW' })
  // After a login elsewhere a refresh does not help either, unlike after a mere expiry.
  expect(await send('GET', refreshPath, second)).toMatchObject({ code: 'AUTH_ANOTHERNEW' })
  expect(await send('GET', myinfo, 'never given')).toMatchObject({ code: 'AUTH_INVALID' })
})

test('a request that is not as agreed is refused and says why', async () => {
  const token = await tokenOf('teacher')
  // Each row holds verb, path, a part of the expected message and perhaps a body. Names are
  // case-sensitive: `schoolID` is reported as unknown, not as a missing `schoolId`.
  const wrong: [string, string, string, QorJsonValue?][] = [
    ['POST', myinfo, '应使用 GET'],
    ['GET', 'usercenter/myinfo', '没有接口 usercenter/myinfo'],
    ['GET', 'usercenter/common/school/course/list', '缺少参数 schoolId'],
    ['GET', 'usercenter/common/school/course/list?schoolId=abc', '参数 schoolId 应为64位整数'],
    ['GET', 'usercenter/common/school/course/list?schoolID=3107', '没有参数 schoolID'],
    ['GET', 'usercenter/nnauth/user/sendsms?phoneNum=1&phoneNum=2', '参数 phoneNum 重复'],
    ['GET', 'usercenter/nnauth/user/sendsms?phoneNum', '参数 phoneNum 应为文本'],
    ['POST', loginPath, '缺少参数 plainPwd', { username: 'teacher' }],
    ['POST', loginPath, '参数 username 应为文本', { username: 7 }],
    ['POST', `${loginPath}?username=teacher`, '参数应在正文中', {}],
    ['DELETE', 'usercenter/common/loginuserinfo/logoff', '参数应在地址中', {}],
  ]
  for (const [verb, path, message, body] of wrong) {
    const reply = await send(verb, path, token, body)
    expect(reply).toMatchObject({ code: 'WRONG_REQUEST', msg: expect.stringContaining(message) })
  }
})

test('a switch of school or role shows in every answer', async () => {
  const token = await tokenOf('teacher')
  const subjects = 'usercenter/teacher/permission/gradeandsubjectbyroles?year=2026&semester=FIRST'
  // Asks again on each call with the same token, so a different result comes from the switch and
  // not from a new login.
  const taught = async () => Object.keys((await send('GET', subjects, token))['data'] as QorJsonMap)
  expect(await taught()).toEqual(['J02', 'J03'])

  const schools = (await send('GET', 'usercenter/common/loginuserinfo/myschool', token))['data']
  const other = (schools as QorJsonMap[])[1]?.['id'] as bigint
  // The cast above checks nothing at run time; this line proves that the id arrived as a bigint.
  expect(other).toBeTypeOf('bigint')
  const change = `usercenter/common/loginuserinfo/switchschool?clientversion=1.0.0&schoolId=${other}`
  await send('POST', change, token)
  expect((await send('GET', myinfo, token))['data']).toMatchObject({
    schoolId: other,
    schoolName: '云澜市青禾实验学校',
    role: 'TEACHER',
  })
  expect(await taught()).toEqual(['P06', 'J01'])
  // The course list gives the school id as text, whereas `myinfo` gives it as a bigint.
  expect(
    await send('GET', `usercenter/common/school/course/list?schoolId=${other}`, token),
  ).toMatchObject({
    data: expect.arrayContaining([expect.objectContaining({ schoolId: String(other) })]),
  })
})

test('neighbouring ids above 2^53 stay two students', async () => {
  const path = 'usercenter/teacher/classorg/positions'
  // Doubles of this size lie 256 apart, so this id and the next one would both round to
  // 1846302517740510208.
  const first = 1846302517740510217n
  const set = (monitors: QorJsonValue) =>
    sandbox.control.call('teacher', 'POST', path, {
      classorgId: 31077,
      monitors,
      type: 'STUDY_MONITOR',
    })
  await set([first + 1n])
  const positions = await sandbox.control.call('teacher', 'GET', path, { classorgId: 31077 })
  expect(positions).toMatchObject({ studyMonitors: [{ id: first + 1n }] })
  // rounded, the id names a student of another class
  await expect(set([Number(first)])).rejects.toThrow('学生不在该班级')
})

test('phone, password and cancellation follow their rules', async () => {
  const own = 'usercenter/common/loginuserinfo'
  const token = await tokenOf('nophone')
  await send('GET', 'usercenter/nnauth/user/sendsms?phoneNum=12900019999&validAccount=false')
  // Reads the code from the control port, as no real message is sent to a phone.
  const code = await sandbox.control.smsCode('12900019999')
  const bind = (smsCode: string) =>
    send('GET', `${own}/bindmobile/exchange?inputSmscode=${smsCode}&phoneNumber=12900019999`, token)
  // A wrong code does not use up the right one, which still works in the next step.
  expect(await bind('000000')).toMatchObject({ code: 'SMS_CODE_WRONG', msg: '验证码错误' })
  expect(await bind(code)).toMatchObject({ code: 'SUCCESS' })
  expect(await send('GET', myinfo, token)).toMatchObject({ data: { phoneNumber: '12900019999' } })

  const change = (oldPlainPwd: string) =>
    send('POST', `${own}/resetpwd`, token, { oldPlainPwd, newPlainPwd: 'Abcd.1234' })
  expect(await change('wrong')).toMatchObject({ msg: '原密码不正确' })
  expect(await change(password)).toMatchObject({ code: 'SUCCESS' })
  // The old password must stop working as soon as the new one is set.
  expect(await logIn('nophone')).toMatchObject({ msg: '账号或密码错误' })
  const renewed = await tokenOf('nophone', 'Abcd.1234')

  await send('DELETE', `${own}/logoff`, renewed)
  // The password is right, but the account is cancelled. The refusal carries a token in `data`,
  // which the recovery below needs both in the address and as the `AuthToken` header.
  const refused = await logIn('nophone', 'Abcd.1234')
  expect(refused).toMatchObject({ code: 'ACCOUNT_LOGOFF', data: expect.any(String) })
  const recovery = kind.text(refused['data'])
  await send('GET', `usercenter/nnauth/user/logoff/recover?userVerToken=${recovery}`, recovery)
  // The changed password outlives cancellation and recovery.
  expect(await logIn('nophone', 'Abcd.1234')).toMatchObject({ code: 'SUCCESS' })
})

test('a new device is let in by the old one', async () => {
  // This login has to come before new devices are refused, so that the old tablet is already
  // known.
  const old = await tokenOf('teacher', password, 'old tablet')
  await sandbox.control.refuseNewDevices(true)
  expect(await logIn('teacher', password, 'old tablet')).toMatchObject({ code: 'SUCCESS' })
  const refused = await logIn('teacher', password, 'new tablet')
  expect(refused).toMatchObject({ code: 'NEW_DEVICE_LOGIN', data: { phoneNumber: '12900010001' } })

  // The refusal names the user, whose id the new device needs to ask for a login key.
  const id = kind.id(kind.map(refused['data'])['id'])
  const client = `clienttype=TCH_APP&clientversion=1&systemtype=A_64&systemversion=13&userid=${id}`
  const code = await send('GET', `usercenter/nnauth/user/loginqrcode?${client}`)
  const key = kind.text(code['data'])
  // The plus sign stands for a space, so this is the same "new tablet" that was refused.
  const poll = `usercenter/nnauth/user/getlogininfo?key=${key}&deviceid=new+tablet`
  // Waiting counts as a success; only `subCode` tells it apart from the finished login, and `data`
  // stays null until then.
  expect(await send('GET', poll)).toMatchObject({ code: 'SUCCESS', subCode: 'WAITING', data: null })
  const confirm = { key }
  // Another account cannot confirm the key, and its attempt does not spoil it for the teacher.
  await expect(
    sandbox.control.call('policy', 'GET', 'usercenter/common/loginuserinfo/loginbykey', confirm),
  ).rejects.toThrow('其他账号')
  await sandbox.control.call(
    'teacher',
    'GET',
    'usercenter/common/loginuserinfo/loginbykey',
    confirm,
  )
  const reply = await send('GET', poll)
  expect(reply).toMatchObject({ subCode: 'AUTHORIZATION_SUCCEEDED' })
  expect(await send('GET', myinfo, tokenIn(reply))).toMatchObject({ code: 'SUCCESS' })
  // Letting the new device in ends the session of the old one.
  expect(await send('GET', myinfo, old)).toMatchObject({ code: 'AUTH_ANOTHERNEW' })
})

test('a test reorders, breaks and refuses chosen replies', async () => {
  const token = await tokenOf('teacher')
  const order: string[] = []
  // Notes the name when the reply arrives, so `order` shows the order of replies and not of
  // requests.
  const ask = (name: string) => send('GET', myinfo, token).then(() => order.push(name))
  const first = await sandbox.control.hold('loginuserinfo/myinfo')
  const early = ask('early')
  // Without this wait the late request might arrive first and be the one held. The hold takes one
  // request only, so the late one passes.
  await first.reached()
  await ask('late')
  await first.release()
  await early
  expect(order).toEqual(['late', 'early'])

  const suggestion = { comment: '希望增加打印功能', fileUrls: [], phoneNumber: null }
  const submit = () => send('POST', 'usercenter/common/loginuserinfo/suggestion', token, suggestion)
  const list = 'usercenter/common/loginuserinfo/suggestion?pageNum=1&pageSize=10'
  // `drop` loses the request before it takes effect, so the list still has 3 entries. `dropReply`
  // loses only the answer: the suggestion is stored and the count becomes 4, though the client
  // sees the same failure.
  await sandbox.control.drop('POST loginuserinfo/suggestion')
  await expect(submit()).rejects.toThrow()
  expect(await send('GET', list, token)).toMatchObject({ data: { totalCount: 3 } })
  await sandbox.control.dropReply('POST loginuserinfo/suggestion')
  await expect(submit()).rejects.toThrow()
  expect(await send('GET', list, token)).toMatchObject({ data: { totalCount: 4 } })

  // Without `every` the refusal is spent on one request, and the next succeeds.
  await sandbox.control.refuse('myinfo', { code: 'BUSY', msg: '系统繁忙' })
  expect(await send('GET', myinfo, token)).toMatchObject({ code: 'BUSY', msg: '系统繁忙' })
  expect(await send('GET', myinfo, token)).toMatchObject({ code: 'SUCCESS' })

  const busy = { code: 'BUSY', msg: '系统繁忙' }
  await sandbox.control.refuse('GET loginuserinfo/suggestion', busy, { every: true, of: 10 })
  // The replacement turns `pageSize=10` into 100, which `of: 10` does not match. The first and
  // third requests are both refused because `every` keeps the rule in force.
  const codes = [list, list.replace('10', '100'), list].map((path) => send('GET', path, token))
  expect(await Promise.all(codes)).toMatchObject(
    ['BUSY', 'SUCCESS', 'BUSY'].map((code) => ({ code })),
  )
  // A misspelt endpoint fails at once instead of leaving a rule that never applies.
  await expect(sandbox.control.delay('my_info', 100)).rejects.toThrow('没有接口 my_info')
})

test('the log of requests holds no secret', async () => {
  await logIn('teacher')
  // The misspelt name gets the request refused, but the password is still in it and must not reach
  // the log under the wrong name either.
  await send('POST', loginPath, '', { username: 'teacher', plainPwdd: password })
  const log = await sandbox.control.requests('user/login')
  expect(log.map(({ code }) => code)).toEqual(['SUCCESS', 'WRONG_REQUEST'])
  expect(log[0]?.params).toMatchObject({ username: 'teacher', plainPwd: '***' })
  // Searches the whole log as text, so messages and other fields count too.
  expect(QorJson.stringify(log)).not.toContain(password)
})

test('an address that cannot be read is the caller’s fault', async () => {
  // `%zz` is no valid percent escape, so `decodeURIComponent` throws and the listener answers 400
  // before any app sees the request. The three places cover the pages, the API and the storage.
  for (const place of [sandbox.url, `${sandbox.url}/api`, sandbox.storageUrl]) {
    expect((await fetch(`${place}/%zz`)).status).toBe(400)
  }
})

test('the control port answers only callers that mean this machine', async () => {
  const json = { 'Content-Type': 'application/json' }
  expect(await askControl(json)).toBe(200)
  // The connection still goes to this machine; only the Host header names another one.
  expect(await askControl({ ...json, Host: 'school.example:80' })).toBe(403)
  // A web page can send `text/plain` to another origin without a preflight, while JSON needs one,
  // so the content type alone decides here.
  expect(await askControl({ 'Content-Type': 'text/plain' })).toBe(403)
})
