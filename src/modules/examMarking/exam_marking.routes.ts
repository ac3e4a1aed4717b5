import type { QorId } from '../../json/qor_json'
import type { NextOf, Pages, Route } from '../../kit/navigation/qor_routes'
import type { AiClassProgressModel } from './ai/ai_models'
import type { AiPaper } from './ai/ai_requests'
import type { TeacherModel } from './models/teacher_model'

interface ExamPaper {
  exam_paper_id: QorId
  exam_paper_title: string
  /** Several schools take the exam. */
  is_union: boolean
}

interface Own {
  '/ExamMarkingClassListPage': Route<
    ExamPaper & {
      subject_name: string
      class_auth: true | undefined
      /** The user's own classes. Absent: the user has no role in the paper. */
      class_ids: readonly QorId[] | undefined
    }
  >
  '/AiMarkingProgressPage': Route<
    AiPaper & { classId: QorId; questionType: string; aiClasses: readonly AiClassProgressModel[] }
  >
  '/ExamMarkingFinishAndPublishPage': Route<
    ExamPaper & { distribute_way: string; scan_marking: boolean }
  >
  '/AssignPage': Route<{
    exam_paper_id: QorId
    /** Whose tasks are moved. */
    teacher_id: QorId
    teacher_name: string
    course_code: string
    school_name: string
    class_id?: QorId | undefined
    /** The question is chosen on the page; otherwise it is given. */
    need_select_question: boolean
    question_id?: QorId | undefined
    question_seq_name?: string | undefined
  }>
  '/TeacherPickerPage': Route<
    {
      exam_paper_id: QorId
      school_name: string
      course_code: string
      /** They start selected. */
      teachers: readonly TeacherModel[]
    },
    readonly TeacherModel[]
  >
  '/SamplePage': Route<{
    exam_paper_id: QorId
    /** Absent: the answers of all teachers are sampled. */
    teacher_id?: QorId | undefined
    teacher_name?: string | undefined
    /** Absent: the question is chosen on the page. */
    question_id?: QorId | undefined
  }>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/AssignPage': async () => (await import('./assign/assign_page')).AssignPage,
  '/TeacherPickerPage': async () =>
    (await import('./assign/teacher_picker_page')).TeacherPickerPage,
  '/SamplePage': async () => (await import('./sample/sample_page')).SamplePage,
  '/AiMarkingProgressPage': async () =>
    (await import('./ai/ai_marking_progress_page')).AiMarkingProgressPage,
  '/ExamMarkingFinishAndPublishPage': async () =>
    (await import('./pages/exam_marking_finish_and_publish_page')).ExamMarkingFinishAndPublishPage,
  '/ExamMarkingClassListPage': async () =>
    (await import('./pages/exam_marking_class_list_page')).ExamMarkingClassListPage,
}

export const next: NextOf<Own> = {
  '/ExamMarkingClassListPage': ['/MarkingPage'],
}
