/*
 * Tests class management without its screens: the state classes run against a fake school whose
 * answers each test sets up, under a fixed clock. What counts is the requests that went out, the
 * toasts and the state left behind. The first tests follow the opening of the class list by user
 * type; the later ones cover class names and the checks and sending of a student's edit.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorUser } from '../../model/qor_user'
import { FakeSchool } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { ClassManagePageState } from './class_manage_page_state'
import { ClassStudentBean } from './model/class_student_bean'
import { classDisplayName, UserClassBean } from './model/user_class_bean'
import { ModifyStuState } from './students/modify_stu_state'

let school: FakeSchool
beforeEach(() => {
  school = new FakeSchool()
  school.reply('usergrade', ['J01', 'J02', 'S01'])
  // The class has no stuCount, which the test of openClass relies on.
  school.reply('listbygrade', [{ id: 1, gradeCode: 'J01', name: '3班' }])
  // Months count from 0, so this is 1 July 2027: summer, and the year that the requests must
  // carry.
  vi.setSystemTime(new Date(2027, 6, 1))
})
afterEach(() => vi.useRealTimers())

/**
 * The user type is set before the state opens, because both the right and the list of grades
 * depend on it. After settle the chain of right, grades and classes has run.
 */
async function opened(usertypeCode: string): Promise<ClassManagePageState> {
  QorUser.instance.usertypeCode = usertypeCode
  const state = new ClassManagePageState()
  state.open(screenLife().signal)
  await settle()
  return state
}

test('in summer a specialist with the right also gets the coming first years', async () => {
  // No permission has been set up, so the answer lacks SCHOOL_MANAGE. The chain stops there, and
  // the grades are not asked for.
  expect((await opened('MANAGEMENT_SPECIALIST')).right.status).toBe('refused')
  expect(school.names).toEqual(['modulepermission'])

  school.reply('modulepermission', { SCHOOL_MANAGE: true })
  const state = await opened('MANAGEMENT_SPECIALIST')
  expect(state.grades.value).toEqual(['J00', 'J01', 'J02', 'S00', 'S01'])
  state.selectGrade(1)
  await settle()
  // The first request comes from opening: J00 goes out as J01 with semester and year. The second
  // comes from index 1, the plain J01.
  expect(school.requests('listbygrade')).toEqual([
    { gradeCode: ['J01'], semester: ['FIRST'], year: ['2027'] },
    { gradeCode: ['J01'] },
  ])
})

test('a teacher needs no right, but an answer; a class without a count does not open', async () => {
  const state = await opened('TEACHER')
  expect(state.grades.value).toEqual(['J01', 'J02', 'S01'])
  state.openClass(0)
  expect(ZVToast.messages.at(-1)?.text).toBe('当前班级没有学生')
  school.cut('modulepermission')
  expect((await opened('TEACHER')).right.status).toBe('refused')
})

test('a class of the coming year is new, unless it has a name of its own', () => {
  const coming = { id: 1, gradeCode: 'J01', name: '3班', termStatus: 'FUTURE' }
  expect(classDisplayName(UserClassBean(coming))).toBe('新初一3班')
  expect(classDisplayName(UserClassBean({ ...coming, nickName: '启航班' }))).toBe('启航班')
})

const student = { id: 4, classorgId: 1, name: '王一诺', schoolTicketNumber: '1234' }

test.each([
  [{ name: '', schoolTicketNumber: '' }, '姓名不可为空'],
  [{ schoolTicketNumber: '' }, '校内准考证号不能为空'],
  [{ schoolTicketNumber: '1234567a' }, '校内准考证号不符合规范'],
  [{ phoneNumber: '22900020003' }, '请输入正确的电话号码'],
  [{ cityRegNo: '123' }, '县市准考证号不符合规范'],
])('%o is not sent', async (change, toast) => {
  // Each change is laid over a valid student. The first row lacks both name and ticket number and
  // expects the toast about the name, so the name is checked first.
  expect(
    await new ModifyStuState(ClassStudentBean({ ...student, ...change })).save(),
  ).toBeUndefined()
  expect(ZVToast.messages.at(-1)?.text).toBe(toast)
  expect(school.asked).toEqual([])
})

test('an edit goes out once, without its empty numbers, and its failure is told', async () => {
  const state = new ModifyStuState(ClassStudentBean(student))
  // Both saves start before either has ended: the second gives undefined and sends nothing, so one
  // request is recorded.
  expect(await Promise.all([state.save(), state.save()])).toEqual([false, undefined])
  expect(ZVToast.messages.at(-1)?.text).toBe('修改失败')
  // The student has neither cityRegNo nor phoneNumber: the first is left out, the second goes out
  // as an empty string.
  expect(school.requests('editstuuserinfo')).toEqual([
    { classorgId: 1, phoneNumber: '', stuName: '王一诺', stuUserId: 4, schoolRegNo: '1234' },
  ])
  school.cut('editstuuserinfo')
  expect(await state.save()).toBeUndefined()
})
