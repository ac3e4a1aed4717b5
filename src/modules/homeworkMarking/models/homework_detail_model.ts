import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { readScore } from '../../../marking/controls/scores/score_text'

/** How far one question is marked. Under a quota the counts are the user's own. */
export const QuestionModel = qorModel({
  /** Its number within the whole homework. */
  totalSeq: kind.named(['totalSeq', 'questionSeq'], kind.int),
  name: kind.named(['name', 'questionName'], kind.text),
  markedCount: kind.named(['markedCount', 'myMarkedCount'], kind.int),
  totalCount: kind.named(['totalCount', 'myTaskCount'], kind.int),
  /** From 0 to 1. Not sent under a quota. */
  markedRatio: kind.optional(kind.real),
})
export type QuestionModel = QorRead<typeof QuestionModel>

export const QuestionSectionModel = qorModel({
  seq: kind.int,
  name: kind.text,
  questions: kind.whole(QuestionModel),
})
export type QuestionSectionModel = QorRead<typeof QuestionSectionModel>

export const StuInfoModel = qorModel({
  stuId: kind.orElse(kind.id, 0),
  stuName: kind.text,
  marked: kind.flag,
  /** The total; in online homework the rate of right answers, from 0 to 1. */
  stuScore: kind.into(readScore, Number),
})
export type StuInfoModel = QorRead<typeof StuInfoModel>

/** The marking of one class, by question or by student, or of the user's quota. */
export const HomeworkDetailModel = qorModel({
  /** A class's is ready to be shown, a quota's is milliseconds. Empty: none. */
  endTime: kind.lenient.text,
  questionTotalCount: kind.int,
  /** The students who have not handed in. */
  unCommitStuInfos: kind.whole(StuInfoModel),
  questionSections: kind.whole(QuestionSectionModel),
  stuDetailInfos: kind.whole(StuInfoModel),
  /** False: no question needs a teacher. */
  needMark: kind.orElse(kind.flag, true),
})
export type HomeworkDetailModel = QorRead<typeof HomeworkDetailModel>
