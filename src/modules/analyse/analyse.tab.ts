/*
 * Describes the first home tab, importing its page when `page` is called.
 */
import type { HomeTab } from '../../kit/navigation/qor_routes'

export const tab: HomeTab = {
  place: 1,
  label: '学情分析',
  icon: 'tab_learning_analysis',
  page: async () => (await import('./learning_analyse_page')).LearningAnalysePage,
  next: ['/CommonWebView'],
}
