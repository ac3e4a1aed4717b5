import { foldable } from '../../global/task_tab/foldable'
import { kind, qorModel, type QorRead } from '../../json/qor_model'
import { ExamPaperModel } from '../analyse/exam_paper_model'

export type RecommendAction = '推题汇总' | '年级推题' | '班级推题'

/** The questions that are to be recommended after an exam, after several, or in general. */
export type RecommendTaskModel = QorRead<typeof RecommendTaskModel>
export const RecommendTaskModel = foldable(
  qorModel({
    id: kind.orElse(kind.id, 0),
    examId: kind.orElse(kind.id, 0),
    name: kind.text,
    grade: kind.text,
    gradeName: kind.text,
    subject: kind.text,
    subjectName: kind.text,
    createTime: kind.int,
    /** "EXAM", "MIXED" or "CLASSIC". */
    recommendType: kind.text,
    showRecommendSummary: kind.flag,
    schoolRecommend: kind.flag,
    classRecommend: kind.flag,
    createUser: kind.text,
    exampapers: kind.list(ExamPaperModel),
    summaryExampapers: kind.list(ExamPaperModel),
  }),
)
