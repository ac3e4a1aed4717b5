import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** How a student's topic on a holiday homework stands. */
export const HomeworkTopicBasicInfo = qorModel({
  /** When questions are answered, in seconds since 1970. */
  qnaTimes: kind.list(qorModel({ start: kind.int, end: kind.int })),
  /** "NORMAL", or "FORBIDDEN" while the student is muted. */
  roleActionStatus: kind.text,
  topicId: kind.optional(kind.id),
  finished: kind.flag,
})
export type HomeworkTopicBasicInfo = QorRead<typeof HomeworkTopicBasicInfo>
