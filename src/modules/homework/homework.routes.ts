import type { HDResource } from '../../common/file/hd_resource'
import type { QorId } from '../../json/qor_json'
import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'

interface Own {
  '/HDFilePreviewPage': Route<HDResource>
  '/MyAnswerPage': Route
  '/MyAnswerSearchPage': Route
  '/AnnouncementListPage': Route<{ title: string; holiday_video_id: QorId; homework_id: QorId }>
  '/AddAnnouncementPage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/HDFilePreviewPage': async () => (await import('./hd_file_preview_page')).HDFilePreviewPage,
  '/MyAnswerPage': async () => (await import('./myAnswer/my_answer_page')).MyAnswerPage,
  '/MyAnswerSearchPage': async () => (await import('./myAnswer/my_answer_page')).MyAnswerSearchPage,
}
