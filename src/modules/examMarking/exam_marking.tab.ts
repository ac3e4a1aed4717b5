/*
 * Describes the home tab for exam marking; its list page is imported only when `page` is called.
 */
import type { HomeTab } from '../../kit/navigation/qor_routes'

export const tab: HomeTab = {
  place: 2,
  label: '考试阅卷',
  icon: 'tab_mark_task',
  page: async () => (await import('./pages/exam_marking_list_page')).ExamMarkingListPage,
  next: ['/MarkingPage', '/ExamMarkingClassListPage', '/ExamMarkingMonitorPage'],
}
