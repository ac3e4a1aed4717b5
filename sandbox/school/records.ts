/*
 * Turns accounts, classes, courses and students into the JSON maps that replies are made of. The
 * functions read the school's objects and build new maps; they change nothing. The login reply and
 * the user's own record both start from the same shared members, which depend on the one duty that
 * is picked as the teacher's main one. Codes become display names through the tables of the school
 * module, and a code that a table lacks becomes an empty text.
 */
import type { QorId, QorJsonMap } from '../../src/json/qor_json'
import type { Session } from '../server/sessions'
import { type Account, type Duty, onDuty } from './account'
import {
  courseCode,
  gradeNames,
  roleNames,
  subjectNames,
  type Classorg,
  type Course,
  type School,
  type Student,
} from './school'
import { currentSemester, currentYear } from './school_years'

/** The class that counts as the teacher's own: the one that they lead, or else the first. */
function mainDuty({ job }: Account): Duty | undefined {
  // A teacher with a COURSETEACHER duty in J01 and then a HEADTEACHER duty in J02 gets the J02
  // one, whatever the order. Without any duties the result is undefined, and callers must allow
  // for that.
  return job.duties.find((duty) => duty.position === 'HEADTEACHER') ?? job.duties[0]
}

/** The members that the login reply and the user's own record share. */
function userRecord(user: Account) {
  // A user without duties, such as one who teaches no class, gets class id 0 and empty codes
  // instead of missing members. For a duty in J02 with MATH the course code is "J_MATH".
  const duty = mainDuty(user)
  return {
    id: user.id,
    username: user.username,
    name: user.name,
    usertypeCode: user.usertypeCode,
    phoneNumber: user.phoneNumber,
    initpwd: user.mustChangePassword,
    activated: true,
    graduate: false,
    schoolId: user.job.school.id,
    classorgId: duty?.classorg.id ?? 0,
    gradeCode: duty?.gradeCode ?? '',
    teacherCourseCode: duty ? courseCode(duty.gradeCode, duty.subjectCode) : '',
    role: user.role,
    stuNo: '',
    schoolRegNo: '',
    cityRegNo: '',
  }
}

/**
 * Expects a session that is already open, since the token comes from it. The two flags about the
 * phone number and the password follow the account as it is now, so they go away once the account
 * has changed.
 */
export function loginResult({ account, token }: Session): QorJsonMap {
  // Read once, so that the year and the semester belong to the same moment even when a new school
  // year begins in between.
  const now = Date.now()
  return {
    authtoken: token,
    jwtuuid: token.slice(0, 8),
    openId: '',
    showRemindBind: account.phoneNumber === '',
    showModifyPwd: account.mustChangePassword,
    showPolicy: account.mustAcceptPolicy,
    user: {
      ...userRecord(account),
      isActivated: true,
      year: currentYear(now),
      semester: currentSemester(now),
    },
  }
}

/** The user's own record, as it is at the school and in the role of the moment. */
export function ownRecord(user: Account): QorJsonMap {
  // The school is taken from the job and not from the duties, so a user without a class still has
  // one.
  const { school } = user.job
  const record = userRecord(user)
  return {
    ...record,
    schoolName: school.name,
    schoolTypeCode: school.typeCode,
    gradeName: gradeNames[record.gradeCode] ?? '',
    classorgName: mainDuty(user)?.classorg.name ?? '',
    districtId: school.district.id,
    cityId: '990100',
    provinceId: '990000',
    orgType: 'SCHOOL',
    roleName: roleNames[user.role] ?? '',
    subUserType: '',
    courseInfos: taughtCourses(user),
    stuList: [],
  }
}

/**
 * One entry for each grade and subject, however many classes the teacher has in it. Being a head
 * teacher alone adds no course.
 */
function taughtCourses({ job }: Account): QorJsonMap[] {
  const taught = job.duties.filter((duty) => duty.position === 'COURSETEACHER')
  // The key joins both codes, because the course code alone is the same for all grades of a stage:
  // MATH in J01 and in J02 is "J_MATH" twice but stays two entries here. MATH in two classes of
  // J02 becomes one.
  const byCourse = new Map(taught.map((duty) => [`${duty.gradeCode} ${duty.subjectCode}`, duty]))
  return [...byCourse.values()].map(({ gradeCode, subjectCode }) => ({
    gradeCode,
    gradeName: gradeNames[gradeCode] ?? '',
    courseCode: courseCode(gradeCode, subjectCode),
    courseName: subjectNames[subjectCode] ?? '',
  }))
}

/**
 * `current` is the id of the school that is to be marked as active. A school without a zone gets
 * no `zoneId` member at all, rather than an undefined one.
 */
export function schoolRecord(school: School, current: QorId): QorJsonMap {
  return {
    active: school.id === current,
    city: '云澜市',
    cityId: '990100',
    deletable: false,
    district: school.district.name,
    districtId: school.district.id,
    enable: true,
    id: school.id,
    name: school.name,
    province: '云岭省',
    provinceId: '990000',
    schooltypeCode: school.typeCode,
    type: 'SCHOOL',
    zone: '',
    ...(school.zoneId === undefined ? {} : { zoneId: school.zoneId }),
  }
}

/**
 * The subject's name is the course's own name, not the one from the table of subjects. The
 * school's id goes out as text here, while the school's own record holds it as it is.
 */
export function courseRecord(course: Course): QorJsonMap {
  const { school, code, gradeCode, subjectCode, name, seq, active } = course
  const gradeName = gradeNames[gradeCode] ?? ''
  const schoolId = String(school.id)
  return { active, name, code, gradeCode, gradeName, subjectCode, subjectName: name, seq, schoolId }
}

