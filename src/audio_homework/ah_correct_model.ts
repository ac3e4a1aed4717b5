import { ZVFormatter } from '../common/format/zv_formatter'
import { kind, qorModel, type QorRead } from '../json/qor_model'
import { correctionMembers, requiredText } from './correction_record'

/** One article to be read aloud. */
export const AHQuestionModel = qorModel({
  questionSeq: kind.into(kind.required(kind.real), Math.trunc),
  name: requiredText,
  content: requiredText,
  /** Empty: the student has not read it. */
  stuAnswerVoiceUrl: requiredText,
})
export type AHQuestionModel = QorRead<typeof AHQuestionModel>

/** A student's reading homework. Its articles are named by their places: 一, 二, 三. */
export const AHCorrectModel = qorModel({
  ...correctionMembers,
  questions: kind.into(kind.required(kind.whole(AHQuestionModel)), (articles) =>
    articles.map((one, at) => ({ ...one, name: ZVFormatter.formatterChineseByNum(at + 1) })),
  ),
})
export type AHCorrectModel = QorRead<typeof AHCorrectModel>
