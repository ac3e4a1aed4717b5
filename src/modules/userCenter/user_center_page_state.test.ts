/*
 * Checks the user centre's state against a fake server: which requests a refresh makes and in
 * which order, what a switch of school or role leaves behind, and which rows a user sees.
 * `QorUser.instance` is shared by all tests, so the setup clears it and logs in again at school 1.
 * Late and held answers let a test look at the state while a request is under way, and `settle`
 * lets the pending work run before the next check.
 */
import { beforeEach, expect, test } from 'vitest'
import { askForPost } from '../../global/ask_for_post'
import { kind } from '../../json/qor_model'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorUser } from '../../model/qor_user'
import { QorUserModuleAccess } from '../../model/qor_user_module_access'
import { QorLogin, QorMyinfo } from '../../model/qor_user_record'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { FakeSchool } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { toasts } from '../../testing/toasts'
import { UserCenterPageState } from './user_center_page_state'

const user = QorUser.instance
/**
 * What each refresh asks, in this order. Further requests follow it only when something is due,
 * such as missing schools or a new school's terms.
 */
const chain = ['userpermission', 'isAuditor', 'modulepermission', 'myinfo']
const [north, south] = [
  { id: 1, name: '北校' },
  { id: 2, name: '南校' },
]

let server: FakeSchool
let page: UserCenterPageState

const answerMyinfo = (name: string, schoolId = 1) =>
  server.reply('myinfo', { id: 7, name, schoolId })

let life: AbortController

/**
 * Keeps the controller so that a test can close the screen with `life.abort()`.
 */
function open(): void {
  life = screenLife()
  page.open(life.signal)
}

// The user has to be cleared before the login, or rights of the test before would remain.
beforeEach(async () => {
  server = new FakeSchool()
  await user.clearCacheUser()
  user.updateUserFromLogin(QorLogin({ authtoken: 'token-1', user: { id: 7, schoolId: 1 } }))
  server.reply('myschool', [north, south])
  server.reply('userpermission')
  server.reply('isAuditor', false)
  server.reply('detail/list', [])
  answerMyinfo('林晓岚')
  page = new UserCenterPageState()
})

test('a visit brings the user up to date, and asks for the schools only when there are none', async () => {
  open()
  await settle()
  expect(server.names).toEqual([...chain, 'myschool'])
  expect([page.head.status, user.name, user.schoolList]).toEqual(['idle', '林晓岚', [north, south]])

  // The requests go one after another: a refusal of the third means that `myinfo` is never asked,
  // so the name stays although a different answer is ready.
  server.asked.length = 0
  server.refuse('modulepermission', 'FAILED', '拒绝')
  answerMyinfo('别人')
  void page.head.refresh()
  await settle()
  expect(server.names).toEqual(chain.slice(0, 3))
  expect([page.head.status, user.name]).toEqual(['failed', '林晓岚'])
})

test('what a newer refresh or a logout has overtaken changes nothing', async () => {
  // The first refresh hangs at `myinfo` while a second one completes with the new name. When the
  // old answer arrives at last, it must not replace that name.
  const answerOlder = server.replyLate('myinfo', { id: 7, name: '旧' })
  open()
  await settle()
  answerMyinfo('新')
  void page.head.refresh()
  await settle()
  await answerOlder()
  expect(user.name).toBe('新')

  const answerLate = server.replyLate('myinfo', { id: 7, name: '旧' })
  void page.head.refresh()
  await settle()
  // The logout comes while the answer is still out. Neither the user nor the stored preferences
  // may be filled again by it.
  void user.clearCacheUser()
  await answerLate()
  expect([user.name, server.device.preferences.values.size]).toEqual(['', 0])
})

test('a switch of school loads the terms and courses, even if it takes a second visit', async () => {
  open()
  await settle()
  const answerSwitch = server.replyLate('switchschool')
  void page.switchSchool(south)
  await settle()
  expect(ZVLoading.visible).toBe(true)
  // The switch itself succeeds, but the refresh after it fails at the terms. The school is 2 all
  // the same, and the terms are still owed.
  server.refuse('terminfo', 'FAILED', '拒绝')
  answerMyinfo('林晓岚', 2)
  await answerSwitch()
  expect([ZVLoading.visible, user.schoolId, page.head.status]).toEqual([false, 2, 'failed'])
  life.abort()

  // The second visit asks for what is owed after the usual chain. It is closed right after
  // opening, yet the loading goes on to its end.
  server.reply('terminfo', [])
  server.asked.length = 0
  page = new UserCenterPageState()
  open()
  // the user does not wait for it
  life.abort()
  await settle()
  expect(server.names).toEqual([...chain, 'terminfo', 'list', 'listbytypes', 'list', 'myschool'])

  // Nothing is owed any more, so a third visit makes only the usual requests.
  server.asked.length = 0
  open()
  await settle()
  expect(server.names).toEqual(chain)
})

// Here the user does not switch in the app: the change shows only in the answer of `myinfo`.
// Details, terms and running requests of the former school or role must all give way.
test.each([
  ['school', { schoolId: 2 }],
  ['role', { role: 'GRADELEADER' }],
])(
  'another %s that only the own record tells of takes all of the former with it',
  async (_, moved) => {
    const former = { id: 7, schoolId: 1, role: 'TEACHER' }
    user.updateUserFromMyinfo(QorMyinfo(former))
    user.updatePermissionDetails(new Map([['EXAM_AI_MARKING', true]]))
    server.reply('modulepermission', { STUDENT_MONITOR: true })
    // Asked before the move and answered after it, with the year 2025.
    const answerLate = server.replyLate('terminfo', [{ year: 2025, status: 'NOW' }])
    const asked = askForPost(
      QorUsercenterNet.get_usercenter_common_loginuserinfo_terminfo(),
      kind.any,
    )
    await settle()
    server.reply('terminfo', [{ year: 2026, status: 'NOW' }])
    server.reply('myinfo', { ...former, ...moved })
    open()
    await settle()
    expect(user).toMatchObject({ ...moved, hasMoved: false })
    expect([user.hasPermissionDetail(), user.getCurrentYearInt()]).toEqual([false, 2026])
    // The late 2025 changes nothing, and even the caller that asked before the move receives 2026.
    await answerLate()
    expect(await asked).toMatchObject({ value: [{ year: 2026 }] })
    // The move has been dealt with, so the next refresh is an ordinary one.
    server.asked.length = 0
    await page.head.refresh()
    expect(server.names).toEqual(chain)
  },
)

