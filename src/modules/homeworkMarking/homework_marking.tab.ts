/*
 * Declares the home tab that leads to the homework marking list.
 */
import type { HomeTab } from '../../kit/navigation/qor_routes'

export const tab: HomeTab = {
  place: 4,
  label: '练习批改',
  icon: 'tab_homework_mark',
  // The import runs when `page` is called, not when the tab is declared.
  page: async () => (await import('./taskList/homework_marking_list_page')).HomeworkMarkingListPage,
  next: [
    '/OnlineOrFreelyMakingOverviewPage',
    '/ScheduleDetailPage',
    '/MyAnswerPage',
    '/OnlineOrFreelyReopenPage',
  ],
}
