/*
 * Shows the classes of the caller's school and lets their managers edit students, reset passwords
 * and fill class positions. A request names a class by id; classOf finds it within the school,
 * then visible or managed checks the right to see or to change it. Seeing needs a managed class in
 * the same grade, changing needs the right to that very class. Handlers change the found objects
 * in place, so all checks have to come before the first assignment.
 */
import type { QorId } from '../../../src/json/qor_json'
import { managedClasses, mayManage } from '../../school/class_rights'
import { hashPassword } from '../../school/password'
import { classorgRecord, classStudentRecord, monitorRecords } from '../../school/records'
import type { Classorg, Student } from '../../school/school'
import { currentYear } from '../../school/school_years'
import { bodyEndpoint, type Call, endpoint, type Endpoint } from '../../server/endpoint'
import { id, int, list, map, oneOf, optional, text } from '../../server/kinds'
import { page } from '../../server/page'
import { Refusal } from '../../server/refusal'

const studentInfo = map({
  classorgId: id,
  phoneNumber: text,
  stuName: text,
  stuUserId: id,
  stuNo: optional(text),
  schoolRegNo: optional(text),
  cityRegNo: optional(text),
})

const position = map({
  classorgId: id,
  monitors: list(id),
  type: oneOf('STUDY_MONITOR', 'SUBJECT_MONITOR'),
  subject: optional(text),
})

/** The classes of the school, their students and their positions. */
export const classEndpoints: Endpoint[] = [
  endpoint('GET', 'usercenter/teacher/permission/usergrade', {}, (call) => managedGrades(call)),
  endpoint(
    'GET',
    'usercenter/teacher/classorg/listbygrade',
    { query: { gradeCode: text, semester: optional(text), year: optional(text) } },
    (call, { gradeCode, year }) => {
      // Without a year, Number gives NaN, and no comparison with NaN is true, so the classes of
      // the current year are listed. Only a later year asks for the coming ones.
      const isComing = Number(year) > currentYear(Date.now())
      return classesOf(call)
        .filter((one) => one.gradeCode === gradeCode && Boolean(one.isComing) === isComing)
        .map((one) => classorgRecord(one, call.state.accounts, mayManage(call.user, one)))
    },
  ),
  endpoint(
    'GET',
    'usercenter/teacher/classorg/student',
    { query: { classorgId: id, pageNum: int, pageSize: int, searchKeyWord: optional(text) } },
    (call, { classorgId, searchKeyWord = '', ...range }) => {
      // Finding comes first and the right second, so an unknown id is reported as such and not as
      // a missing permission.
      const classorg = visible(call, classOf(call, classorgId))
      // The search word may be part of the name or of the phone number. Left out, it is empty text
      // and every student matches.
      const found = classorg.students.filter(({ name, phoneNumber }) =>
        [name, phoneNumber].some((one) => one.includes(searchKeyWord)),
      )
      return page(found, range, (student) => classStudentRecord(student, classorg))
    },
  ),
  bodyEndpoint(
    'POST',
    'usercenter/teacher/classorg/student/editstuuserinfo',
    { body: studentInfo },
    (call, info) => {
      // Numbers that are not sent become empty text and are then written, so leaving one out
      // clears it.
      const { stuName: name, phoneNumber, stuNo = '', schoolRegNo = '', cityRegNo = '' } = info
      const student = studentOf([managed(call, classOf(call, info.classorgId))], info.stuUserId)
      // The student is left out by object identity, across all classes of the school. Otherwise
      // saving an unchanged number would clash with the student's own.
      const others = classesOf(call).flatMap(({ students }) =>
        students.filter((one) => one !== student),
      )
      // An empty number is not compared, so many students can be without one. Of the three numbers
      // only this one has to be unique within the school.
      if (schoolRegNo && others.some((one) => one.schoolRegNo === schoolRegNo)) {
        throw new Refusal('REG_NO_TAKEN', '校内准考证号已被其他学生使用')
      }
      Object.assign(student, { name, phoneNumber, stuNo, schoolRegNo, cityRegNo })
    },
  ),
  bodyEndpoint(
    'POST',
    'usercenter/teacher/classorg/student/resetpassword',
    { body: list(id) },
    ({ state, user }, ids) => {
      // Every id is resolved before the first password changes, so one student outside the
      // caller's classes stops the whole reset.
      const students = ids.map((one) => studentOf(managedClasses(state, user), one))
      for (const student of students) student.password = hashPassword(student.username)
    },
  ),
  endpoint(
    'GET',
    'usercenter/teacher/classorg/positions',
    { query: { classorgId: id } },
    (call, { classorgId }) => monitorRecords(visible(call, classOf(call, classorgId))),
  ),
  bodyEndpoint(
    'POST',
    'usercenter/teacher/classorg/positions',
    { body: position },
    (call, { classorgId, monitors, type, subject }) => {
      const classorg = managed(call, classOf(call, classorgId))
      // The two sides must agree: a subject monitor needs a subject and a study monitor must not
      // have one. STUDY_MONITOR with a subject gives false !== true and is refused.
      if ((type === 'SUBJECT_MONITOR') !== (subject !== undefined)) {
        throw new Refusal('SUBJECT_WRONG', '请选择学科')
      }
      const holders = monitors.map((one) => studentOf([classorg], one))
      // Replaces the former holders of this position; an empty list leaves it without any. Holders
      // must be students of this very class.
      classorg.monitors.set(subject ?? '', holders)
    },
  ),
]

function managedGrades({ state, user }: Call): string[] {
  // Several managed classes can share a grade, and the Set leaves each grade once, in the order of
  // its first class.
  return [...new Set(managedClasses(state, user).map(({ gradeCode }) => gradeCode))]
}

function classesOf({ state, user }: Call): Classorg[] {
  return state.classorgs.filter(({ school }) => school === user.job.school)
}

function classOf(call: Call, classorgId: QorId): Classorg {
  // Only the caller's own school is searched, so the id of another school's class gives the same
  // refusal as an unknown one.
  const found = classesOf(call).find((classorg) => classorg.id === classorgId)
  if (!found) throw new Refusal('CLASS_NOT_FOUND', '班级不存在')
  return found
}

/** Who manages a class may look into the others of its grade. */
function visible(call: Call, classorg: Classorg): Classorg {
  // The test is on the grade, not on the class: who manages one class of grade 7 may view all
  // others of grade 7, but none of grade 8.
  if (!managedGrades(call).includes(classorg.gradeCode)) {
    throw new Refusal('NO_PERMISSION', '您没有该年级的班级管理权限')
  }
  return classorg
}

function managed({ user }: Call, classorg: Classorg): Classorg {
  if (!mayManage(user, classorg)) throw new Refusal('NO_PERMISSION', '只有班主任可以管理该班级')
  return classorg
}

function studentOf(classorgs: Classorg[], studentId: QorId): Student {
  // The list of classes given is the limit of the search: callers pass one class, or all that the
  // user manages.
  const found = classorgs.flatMap(({ students }) => students).find((one) => one.id === studentId)
  if (!found) throw new Refusal('STUDENT_NOT_FOUND', '学生不在该班级')
  return found
}
