/*
 * Describes a classwork for one user: as a task, as the progress of a class with the actions open
 * to it, and as a row for analysis. What is offered follows from the class's stage and from the
 * user's role or duties. Everything is worked out anew from the current hand-ins, and nothing is
 * changed.
 */
import type { QorJsonMap } from '../../src/json/qor_json'
import { isStaff } from '../exams/task_record'
import type { Account } from '../school/account'
import { subjectNames } from '../school/school'
import type { Classwork } from './classwork'
import type { ClassworkClass } from './classwork_class'

/** A classwork in the list of a user's tasks. */
export function taskRecord(classwork: Classwork, user: Account): QorJsonMap {
  const { id, name, subjectCode, padSupport, start, end, createMode, scopeType } = classwork.plan
  // The leader is recognised as an object, so `user` has to be the very account that the plan
  // holds, not a copy.
  return {
    classworkId: id,
    classworkName: name,
    subjectName: subjectNames[subjectCode] ?? '',
    padSupport,
    startTime: start,
    endTime: end,
    createMode,
    scopeType,
    groupOperation: scopeType === 'GROUP' && classwork.isLedBy(user),
    classworkRoleInfo: user === classwork.plan.leader ? { roleTypes: ['SUBJECT_LEADER'] } : null,
    classStatus: classwork.givenBy(user).map(({ classorg }) => ({ classId: classorg.id })),
    showReset: padSupport,
    showClassInfo: true,
    showDownLoad: classwork.isHandbook,
  }
}

/** How far a class has got, and what the user may do with it. */
export function classRecord(of: ClassworkClass, user: Account): QorJsonMap {
  const { classorg, stage, handIns, problemPapers } = of
  // Progress is counted in answers, not in students: two hand-ins of eight answers with five
  // marked give 5 marked and 11 unmarked.
  const answers = handIns.flatMap((handIn) => handIn.answers)
  const marked = answers.filter(({ result }) => result).length
  // The stage decides which step is offered: an open class can be finished, a finished one
  // reopened or published, a published one only withdrawn. A published class also has the status
  // FINISHED, and `publishedToStu` tells the two apart. Problem papers are shown to every user,
  // but only the class's teacher can deal with them.
  return {
    classId: classorg.id,
    className: classorg.name,
    gradeCode: classorg.gradeCode,
    status: stage === 'open' ? 'PUBLISHED' : 'FINISHED',
    publishedToStu: stage === 'published',
    uploadStudentCount: handIns.length,
    unUploadStudentCount: of.missingStudents.length,
    totalStudentCount: classorg.students.length,
    markedTaskCount: marked,
    unMarkedTaskCount: answers.length - marked,
    canOperation: true,
    showPadMark: stage !== 'published' && !isStaff(user),
    showException: problemPapers > 0,
    exceptionEnabled: problemPapers > 0 && of.teacher === user,
    myUnDealMarkExceptionCount: of.teacher === user ? problemPapers : 0,
    showFinish: stage === 'open',
    finishEnabled: of.canFinish,
    showReOpen: stage === 'finished',
    reOpenEnabled: stage === 'finished',
    showPublish: stage === 'finished',
    publishEnabled: stage === 'finished',
    showUnPublish: stage === 'published',
  }
}

/**
 * The classwork in the user's analysis list. None: none of the user's roles may see it, or nothing
 * is scanned or marked yet.
 */
export function analysisRecords(classwork: Classwork, user: Account): QorJsonMap[] {
  const { id, name, school, gradeCode, subjectCode, start, scopeType, given } = classwork.plan
  // A duty counts if its class shares at least one student with a class that was given the work;
  // the two need not be the same class. A headteacher's duty counts for any subject, others only
  // for the subject of the work.
  const duties = user.job.duties.filter(
    (duty) =>
      given.some(({ classorg }) =>
        duty.classorg.students.some((one) => classorg.students.includes(one)),
      ) &&
      (duty.position === 'HEADTEACHER' || duty.subjectCode === subjectCode),
  )
  // A duty for the whole grade adds the user's own role, whatever classes or subject the work is
  // for.
  const leadsGrade = user.job.duties.some((duty) => duty.gradeCode === gradeCode)
  const roles = [...duties.map(({ position }) => position), ...(leadsGrade ? [user.role] : [])]
  const allowed = roles.filter((role) => classwork.publishRoles.includes(role))
  // Staff need no role that the work is published to, but they too see only the work of their own
  // school.
  if (school !== user.job.school || (allowed.length === 0 && !isStaff(user))) return []
  const handIns = classwork.classes.flatMap((one) => one.handIns)
  // Work on paper counts as soon as it is handed in, other work only once it is marked.
  if (!handIns.some(({ way, isMarked }) => way === 'PAPER' || isMarked)) return []
  // Leading the classwork is enough, and so is an allowed role whose name ends in LEADER. Even
  // then the grade's analysis is offered only for work given to classes, not to groups.
  const seesGrade = classwork.isLedBy(user) || allowed.some((role) => role.endsWith('LEADER'))
  const row = {
    id,
    name,
    courseName: subjectNames[subjectCode] ?? '',
    workDate: start,
    scopeType,
    showClassAnalysis: true,
    showGradeAnalysis: seesGrade && scopeType === 'CLASS',
    showGroupAnalysis: scopeType === 'GROUP',
  }
  return [row]
}
