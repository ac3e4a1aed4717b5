/*
 * Reads two JSON records of marking samples into typed objects, and splits one text of joined
 * image addresses into a list.
 */
import { kind, qorModel, type QorRead } from '../../../json/qor_model'

export type SampleQuestionInfoModel = QorRead<typeof SampleQuestionInfoModel>
export const SampleQuestionInfoModel = qorModel({
  questionTypeCode: kind.required(kind.text),
  /** The full score. */
  score: kind.orElse(kind.lenient.text, '0'),
})

/** One drawn answer. */
export type SampleStuQuestionInfoModel = QorRead<typeof SampleStuQuestionInfoModel>
export const SampleStuQuestionInfoModel = qorModel({
  markingMissionDetailId: kind.id,
  stuScore: kind.lenient.text,
  imageUrls: kind.named(
    'stuAnswerImgUrl',
    kind.into(kind.required(kind.text), (urls) => urls.split('@##@').filter(Boolean)),
  ),
  markingTeacherName: kind.required(kind.text),
})
