import type { HDResource } from '../../common/file/hd_resource'
import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'

interface Own {
  '/HDFilePreviewPage': Route<HDResource>
  '/MyAnswerPage': Route
  '/MyAnswerSearchPage': Route
  '/AnnouncementListPage': Route<Undeclared>
  '/AddAnnouncementPage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/HDFilePreviewPage': async () => (await import('./hd_file_preview_page')).HDFilePreviewPage,
}
