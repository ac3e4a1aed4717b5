/*
 * Answers what a school teaches, who teaches it and what the user may do there. The handlers
 * filter the courses and accounts of the sandbox state, or read the user's current job, and shape
 * the results with the shared record builders. Only the change of role writes anything, and the
 * subjects opened to a teacher can depend on that role.
 */
import type { QorJsonMap } from '../../../src/json/qor_json'
import type { Account, Duty } from '../../school/account'
import { managedClasses } from '../../school/class_rights'
import { courseRecord, dutyRecord, teacherRecord } from '../../school/records'
import type { SandboxState } from '../../school/sandbox_state'
import { endpoint, type Endpoint } from '../../server/endpoint'
import { id, list, optional, text } from '../../server/kinds'
import { Refusal } from '../../server/refusal'

/** Courses, teachers and roles of the school. */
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
        // An account without a job at this school gets an empty list here and so drops out of the
        // result.
        const duties = account.jobs.find(({ school }) => school.id === schoolId)?.duties ?? []
        // Only the first matching duty counts, so a teacher appears at most once. With an empty
        // courseCode, the first duty in the requested grade matches, whatever its subject.
        const duty = duties.find(
          (one) =>
            ['', one.subjectCode].includes(courseCode) && ['', one.gradeCode].includes(gradeCode),
        )
        return duty ? [teacherRecord(account, duty.gradeCode)] : []
      }),
  ),
  endpoint(
    'GET',
    'usercenter/teacher/permission/gradeandsubjectbyroles',
    { query: { year: text, semester: text, roles: optional(list(text)) } },
    ({ state, user }, { roles }) => openSubjects(state, user, roles),
  ),
  endpoint('GET', 'usercenter/teacher/permission/userpermission', {}, ({ state, user }) => {
    const managed = managedClasses(state, user)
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
      // Only roles of the current job are accepted, since the same person can have others at
      // another school.
      if (!user.job.roles.includes(role)) throw new Refusal('NO_PERMISSION', '您没有该角色')
      user.role = role
    },
  ),
]

/** The subjects of each grade that the user works with: those taught, or a whole grade's. */
function openSubjects(state: SandboxState, user: Account, positions?: string[]): QorJsonMap {
  const { job, usertypeCode, role } = user
  // Given positions decide alone: the duty must have one of them and teach the subject, and an
  // empty list opens nothing. Without positions the user's role counts too, so a GRADELEADER with
  // a HEADTEACHER duty in a grade gets all its subjects.
  const isOpen = (duty: Duty, gradeCode: string, subjectCode: string) =>
    duty.gradeCode === gradeCode &&
    (positions
      ? positions.includes(duty.position) && duty.subjectCode === subjectCode
      : duty.subjectCode === subjectCode ||
        (role === 'GRADELEADER' && duty.position === 'HEADTEACHER'))
  // Schools are compared as objects, not by id. Users who are not teachers skip the duty test and
  // get all active courses of their school.
  const courses = state.courses.filter(
    ({ school, active, gradeCode, subjectCode }) =>
      school === job.school &&
      active &&
      (usertypeCode !== 'TEACHER' ||
        job.duties.some((duty) => isOpen(duty, gradeCode, subjectCode))),
  )
  // A grade gets its key with its first course, so grades without open courses are absent.
  const byGrade: Record<string, QorJsonMap[]> = {}
  for (const { gradeCode, subjectCode, name, seq } of courses) {
    ;(byGrade[gradeCode] ??= []).push({ code: subjectCode, name, seq })
  }
  return byGrade
}
