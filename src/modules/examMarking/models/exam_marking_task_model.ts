import { makeObservable, observable } from 'mobx'
import type { QorId, QorJsonValue } from '../../../json/qor_json'
import {
  qorNoNullFields,
  qorNoNullList,
  qorNoNullValue,
  qorRequiredValue,
} from '../../../json/qor_no_null_value'

/** Marked on the screen from scanned answer cards, or by hand on paper. */
export type ExamType = 'online' | 'hand'

const kinds = {
  examPaperId: 'id',
  examPaperTitle: 'text',
  examStatus: 'text',
  examType: 'text',
  unionType: 'text',
  startTime: 'text',
  subjectName: 'text',
  /** Marked online from scanned answer cards. */
  scanMarking: 'flag',
  /** "BY_CLASS"; anything else: by question, across the classes. */
  distributeWay: 'text',
  /** One entry for each class of the paper. */
  classStatus: 'list',
  /** What there is for the user to mark, and how much of it is marked. */
  totalCount: 'int',
  markedCount: 'int',
  unSolveIssueCount: 'int',
  arbitrationCount: 'int',
  /** Answers are left for the user. */
  canMarked: 'flag',
  // what the server offers the user, and whether it can be used now
  showMark: 'flag',
  markEnabled: 'flag',
  showMonitor: 'flag',
  showException: 'flag',
  exceptionEnabled: 'flag',
  showArbitration: 'flag',
  arbitrationEnabled: 'flag',
  showFinish: 'flag',
  showClassInfo: 'flag',
} as const

/** One exam paper in which the user has work to do. */
export type ExamMarkingTaskModel = ReturnType<typeof ExamMarkingTaskModel.initWithMap>

export const ExamMarkingTaskModel = {
  initWithMap(data: QorJsonValue) {
    const fields = qorNoNullFields(data, kinds)
    const { examPaperRole } = qorRequiredValue(data, 'map')
    const task = {
      ...fields,
      examPaperRole: readRole(examPaperRole),
      isFinished: isFinished(fields.examStatus),
      /** Its card shows what can be done. */
      isExpanded: false,
    }
    return makeObservable(task, { isExpanded: observable })
  },
}

/** What the user is for the paper. */
interface ExamPaperRole {
  /** "REVIEWER", "QUESTION_LEADER" or another. */
  roleType: string
  /** The user's own classes. */
  classIds: readonly QorId[]
}

function readRole(data: QorJsonValue | undefined): ExamPaperRole | undefined {
  if (!(data instanceof Object) || Array.isArray(data)) return undefined
  return {
    roleType: qorNoNullValue(data.roleType, 'text'),
    classIds: qorNoNullList(data.classIds).map((id) => qorRequiredValue(id, 'id')),
  }
}

/** Whether marks can no longer be changed. */
export function isFinished(examStatus: string): boolean {
  return examStatus === 'FINISHED' || examStatus === 'SCOREPUBLISHED'
}
