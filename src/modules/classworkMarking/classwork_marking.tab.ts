/*
 * Describes one home tab, whose page module is imported only when page is called.
 */
import type { HomeTab } from '../../kit/navigation/qor_routes'

export const tab: HomeTab = {
  place: 3,
  label: '作业批改',
  icon: 'tab_classwork_mark',
  page: async () =>
    (await import('./taskList/classwork_marking_list_page')).ClassworkMarkingListPage,
  next: ['/ClassworkMarkingClassListPage', '/ClassworkMarkingReopenPage'],
}
