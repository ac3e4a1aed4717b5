/*
 * Lists the module's pages with the arguments each one takes, and how to load them. The `Own`
 * interface types both tables below, so a path added to it needs a loader too. The dynamic imports
 * keep a page's code unloaded until its loader is called.
 */
import type { HDResource } from '../../common/file/hd_resource'
import type { NextOf, Pages, Route } from '../../kit/navigation/qor_routes'
import type { NoticeBoard, VideoNoticeModel } from './announcements/video_notice_model'

interface Own {
  '/HDFilePreviewPage': Route<HDResource>
  '/MyAnswerPage': Route
  '/MyAnswerSearchPage': Route
  '/AnnouncementListPage': Route<NoticeBoard & { title: string }>
  /** With a notice, that is edited. */
  '/AddAnnouncementPage': Route<NoticeBoard & { notice_model?: VideoNoticeModel }>
}

/**
 * Merges these paths into the shared `Routes` type, so that `PageProps<'/HDFilePreviewPage'>`, for
 * one, finds its arguments.
 */
declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/AnnouncementListPage': async () =>
    (await import('./announcements/announcement_list_page')).AnnouncementListPage,
  '/AddAnnouncementPage': async () =>
    (await import('./announcements/add_announcement_page')).AddAnnouncementPage,
  '/HDFilePreviewPage': async () => (await import('./hd_file_preview_page')).HDFilePreviewPage,
  '/MyAnswerPage': async () => (await import('./myAnswer/my_answer_page')).MyAnswerPage,
  '/MyAnswerSearchPage': async () => (await import('./myAnswer/my_answer_page')).MyAnswerSearchPage,
}

export const next: NextOf<Own> = {
  '/MyAnswerPage': ['/AnswerQuesListPage'],
}
