import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import type { Account, Duty } from '../../school/account'
import {
  classorgRecord,
  courseRecord,
  dutyRecord,
  monitorRecords,
  teacherRecord,
} from '../../school/records'
import type { SandboxState } from '../../school/sandbox_state'
import type { Classorg, Student } from '../../school/school'
import { bodyEndpoint, endpoint, type Endpoint } from '../../server/endpoint'
import { id, list, map, oneOf, optional, text } from '../../server/kinds'
import { Refusal } from '../../server/refusal'

/** Courses, teachers, classes and roles of the school. */
export const schoolEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    'usercenter/common/school/course/list',
    { query: { schoolId: id, semester: optional(text), year: optional(text) } },
    ({ state }, { schoolId }) =>
      state.courses.filter(({ school }) => school.id === schoolId).map(courseRecord),
  ),
  endpoint('GET', 'usercenter/common/schoolteacher/classorgtchinfo', {}, ({ user }) =>
    user.job.duties.map((duty) => dutyRecord(user, duty)),
  ),
  endpoint(
    'GET',
    'usercenter/common/schoolteacher/querySubjectTeacher',
    // an empty text asks for all
    { query: { courseCode: text, gradeCode: text, schoolId: id } },
    ({ state }, { courseCode, gradeCode, schoolId }) =>
      state.accounts.flatMap((account) => {
        const duties = account.jobs.find(({ school }) => school.id === schoolId)?.duties ?? []
        const duty = duties.find(
          (one) =>
            ['', one.subjectCode].includes(courseCode) && ['', one.gradeCode].includes(gradeCode),
        )
        return duty ? [teacherRecord(account, duty.gradeCode)] : []
      }),
  ),
  endpoint(
    'GET',
    'usercenter/teacher/classorg/listbygrade',
    { query: { gradeCode: text } },
    ({ state, user }, { gradeCode }) =>
      classesOf(state, user)
        .filter((classorg) => classorg.gradeCode === gradeCode)
        .map((classorg) => classorgRecord(classorg, state.accounts, mayManage(user, classorg))),
  ),
  endpoint(
    'GET',
    'usercenter/teacher/classorg/positions',
    { query: { classorgId: id } },
    ({ state, user }, { classorgId }) => monitorRecords(classOf(state, user, classorgId)),
  ),
  bodyEndpoint(
    'POST',
    'usercenter/teacher/classorg/positions',
    {
      body: map({
        classorgId: id,
        monitors: list(id),
        type: oneOf('STUDY_MONITOR', 'SUBJECT_MONITOR'),
        subject: optional(text),
      }),
    },
    ({ state, user }, { classorgId, monitors, type, subject }) => {
      const classorg = classOf(state, user, classorgId)
      if (!mayManage(user, classorg))
        throw new Refusal('NO_PERMISSION', '只有班主任可以设置班级职务')
      if ((type === 'SUBJECT_MONITOR') !== (subject !== undefined)) {
        throw new Refusal('SUBJECT_WRONG', '请选择学科')
      }
      classorg.monitors.set(
        subject ?? '',
        monitors.map((one) => studentOf(classorg, one)),
      )
    },
  ),
  endpoint(
    'GET',
    'usercenter/teacher/permission/gradeandsubjectbyroles',
    { query: { year: text, semester: text, roles: optional(list(text)) } },
    ({ state, user }, { roles }) => openSubjects(state, user, roles),
  ),
  endpoint('GET', 'usercenter/teacher/permission/userpermission', {}, ({ state, user }) => {
    const managed = classesOf(state, user).filter((classorg) => mayManage(user, classorg))
    return {
      classorgTeachers: user.job.duties.map((duty) => dutyRecord(user, duty)),
      permissions: managed.length > 0 ? { CLASS_MANAGE: managed.map((one) => one.id) } : {},
    }
  }),
  endpoint('GET', 'usercenter/teacher/permission/userrole', {}, ({ user }) => user.job.roles),
  endpoint(
    'POST',
    'usercenter/teacher/permission/changerole',
    { query: { clientversion: text, role: text } },
    ({ user }, { role }) => {
      if (!user.job.roles.includes(role)) throw new Refusal('NO_PERMISSION', '您没有该角色')
      user.role = role
    },
  ),
]

function classesOf(state: SandboxState, user: Account): Classorg[] {
  return state.classorgs.filter(({ school }) => school === user.job.school)
}

function classOf(state: SandboxState, user: Account, classorgId: QorId): Classorg {
  const found = classesOf(state, user).find((classorg) => classorg.id === classorgId)
  if (!found) throw new Refusal('CLASS_NOT_FOUND', '班级不存在')
  return found
}

function studentOf({ students }: Classorg, studentId: QorId): Student {
  const found = students.find((student) => student.id === studentId)
  if (!found) throw new Refusal('STUDENT_NOT_FOUND', '学生不在该班级')
  return found
}

/** The head teacher manages a class, the grade leader a grade, the platform's staff all. */
function mayManage({ usertypeCode, role, job }: Account, classorg: Classorg): boolean {
  if (usertypeCode !== 'TEACHER') return true
  return job.duties.some(
    (duty) =>
      duty.position === 'HEADTEACHER' &&
      (duty.classorg === classorg ||
        (role === 'GRADELEADER' && duty.gradeCode === classorg.gradeCode)),
  )
}

/** The subjects of each grade that the user works with: those taught, or a whole grade's. */
function openSubjects(state: SandboxState, user: Account, positions?: string[]): QorJsonMap {
  const { job, usertypeCode, role } = user
  const isOpen = (duty: Duty, gradeCode: string, subjectCode: string) =>
    duty.gradeCode === gradeCode &&
    (positions
      ? positions.includes(duty.position) && duty.subjectCode === subjectCode
      : duty.subjectCode === subjectCode ||
        (role === 'GRADELEADER' && duty.position === 'HEADTEACHER'))
  const courses = state.courses.filter(
    ({ school, active, gradeCode, subjectCode }) =>
      school === job.school &&
      active &&
      (usertypeCode !== 'TEACHER' ||
        job.duties.some((duty) => isOpen(duty, gradeCode, subjectCode))),
  )
  const byGrade: Record<string, QorJsonMap[]> = {}
  for (const { gradeCode, subjectCode, name, seq } of courses) {
    ;(byGrade[gradeCode] ??= []).push({ code: subjectCode, name, seq })
  }
  return byGrade
}
