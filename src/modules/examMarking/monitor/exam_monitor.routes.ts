/*
 * Ties each route of the exam marking monitor to the arguments it takes and to the code that shows
 * it. Own pairs a path with its argument type, and those types are merged into the app-wide
 * Routes, so a page can read its arguments typed through PageProps. The pages table is checked
 * against the same Own, so a path added to one and forgotten in the other fails to compile. The
 * page modules are imported inside functions, which keeps their code out of the first load.
 */
import type { QorId } from '../../../json/qor_json'
import type { NextOf, Pages, Route } from '../../../kit/navigation/qor_routes'
import type { ExamMarkingTaskModel } from '../models/exam_marking_task_model'
import type {
  MarkQuestionSeqModel,
  MonitorSchool,
  QuestionMarkReviewModel,
  TeacherSchoolProgressModel,
} from './models/monitor_records'

interface OfQuestion {
  exam_paper_id: QorId
  question_id: QorId
  question_seq_name: string
}

interface Own {
  '/ExamMarkingMonitorPage': Route<{ exam_marking_task_model: ExamMarkingTaskModel }>
  '/ExamMarkingMonitorByClassPage': Route<{ exam_marking_task_model: ExamMarkingTaskModel }>
  '/MonitorClassProgressDetailPage': Route<{
    exam_paper_id: QorId
    exam_paper_title: string
    /**
     * The key must be passed even when there is no list: undefined is a value here, not a field to
     * leave out.
     */
    leader_question_ids: QorId[] | undefined
    class_id: QorId
    class_name: string
  }>
  '/MonitorQuestionDetailPage': Route<OfQuestion>
  '/MonitorTeacherProgressDetailPage': Route<{
    exam_paper_id: QorId
    teacher_id: QorId
    teacher_name: string
  }>
  '/MonitorTotalReviewDetailPage': Route<OfQuestion & { has_student_answer: boolean }>
  '/TeacherProgressBarChartPage': Route<{
    exam_paper_id: QorId
    teacher_progress_list: readonly TeacherSchoolProgressModel[]
    school_list: readonly MonitorSchool[]
    /** 0: all schools. */
    current_school_index: number
  }>
  '/QuestionMarkReviewBarChartPage': Route<{
    exam_paper_id: QorId
    dataSource: readonly QuestionMarkReviewModel[]
    question_list: readonly MarkQuestionSeqModel[]
    current_question_id: QorId | undefined
  }>
}

/**
 * Interfaces with the same name merge, so these paths join those that other modules declare. A
 * type alias could not be extended like this.
 */
declare module '../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

/**
 * An import runs when its function is called. The two detail pages from monitor_detail_pages share
 * one module, as do the two chart pages, so opening the second of a pair loads nothing new.
 */
export const pages: Pages<Own> = {
  '/ExamMarkingMonitorPage': async () =>
    (await import('./pages/exam_marking_monitor_page')).ExamMarkingMonitorPage,
  '/ExamMarkingMonitorByClassPage': async () =>
    (await import('./pages/exam_marking_monitor_by_class_page')).ExamMarkingMonitorByClassPage,
  '/MonitorClassProgressDetailPage': async () =>
    (await import('./pages/monitor_class_progress_detail_page')).MonitorClassProgressDetailPage,
  '/MonitorQuestionDetailPage': async () =>
    (await import('./details/monitor_question_detail_page')).MonitorQuestionDetailPage,
  '/MonitorTeacherProgressDetailPage': async () =>
    (await import('./details/monitor_detail_pages')).MonitorTeacherProgressDetailPage,
  '/MonitorTotalReviewDetailPage': async () =>
    (await import('./details/monitor_detail_pages')).MonitorTotalReviewDetailPage,
  '/TeacherProgressBarChartPage': async () =>
    (await import('./charts/progress_bar_chart_pages')).TeacherProgressBarChartPage,
  '/QuestionMarkReviewBarChartPage': async () =>
    (await import('./charts/progress_bar_chart_pages')).QuestionMarkReviewBarChartPage,
}

export const next: NextOf<Own> = {
  '/ExamMarkingMonitorByClassPage': ['/MonitorClassProgressDetailPage'],
}
