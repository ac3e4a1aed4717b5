/*
 * Builds the table of endpoints through which a user reads and changes their own account. An entry
 * pairs a method and path with the kinds of its inputs and a handler that gets the sandbox state
 * and the user, then the parsed inputs. The changing handlers write straight to the user object,
 * while the reading ones mostly pass their data through the shared record builders. Requests are
 * turned down by throwing a Refusal, and the checks come before the first write to the user, so a
 * refused request leaves those fields as they were.
 */
import { randomUUID } from 'node:crypto'
import { isPassword, newPassword } from '../../school/password'
import {
  accountSummary,
  modulePermissions,
  ownRecord,
  schoolRecord,
  studentSummary,
} from '../../school/records'
import { schoolYears } from '../../school/school_years'
import { bodyEndpoint, endpoint, type Endpoint } from '../../server/endpoint'
import { map, optional, secret, text } from '../../server/kinds'
import { Refusal } from '../../server/refusal'

const base = 'usercenter/common/loginuserinfo'

/** Paths below "usercenter/common/loginuserinfo/": what the user sees and changes of their own. */
export const ownEndpoints: Endpoint[] = [
  endpoint('GET', `${base}/terminfo`, {}, ({ state }) => schoolYears(state.calendar())),
  endpoint('GET', `${base}/myinfo`, {}, ({ user }) => ownRecord(user)),
  endpoint('GET', `${base}/myschool`, {}, ({ user }) =>
    user.jobs.map(({ school }) => schoolRecord(school, user.job.school.id)),
  ),
  endpoint('GET', `${base}/modulepermission`, {}, ({ user }) => modulePermissions(user)),
  endpoint('GET', `${base}/modulepermission/detail/list`, {}, () => [
    { module: 'EXAM_AI_MARKING', enable: true },
  ]),
  endpoint('GET', `${base}/confirmpolicy`, {}, ({ user }) => {
    user.mustAcceptPolicy = false
  }),
  endpoint(
    'POST',
    `${base}/switchschool`,
    { query: { clientversion: text, schoolId: text } },
    ({ user }, { schoolId }) => {
      // The query delivers schoolId as text, so the school's own id is turned into a string first;
      // a strict comparison of the two kinds would never match.
      const job = user.jobs.find(({ school }) => String(school.id) === schoolId)
      if (!job) throw new Refusal('NO_PERMISSION', '您不在该学校任教')
      user.job = job
      // A role belongs to a job, so it has to change together with it. The first role of the new
      // job is taken, or an empty text if it has none.
      user.role = job.roles[0] ?? ''
    },
  ),
  endpoint(
    'GET',
    `${base}/getUserByParam`,
    { query: { userName: optional(text) } },
    ({ state }, { userName }) => {
      if (userName === undefined) return {}
      // Students are looked up before accounts. This search yields only the class, so the student
      // is picked out of it in a second step, and the summary needs both.
      const classorg = state.classorgs.find(({ students }) =>
        students.some(({ username }) => username === userName),
      )
      const student = classorg?.students.find(({ username }) => username === userName)
      if (classorg && student) return studentSummary(student, classorg)
      return accountSummary(state.account(userName))
    },
  ),
  endpoint(
    'GET',
    `${base}/listUserByParam`,
    { query: { phoneNum: text } },
    ({ state }, { phoneNum }) =>
      state.accounts
        .filter(({ phoneNumber }) => phoneNumber === phoneNum)
        .map((account) => ({ user: accountSummary(account) })),
  ),
  endpoint('GET', `${base}/loginbykey`, { query: { key: secret } }, ({ state, user }, { key }) =>
    state.scanLogins.confirm(key, user),
  ),
  bodyEndpoint(
    'POST',
    `${base}/resetpwd`,
    { body: map({ oldPlainPwd: secret, newPlainPwd: secret }) },
    ({ user }, { oldPlainPwd, newPlainPwd }) => {
      // The old password must match the stored one before anything is replaced.
      if (!isPassword(oldPlainPwd, user.password)) {
        throw new Refusal('PASSWORD_WRONG', '原密码不正确')
      }
      user.password = newPassword(newPlainPwd)
    },
  ),
  bodyEndpoint(
    'POST',
    `${base}/resetpwdwithname`,
    { body: map({ newPlainPwd: secret, name: optional(text) }) },
    ({ user }, { newPlainPwd, name = user.name }) => {
      // without the old password only where the school demands a new one
      if (!user.mustChangePassword) throw new Refusal('NO_PERMISSION', '当前账号无需重设密码')
      user.password = newPassword(newPlainPwd)
      user.name = name
      // Clearing the flag uses up the permission: a second call fails the check above until the
      // flag is set again.
      user.mustChangePassword = false
    },
  ),
  bodyEndpoint(
    'POST',
    `${base}/resetpwdbysmscode`,
    { body: map({ newPlainPwd: secret, smsCode: secret }) },
    ({ state, user }, { newPlainPwd, smsCode }) => {
      // The password is made before the code is used, so a failure here does not cost the user
      // their code.
      const password = newPassword(newPlainPwd)
      state.smsCodes.use(user.phoneNumber, smsCode)
      user.password = password
    },
  ),
  endpoint(
    'GET',
    `${base}/bindmobile/exchange`,
    { query: { inputSmscode: secret, phoneNumber: text } },
    ({ state, user }, { inputSmscode, phoneNumber }) => {
      // The code is used against the number from the query, not the one on the account, which is
      // replaced only afterwards.
      state.smsCodes.use(phoneNumber, inputSmscode)
      user.phoneNumber = phoneNumber
    },
  ),
  endpoint('GET', `${base}/bindmobile/change/sendsms`, {}, ({ state, user }) => {
    // An empty text means that no number is bound; unbinding writes the same value.
    if (user.phoneNumber === '') throw new Refusal('PHONE_UNKNOWN', '请先绑定手机号')
    state.smsCodes.send(user.phoneNumber)
  }),
  endpoint(
    'GET',
    `${base}/bindmobile/change/versmscode`,
    { query: { inputSmscode: secret } },
    ({ state, user }, { inputSmscode }) => state.smsCodes.check(user.phoneNumber, inputSmscode),
  ),
  endpoint('GET', `${base}/bindmobile/unbind`, {}, ({ user }) => {
    user.phoneNumber = ''
  }),
  endpoint('DELETE', `${base}/logoff`, {}, ({ user }) => {
    // A repeated request keeps the token of the first one.
    user.cancellation ??= { token: randomUUID() }
  }),
]
