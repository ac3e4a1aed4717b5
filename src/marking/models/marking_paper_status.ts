import { kind, qorModel, type QorRead } from '../../json/qor_model'

/** What the server says about an exam paper before it is marked. */
export const MarkingPaperStatus = qorModel({
  /** The results stand: nothing can be submitted any more. */
  isExamFinished: kind.named(
    'examPaperStatus',
    kind.into(kind.required(kind.text), (status) =>
      ['FINISHED', 'SCOREPUBLISHED'].includes(status),
    ),
  ),
  showMarkingCount: kind.flag,
  /** Who decides about problem papers: one person for all questions, or one for some of them. */
  hasSubjectLeader: kind.flag,
  ledQuestionIds: kind.named('hasQuestionLeader', kind.list(kind.id)),
  hasReviewer: kind.named('reviewerException', kind.flag),
})
export type MarkingPaperStatus = QorRead<typeof MarkingPaperStatus>
