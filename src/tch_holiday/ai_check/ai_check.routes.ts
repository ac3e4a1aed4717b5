/*
 * Declares the arguments of the two AI check pages and loads each page's code by a dynamic import
 * when it is asked for. `Own` is merged into the shared `Routes`, and `Pages<Own>` ties the
 * loaders to the same paths.
 */
import type { QorId } from '../../json/qor_json'
import type { Pages, Route } from '../../kit/navigation/qor_routes'
import type { HolidayAIImageInfoDTO } from './ai_check_stu_info'

interface Own {
  '/TchAiCheckListPage': Route<{
    homeworkId: QorId | string
    classId: QorId | string
    isHoliday?: boolean
  }>
  '/TchAiCheckDetailPage': Route<{ stuName: string; imgMarkInfo: readonly HolidayAIImageInfoDTO[] }>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/TchAiCheckListPage': async () => (await import('./tch_ai_check_list_page')).TchAiCheckListPage,
  '/TchAiCheckDetailPage': async () =>
    (await import('./tch_ai_check_detail_page')).TchAiCheckDetailPage,
}