/** Which modules are open depends on the school and on the role. */
export function modulePermissions({ usertypeCode, role, job }: Account) {
  // Everyone whose user type is not TEACHER counts as staff, whatever their role. A grade leader
  // is still a teacher by type, so the role opens further modules without closing those for
  // teachers.
  const staff = usertypeCode !== 'TEACHER'
  const leader = role === 'GRADELEADER'
  return {
    EXAM_CENTER: true,
    HOMEWORK_CENTER: true,
    CLASSWORK_CENTER: true,
    EXAM_ANALYSIS: true,
    HOMEWORK_ANALYSIS: true,
    CLASSWORK_ANALYSIS: true,
    BIND_EXAM_ANALYSIS: staff || leader,
    ENDOW_SCORE_ANALYSIS: staff || leader,
    MY_BUSINESS: staff,
    // exams are marked on the screen at the middle school only
    MARK_MANAGE: staff || job.school.typeCode === 'JUNIOR',
    QUESTION_RECOMMEND: leader,
    SUGGESTION_AND_REPLY: !staff && job.school.typeCode === 'JUNIOR',
    SUGGESTION_ACCEPTANCE: staff,
    SCHOOL_MANAGE: staff,
    STUDENT_MONITOR: !staff,
  }
}

export function accountSummary({ id, username, name, usertypeCode }: Account): QorJsonMap {
  return { id, username, name, usertypeCode }
}

/**
 * The class has to be passed in because a student holds no reference to it.
 */
export function studentSummary({ id, username, name }: Student, classorg: Classorg): QorJsonMap {
  const { gradeCode, name: className } = classorg
  const schoolInfo = { gradeCode, className, termStatus: 'NOW' }
  return { id, username, name, usertypeCode: 'STUDENT', schoolInfo }
}

/** A teacher's place in a class, with the class. */
export function dutyRecord(teacher: Account, duty: Duty): QorJsonMap {
  // The school is that of the class and not that of the teacher's job. The teacher's id and name
  // are the only members that do not come from the duty.
  const { classorg, gradeCode, subjectCode, position } = duty
  return {
    schoolId: classorg.school.id,
    gradeCode,
    gradeName: gradeNames[gradeCode] ?? '',
    classorgId: classorg.id,
    classorgName: classorg.name,
    courseCode: courseCode(gradeCode, subjectCode),
    classpositionCode: position,
    tchUserId: teacher.id,
    tchUserName: teacher.name,
  }
}

/**
 * The grade is the caller's choice, since a teacher may have duties in several.
 */
export function teacherRecord(teacher: Account, gradeCode: string): QorJsonMap {
  const { id, username, name, phoneNumber } = teacher
  return { id, username, name, phoneNumber, gradeCode }
}

/**
 * `accounts` is searched for the teachers of the class, as the class itself lists only its
 * students. `mayEdit` sets both permissions; the caller decides it. The sequence number is the
 * first run of digits in the name, so "(3)班" gives 3, and a class name must contain a digit.
 */
export function classorgRecord(
  classorg: Classorg,
  accounts: Account[],
  mayEdit: boolean,
): QorJsonMap {
  // Finds the accounts that have a duty of this position in the class.
  const holds = (position: Duty['position']) =>
    onDuty(accounts, classorg, (duty) => duty.position === position)
  return {
    id: classorg.id,
    name: classorg.name,
    realName: classorg.name,
    nickName: classorg.nickName ?? '',
    gradeCode: classorg.gradeCode,
    schoolId: classorg.school.id,
    seq: Number(/\d+/.exec(classorg.name)?.[0]),
    stuCount: classorg.students.length,
    courseTeacherCount: holds('COURSETEACHER').length,
    headTeacherList: holds('HEADTEACHER').map(({ id, name }) => ({ userId: id, name })),
    termStatus: classorg.isComing ? 'FUTURE' : 'NOW',
    canEditInfo: mayEdit,
    canResetPwd: mayEdit,
  }
}

/** A student as the class's table shows them. */
export function classStudentRecord(student: Student, classorg: Classorg): QorJsonMap {
  // A stored password is one that was given to the student; it is absent once they have chosen
  // their own. So its presence is what `initpwd` reports, and the hash itself stays out of the
  // record.
  const { id, username, name, stuNo, phoneNumber, schoolRegNo, cityRegNo, password } = student
  // Holders are compared as objects, not by id, so `student` must be the very object that the
  // class's map holds. One student may hold several positions.
  const held = [...classorg.monitors].filter(([, holders]) => holders.includes(student))
  return {
    id,
    classorgId: classorg.id,
    username,
    name,
    usertypeCode: 'STUDENT',
    stuNo,
    phoneNumber,
    schoolTicketNumber: schoolRegNo,
    cityRegNo,
    initpwd: password !== undefined,
    positionNames: held.map(([subject]) => positionName(subject)),
  }
}

/**
 * The empty subject stands for the study monitor; "MATH" gives 数学课代表.
 */
function positionName(subject: string): string {
  return subject === '' ? '学习委员' : `${subjectNames[subject] ?? ''}课代表`
}

/** The students who hold the positions of a class. */
export function monitorRecords({ monitors }: Classorg): QorJsonMap {
  // A position that is not in the map gives an empty list.
  const holders = (subject: string) =>
    (monitors.get(subject) ?? []).map(({ id, username, name }) => ({
      id,
      username,
      name,
      usertypeCode: 'STUDENT',
    }))
  // The study monitors sit under the empty key and have a member of their own, so that key is left
  // out of the subjects. The subjects keep the order in which the map got them.
  return {
    classMonitors: [],
    studyMonitors: holders(''),
    subjectMonitors: [...monitors.keys()]
      .filter((subject) => subject !== '')
      .map((subject) => ({
        subject,
        positionName: positionName(subject),
        subjectMonitors: holders(subject),
      })),
  }
}
