import { makeObservable, observable } from 'mobx'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** Marked on the screen from scanned answer cards, or by hand on paper. */
export type ExamType = 'online' | 'hand'

/** What the user is for the paper. The server passes it on as its clients have stored it. */
const Role = qorModel({
  /** "REVIEWER", "QUESTION_LEADER" or another. */
  roleType: kind.lenient.text,
  /** The user's own classes. */
  classIds: kind.lenient.ids,
  /** The questions that the user leads. */
  leaderQuestionIds: kind.lenient.ids,
})

const Task = qorModel({
  examPaperId: kind.id,
  examPaperTitle: kind.text,
  examStatus: kind.text,
  examType: kind.text,
  unionType: kind.text,
  startTime: kind.text,
  subjectName: kind.text,
  /** Marked online from scanned answer cards. */
  scanMarking: kind.flag,
  /** "BY_CLASS"; anything else: by question, across the classes. */
  distributeWay: kind.text,
  /** One entry for each class of the paper. */
  classStatus: kind.list(kind.any),
  /** What there is for the user to mark, and how much of it is marked. */
  totalCount: kind.int,
  markedCount: kind.int,
  unSolveIssueCount: kind.int,
  arbitrationCount: kind.int,
  /** Answers are left for the user. */
  canMarked: kind.flag,
  // what the server offers the user, and whether it can be used now
  showMark: kind.flag,
  markEnabled: kind.flag,
  showMonitor: kind.flag,
  showException: kind.flag,
  exceptionEnabled: kind.flag,
  showArbitration: kind.flag,
  arbitrationEnabled: kind.flag,
  showFinish: kind.flag,
  showClassInfo: kind.flag,
  examPaperRole: (sent) =>
    sent instanceof Object && !Array.isArray(sent) ? Role(sent) : undefined,
})

/** One exam paper in which the user has work to do. */
export type ExamMarkingTaskModel = QorRead<typeof ExamMarkingTaskModel>
export const ExamMarkingTaskModel = kind.into(Task, (sent) => {
  const task = {
    ...sent,
    isFinished: isFinished(sent.examStatus),
    /** Its card shows what can be done. */
    isExpanded: false,
  }
  return makeObservable(task, { isExpanded: observable })
})

/** Whether marks can no longer be changed. */
export function isFinished(examStatus: string): boolean {
  return examStatus === 'FINISHED' || examStatus === 'SCOREPUBLISHED'
}
