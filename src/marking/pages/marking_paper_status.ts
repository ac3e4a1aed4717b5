import type { QorId, QorJsonMap } from '../../json/qor_json'
import { qorNoNullList, qorNoNullValue, qorRequiredValue } from '../../json/qor_no_null_value'

/** What the server says about an exam paper before it is marked. */
export interface MarkingPaperStatus {
  /** The results stand: nothing can be submitted any more. */
  readonly isExamFinished: boolean
  readonly showMarkingCount: boolean
  /** Who decides about problem papers: one person for all questions, or one for some of them. */
  readonly hasSubjectLeader: boolean
  readonly ledQuestionIds: readonly QorId[]
  readonly hasReviewer: boolean
}

export function readPaperStatus(map: QorJsonMap): MarkingPaperStatus {
  const status = qorRequiredValue(map['examPaperStatus'], 'text')
  return {
    isExamFinished: status === 'FINISHED' || status === 'SCOREPUBLISHED',
    showMarkingCount: qorNoNullValue(map['showMarkingCount'], 'flag'),
    hasSubjectLeader: qorNoNullValue(map['hasSubjectLeader'], 'flag'),
    ledQuestionIds: qorNoNullList(map['hasQuestionLeader']).map((id) => qorRequiredValue(id, 'id')),
    hasReviewer: qorNoNullValue(map['reviewerException'], 'flag'),
  }
}
