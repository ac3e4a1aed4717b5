import type { ExamMarkingTaskModel } from '../models/exam_marking_task_model'
import type { Pages, Route, Undeclared } from '../../../kit/navigation/qor_routes'

interface Own {
  '/ExamMarkingMonitorPage': Route<{ exam_marking_task_model: ExamMarkingTaskModel }>
  '/ExamMarkingMonitorByClassPage': Route<{ exam_marking_task_model: ExamMarkingTaskModel }>
  '/MonitorQuestionDetailPage': Route<Undeclared>
  '/MonitorTeacherProgressDetailPage': Route<Undeclared>
  '/MonitorTotalReviewDetailPage': Route<Undeclared>
  '/MonitorClassProgressDetailPage': Route<Undeclared>
  '/TeacherProgressBarChartPage': Route<Undeclared>
  '/QuestionMarkReviewBarChartPage': Route<Undeclared>
}

declare module '../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
