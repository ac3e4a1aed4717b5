/*
 * Builds the flat JSON record that shows one class of an exam to one user: uploaded sheets,
 * marking progress, and which actions are shown or enabled. The counts come from the paper's
 * missions and the user's marking desk and are worked out anew on each call, so nothing here keeps
 * state. The totals then decide the flags: own work opens the way into marking, and work left in
 * the class holds back the finish. The head counts are exported apart, so they can be had without
 * the rest.
 */
import type { QorJsonMap } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import type { ClassStatus, ExamClass } from './exam_plan'
import type { ExamPaper } from './exam_paper'
import { MarkingDesk } from './marking_desk'
import type { Mission } from './script'
import { answerCount, isStaff } from './task_record'

/** How far an exam has got in one class, and what the user may do there. */
export function classRecord(paper: ExamPaper, examClass: ExamClass, user: Account): QorJsonMap {
  const { plan } = paper
  const { classorg, status } = examClass
  const part = { classId: classorg.id }
  const desk = new MarkingDesk(paper, user, 'exam')
  // The paper yields missions that are marked or wait, so the marked count below is all minus
  // open. Marking is measured with answerCount, problems and arbitrations by the number of
  // missions.
  const tasks = amountOf(paper.missions('exam', part), answerCount)
  const problems = amountOf(paper.missions('exception', part))
  const arbitrations = amountOf(paper.missions('arbitration', part))
  // Arbitrations stay out of the ratio but still hold back finishEnabled. Tasks of 40 with 10 open
  // and problems of 2 with 1 open give 42 and 11, so the ratio is 31 / 42.
  const work = { all: tasks.all + problems.all, open: tasks.open + problems.open }
  const ownMarked = answerCount(desk.finished(part))
  // Zero when the user has no work here; then the own ratio is left out instead of dividing by
  // zero, and showMark stays false.
  const own = ownMarked + answerCount(desk.waiting(part))
  return {
    ...uploadRecord(examClass),
    gradeCode: classorg.gradeCode,
    status,
    scanMarking: plan.isScanned,
    markWay: plan.distributeWay,
    markedTaskCount: tasks.all - tasks.open,
    unMarkedTaskCount: tasks.open,
    totalTaskCount: tasks.all,
    // a problem paper is work too
    classTypeMarkRadio: work.all > 0 ? (work.all - work.open) / work.all : 0,
    ...(own > 0 ? { myClassTypeMarkRadio: ownMarked / own } : {}),
    exceptionCount: problems.all,
    unDealMarkExceptionCount: problems.open,
    unDealArbitrationCount: arbitrations.open,
    ...entries(paper, examClass, user, own > 0),
    ...operations(paper, examClass, user, work.open + arbitrations.open === 0),
  }
}

function amountOf(missions: readonly Mission[], count = (some: readonly Mission[]) => some.length) {
  return { all: count(missions), open: count(missions.filter(({ isWaiting }) => isWaiting)) }
}

/**
 * The total adds three separate groups, so a student must be counted in just one of them: 30
 * scanned, 1 absent and 2 not scanned make 33.
 */
export function uploadRecord({ classorg, students, absent, notScanned }: ExamClass): QorJsonMap {
  return {
    classId: classorg.id,
    className: classorg.name,
    uploadStudentCount: students.length,
    unUploadStudentCount: notScanned,
    missStudentCount: absent,
    totalStudentCount: students.length + absent + notScanned,
  }
}

/** The ways into marking. Only an exam that is handed out by class is marked by class. */
function entries(
  paper: ExamPaper,
  { classorg, status }: ExamClass,
  user: Account,
  hasWork: boolean,
): QorJsonMap {
  const isOpen = status === 'MARKINGPROCESS' && paper.plan.distributeWay === 'BY_CLASS'
  const desk = new MarkingDesk(paper, user, 'exception')
  const part = { classId: classorg.id }
  const waiting = desk.waiting(part).length
  // The right is asked for the groups of the whole paper, the work only for this class, so
  // showException can be true while exceptionEnabled is false.
  return {
    showMark: isOpen && hasWork,
    showPadMark: false,
    showException: isOpen && paper.plan.groups.some((one) => paper.mayWork(user, 'exception', one)),
    exceptionEnabled: waiting > 0 || desk.finished(part).length > 0,
    myUnDealMarkExceptionCount: waiting,
  }
}

/** What the leader of the exam may do with the class. */
function operations(
  { plan }: ExamPaper,
  { status, publishedTo }: ExamClass,
  user: Account,
  isComplete: boolean,
): QorJsonMap {
  // The same condition as in the constructor of ExamLeader, so the two must change together.
  const canOperation = plan.subjectLeader === user || isStaff(user)
  const isIn = (...all: ClassStatus[]) => canOperation && all.includes(status)
  const isPublishedTo = (reader: ExamClass['publishedTo'][number]) => publishedTo.includes(reader)
  // The flags built with isIn include the user's right; finishEnabled, reOpenEnabled and the
  // publishedTo flags describe only the class. A class published to teachers and students but not
  // to parents has showPublish true and publishEnabled false.
  return {
    canOperation,
    showOpen: isIn('MARKINGSETTING'),
    showReset: isIn('MARKINGPROCESS'),
    showFinish: isIn('MARKINGPROCESS'),
    finishEnabled: isComplete,
    showReOpen: isIn('FINISHED', 'SCOREPUBLISHED'),
    reOpenEnabled: status === 'FINISHED' && plan.combinedExams.length === 0,
    showPublish: isIn('FINISHED') || (isIn('SCOREPUBLISHED') && !isPublishedTo('PARENT')),
    publishEnabled: isIn('FINISHED'),
    showUnPublish: isIn('SCOREPUBLISHED'),
    publishedToTeacher: isPublishedTo('TEACHER'),
    publishedToStu: isPublishedTo('STUDENT'),
    publishedToStudent: isPublishedTo('STUDENT'),
    publishedToParent: isPublishedTo('PARENT'),
  }
}
