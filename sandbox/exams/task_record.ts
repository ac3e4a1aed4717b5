/*
 * Describes one exam as an entry in a user's task list: its plan, the progress of marking, and the
 * flags that show or enable each action. taskRecord opens a desk for the exam itself, and
 * decisions opens one more for each of the other two modes. Staff get the progress of the whole
 * paper and no role, while a teacher gets personal progress and a role. People are compared by
 * identity, so the user must be the same Account object that the plan holds.
 */
import type { QorJsonMap } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import { schoolTime } from './school_time'
import type { ExamPaper } from './exam_paper'
import { MarkingDesk } from './marking_desk'
import type { Mission } from './script'

/** Missions count with each of their answers. */
export function answerCount(missions: readonly Mission[]): number {
  // Two missions with 2 and 3 details count as 5, and an empty list as 0.
  return missions.reduce((sum, { details }) => sum + details.length, 0)
}

/** The platform's own staff. */
export function isStaff({ usertypeCode }: Account): boolean {
  // Any type code other than TEACHER counts as staff, so a new code gains the leader's flags in
  // taskRecord.
  return usertypeCode !== 'TEACHER'
}

/** An exam in the list of a user's marking tasks, with what the user may do there. */
export function taskRecord(paper: ExamPaper, user: Account): QorJsonMap {
  const { plan, status } = paper
  const isOver = status === 'FINISHED' || status === 'SCOREPUBLISHED'
  const desk = new MarkingDesk(paper, user, 'exam')
  const waiting = answerCount(desk.waiting())
  const marked = answerCount(desk.finished())
  // Work that can be taken over from others is enough, even when nothing waits for the user. A
  // finished exam doesn't clear this flag; only markEnabled takes that into account.
  const canMarked = plan.isScanned && (waiting > 0 || desk.assistable().length > 0)
  const isLeader = plan.subjectLeader === user || isStaff(user)
  const isMonitor = isLeader || plan.questionLeaders.has(user) || plan.reviewer === user
  return {
    examPaperId: plan.id,
    examPaperTitle: plan.sheet.title,
    examStatus: status,
    examType: plan.examType,
    unionType: plan.isUnion ? 'UNION' : 'NOT_UNION',
    startTime: schoolTime(plan.startTime),
    subjectName: plan.subjectName,
    scanMarking: plan.isScanned,
    distributeWay: plan.distributeWay,
    classStatus: plan.classes.map(({ classorg, status: own }) => ({
      classId: classorg.id,
      status: own,
    })),
    ...(isStaff(user)
      ? wholeProgress(paper)
      : { totalCount: marked + waiting, markedCount: marked }),
    canMarked,
    showMark: plan.isScanned && plan.markers.includes(user),
    markEnabled: canMarked && !isOver,
    showMonitor: plan.isScanned && isMonitor,
    ...decisions(paper, user),
    showFinish: isLeader,
    showClassInfo: true,
    examPaperRole: roleRecord(paper, user),
  }
}

function wholeProgress(paper: ExamPaper): QorJsonMap {
  const all = paper.missions('exam')
  // Whatever no longer waits counts as marked here, whoever did it.
  const markedCount = answerCount(all.filter(({ isWaiting }) => !isWaiting))
  return { totalCount: answerCount(all), markedCount }
}

/** Arbitrations and problem papers. Who has decided some may look at them again. */
function decisions(paper: ExamPaper, user: Account): QorJsonMap {
  const of = (mode: 'arbitration' | 'exception') => {
    const desk = new MarkingDesk(paper, user, mode)
    // This counts missions, unlike the progress figures above: a problem paper with three answers
    // is one decision.
    const waiting = desk.waiting().length
    return {
      waiting,
      isShown: paper.plan.groups.some((group) => paper.mayWork(user, mode, group)),
      isEnabled: waiting > 0 || desk.finished().length > 0,
    }
  }
  // Each mode needs a desk of its own, because a desk is bound to its mode when it is made.
  const [arbitration, exception] = [of('arbitration'), of('exception')]
  return {
    arbitrationCount: arbitration.waiting,
    showArbitration: arbitration.isShown,
    arbitrationEnabled: arbitration.isEnabled,
    unSolveIssueCount: exception.waiting,
    showException: exception.isShown,
    exceptionEnabled: exception.isEnabled,
  }
}

function roleRecord(paper: ExamPaper, user: Account): QorJsonMap | null {
  const { plan } = paper
  if (isStaff(user)) return null
  const led = plan.groups.filter((group) => paper.leads(user, group))
  const own = paper.missions('exam').filter((mission) => mission.isOf(user))
  // The first match wins, so a subject leader who also leads a question is a SUBJECT_LEADER.
  // Someone who matches none of the three is a MARKING_TEACHER, even without missions, and then
  // classIds is empty.
  const roleType =
    plan.subjectLeader === user
      ? 'SUBJECT_LEADER'
      : plan.questionLeaders.has(user)
        ? 'QUESTION_LEADER'
        : plan.reviewer === user
          ? 'REVIEWER'
          : 'MARKING_TEACHER'
  return {
    roleType,
    // stored by another client, which writes ids as texts
    classIds: [...new Set(own.map(({ script }) => String(script.examClass.classorg.id)))],
    leaderQuestionIds: led.flatMap(({ questions }) => questions.map(({ id }) => String(id))),
  }
}
