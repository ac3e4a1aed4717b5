import { kind, qorModel, type QorRead } from '../../json/qor_model'

/** An exam's paper in one subject, and which of its recommendations the user may open. */
export type ExamPaperModel = QorRead<typeof ExamPaperModel>
export const ExamPaperModel = qorModel({
  id: kind.named('recommendId', kind.id),
  courseCode: kind.named('course', kind.text),
  courseName: kind.text,
  showSchoolRecommend: kind.named('schoolRecommend', kind.flag),
  showClassRecommend: kind.named('classRecommend', kind.flag),
})
