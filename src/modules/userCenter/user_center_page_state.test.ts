import { beforeEach, expect, test } from 'vitest'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorUser } from '../../model/qor_user'
import { FakeSchool } from '../../testing/fake_school'
import { settle } from '../../testing/settle'
import { UserCenterPageState } from './user_center_page_state'

const user = QorUser.instance
const ok = (data: unknown) => ({ code: 'SUCCESS', data })
const refused = { code: 'FAILED', msg: '拒绝' }
const chain = ['userpermission', 'isAuditor', 'modulepermission', 'myinfo']
const [north, south] = [
  { id: 1, name: '北校' },
  { id: 2, name: '南校' },
]

let server: FakeSchool
let page: UserCenterPageState

const answerMyinfo = (name: string, schoolId = 1) =>
  server.replies.set('myinfo', ok({ id: 7, name, schoolId }))

beforeEach(async () => {
  server = new FakeSchool()
  await user.clearCacheUser()
  user.updateUserFromLogin({ authtoken: 'token-1', user: { id: 7, schoolId: 1 } })
  server.replies.set('myschool', ok([north, south]))
  server.replies.set('isAuditor', ok(false))
  answerMyinfo('林晓岚')
  page = new UserCenterPageState()
})

test('a visit brings the user up to date, and asks for the schools only when there are none', async () => {
  page.open()
  await settle()
  expect(server.asked).toEqual([...chain, 'myschool'])
  expect([page.head.status, user.name, user.schoolList]).toEqual(['done', '林晓岚', [north, south]])

  server.asked.length = 0
  server.replies.set('modulepermission', refused)
  answerMyinfo('别人')
  void page.head.refresh()
  await settle()
  expect(server.asked).toEqual(chain.slice(0, 3))
  expect([page.head.status, user.name]).toEqual(['failed', '林晓岚'])
})

test('what a newer refresh or a logout has overtaken changes nothing', async () => {
  const answerOlder = server.hold('myinfo', ok({ id: 7, name: '旧' }))
  page.open()
  await settle()
  answerMyinfo('新')
  void page.head.refresh()
  await settle()
  answerOlder()
  await settle()
  expect(user.name).toBe('新')

  const answerLate = server.hold('myinfo', ok({ id: 7, name: '旧' }))
  void page.head.refresh()
  await settle()
  void user.clearCacheUser()
  answerLate()
  await settle()
  expect([user.name, server.device.preferences.values.size]).toEqual(['', 0])
})

test('a switch of school loads the terms and courses, even if it takes a second visit', async () => {
  page.open()
  await settle()
  const answerSwitch = server.hold('switchschool')
  void page.switchSchool(south)
  await settle()
  expect(ZVLoading.visible).toBe(true)
  server.replies.set('terminfo', refused)
  answerMyinfo('林晓岚', 2)
  answerSwitch()
  await settle()
  expect([ZVLoading.visible, user.schoolId, page.head.status]).toEqual([false, 2, 'failed'])
  page.close()

  server.replies.set('terminfo', ok([]))
  server.asked.length = 0
  page = new UserCenterPageState()
  page.open()
  // the user does not wait for it
  page.close()
  await settle()
  expect(server.asked).toEqual([...chain, 'terminfo', 'listbytypes', 'myschool', 'list'])

  server.asked.length = 0
  page.open()
  await settle()
  expect(server.asked).toEqual(chain)
})

test('a refused switch says so and keeps the school; the same school asks nothing', async () => {
  const toasts = ZVToast.messages.length
  server.replies.set('switchschool', { code: 'FAILED', msg: '您不在该校任教' })
  await page.switchSchool(south)
  await page.switchSchool(north)
  expect(ZVToast.messages.slice(toasts).map(({ text }) => text)).toEqual([
    '您不在该校任教',
    '切换学校失败',
  ])
  expect([server.asked, ZVLoading.visible, user.schoolId]).toEqual([['switchschool'], false, 1])
})

test('roles are offered only to a user who has a choice and still waits for them', async () => {
  const roles = ['TEACHER', 'GRADELEADER']
  server.replies.set('userrole', ok(roles))
  expect(page.canSwitchRole).toBe(false)
  user.updateUserFromMyinfo({ id: 7, roleName: '普通教师' })
  expect(page.canSwitchRole).toBe(true)
  page.open()
  expect(await page.requestUserRoles()).toEqual(roles)
  const late = page.requestUserRoles()
  page.close()
  expect(await late).toEqual([])
})

const duty = (classpositionCode: string) => ({ classorgTeachers: [{ classpositionCode }] })
const rights = { permissions: { MARK: true } }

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
  user.updateUserFromMyinfo({ usertypeCode: type })
  user.updateUserPermission(permission)
  user.updatePermission(modules)
  const rows = {
    video: page.showVideoExplain,
    class: page.showClassManage,
    audit: page.showResourceAudit,
  }
  expect(Object.entries(rows).flatMap(([name, isShown]) => (isShown ? [name] : []))).toEqual(shown)
})
