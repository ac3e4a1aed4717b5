import type { QorId } from '../../json/qor_json'
import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'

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
  '/ExamMarkingFinishAndPublishPage': Route<
    ExamPaper & { distribute_way: string; scan_marking: boolean }
  >
  '/AssignPage': Route<Undeclared>
  '/TeacherPickerPage': Route<Undeclared>
  '/SamplePage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/ExamMarkingClassListPage': async () =>
    (await import('./pages/exam_marking_class_list_page')).ExamMarkingClassListPage,
}
