import type { QorId, QorJsonMap } from '../../../json/qor_json'
import type { Pages, Route, Undeclared } from '../../../kit/navigation/qor_routes'

interface Own {
  '/VideoAuditPage': Route
  '/VideoListReviewPage': Route<Undeclared>
  '/VideoReviewDeleteListPage': Route<Undeclared>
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

export const pages: Pages<Own> = {}