test('a school that refuses the permission details here keeps nobody from the other rights', async () => {
  user.updateUserFromMyinfo(QorMyinfo({ id: 7, schoolId: 1, role: 'TEACHER' }))
  user.updatePermissionDetails(new Map([['EXAM_AI_MARKING', true]]))
  server.reply('modulepermission', { STUDENT_MONITOR: true })
  // This refusal is silent: the refresh ends idle and without a toast, the monitor right arrives,
  // and the details set before remain.
  server.refuse('detail/list', 'NO_RIGHT', '没有权限')
  open()
  await settle()
  expect([page.head.status, toasts(), user.hasMoved]).toEqual(['idle', [], false])
  expect([user.modulepermission.STUDENT_MONITOR, user.hasPermissionDetail()]).toEqual([true, true])
})

test('the new school counts from the switch on, and the overlay waits for its refresh', async () => {
  server.reply('switchschool')
  server.refuse('userpermission', 'BUSY')
  user.updatePermission(QorUserModuleAccess({ QUESTION_RECOMMEND: true }))
  user.updateVideoAuditor(true)
  // The refresh after the switch stops at its first request. The school is already 2 by then,
  // while the overlay is still up.
  const answerRefresh = server.hold('userpermission')
  void page.switchSchool(south)
  // A second tap while the first switch is running. The requests at the end show a single one for
  // school 2.
  void page.switchSchool(south)
  await settle()
  expect([ZVLoading.visible, user.schoolId, user.schoolName]).toEqual([true, 2, '南校'])
  await answerRefresh()
  expect([ZVLoading.visible, page.head.status]).toEqual([false, 'failed'])
  // not those of the former school
  expect([page.showResourceAudit, user.isVideoAuditor]).toEqual([false, false])

  // The first switch has ended, even though its refresh failed, so another can start.
  void page.switchSchool(north)
  await answerRefresh()
  expect(server.requests('switchschool')).toMatchObject([{ schoolId: ['2'] }, { schoolId: ['1'] }])
})

// School 1 is the current one, so the second call returns before any request. Both toasts come
// from the first: the server's reason, then the fixed text.
test('a refused switch says so and keeps the school; the same school asks nothing', async () => {
  const toasts = ZVToast.messages.length
  server.refuse('switchschool', 'FAILED', '您不在该校任教')
  await page.switchSchool(south)
  await page.switchSchool(north)
  expect(ZVToast.messages.slice(toasts).map(({ text }) => text)).toEqual([
    '您不在该校任教',
    '切换学校失败',
  ])
  expect([server.names, ZVLoading.visible, user.schoolId]).toEqual([['switchschool'], false, 1])
})

// Without a role name there is no choice. Once the screen is closed, the same answer that gave two
// roles gives an empty list, so no sheet would open.
test('roles are offered only to a user who has a choice and still waits for them', async () => {
  const roles = ['TEACHER', 'GRADELEADER']
  server.reply('userrole', roles)
  expect(page.canSwitchRole).toBe(false)
  user.updateUserFromMyinfo(QorMyinfo({ id: 7, roleName: '普通教师' }))
  expect(page.canSwitchRole).toBe(true)
  open()
  expect(await page.requestUserRoles()).toEqual(roles)
  const late = page.requestUserRoles()
  life.abort()
  expect(await late).toEqual([])
})

const duty = (classpositionCode: string) => ({ classorgTeachers: [{ classpositionCode }] })
const rights = { permissions: { MARK: true } }

// `HEADTEACHER` is a teaching position and opens the videos, while `MONITOR` is not and leaves
// only what the module right gives. A plain teacher sees none of the three rows, and the operation
// specialist sees all of them without any duty or right.
test.each([
  { type: 'TEACHER', permission: {}, modules: {}, shown: [] },
  { type: 'TEACHER', permission: { ...duty('HEADTEACHER'), ...rights }, shown: ['video', 'class'] },
  {
    type: 'TEACHER',
    permission: duty('MONITOR'),
    modules: { QUESTION_RECOMMEND: true },
    shown: ['audit'],
  },
  { type: 'MANAGEMENT_SPECIALIST', permission: {}, shown: ['class', 'audit'] },
  { type: 'OPERATION_SPECIALIST', permission: {}, shown: ['video', 'class', 'audit'] },
])('a $type with $permission sees $shown', ({ type, permission, modules = {}, shown }) => {
  user.updateUserFromMyinfo(QorMyinfo({ id: 7, usertypeCode: type }))
  user.updateUserPermission(permission)
  user.updatePermission(QorUserModuleAccess(modules))
  const rows = {
    video: page.showVideoExplain,
    class: page.showClassManage,
    audit: page.showResourceAudit,
  }
  // Keeps the names of the visible rows in the order video, class, audit, which `shown` has to
  // follow.
  expect(Object.entries(rows).flatMap(([name, isShown]) => (isShown ? [name] : []))).toEqual(shown)
})
