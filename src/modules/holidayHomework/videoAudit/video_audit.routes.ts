/*
 * Declares the four pages of the video audit with their arguments, and loads each page's code when
 * it is first needed. Merging the paths into the shared Routes gives callers checked arguments and
 * results.
 */
import type { QorId, QorJsonMap } from '../../../json/qor_json'
import type { NextOf, Pages, Route } from '../../../kit/navigation/qor_routes'
import type { VideoPlanInfoBO } from './video_plan_info_bo'

/**
 * The second parameter of Route is what a page answers when it closes; here the review page alone
 * has one. The delete list may also be opened without arguments.
 */
interface Own {
  '/VideoAuditPage': Route
  '/VideoListReviewPage': Route<{ holidayvideoId: QorId; holidayvideoName: string }>
  '/VideoReviewDeleteListPage': Route<{ deleteDataSource: VideoPlanInfoBO[] } | undefined>
  /** Answers "refresh" once a decision was sent. */
  '/VideoReviewPage': Route<
    {
      navTitle: string
      holidayvideoId: QorId
      reviewStatus: string
      videoTitle: string
      resultDic: QorJsonMap[]
    },
    'refresh'
  >
}

declare module '../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/VideoAuditPage': async () => (await import('./video_audit_page')).VideoAuditPage,
  '/VideoListReviewPage': async () =>
    (await import('./video_list_review_page')).VideoListReviewPage,
  '/VideoReviewDeleteListPage': async () =>
    (await import('./video_review_delete_list_page')).VideoReviewDeleteListPage,
  '/VideoReviewPage': async () => (await import('./video_review_page')).VideoReviewPage,
}

/**
 * Follows the auditor's way from the plans to the videos of one plan and on to the review of a
 * video.
 */
export const next: NextOf<Own> = {
  '/VideoAuditPage': ['/VideoListReviewPage'],
  '/VideoListReviewPage': ['/VideoReviewPage'],
}
