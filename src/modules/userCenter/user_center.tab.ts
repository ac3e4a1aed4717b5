/*
 * Describes the home tab of the user centre, whose page loads on demand.
 */
import type { HomeTab } from '../../kit/navigation/qor_routes'

export const tab: HomeTab = {
  place: 5,
  label: '个人中心',
  icon: 'tab_personal_center',
  page: async () => (await import('./user_center_page')).UserCenterPage,
  next: ['/UsercenterSettingPage', '/ClassManagePage'],
}
