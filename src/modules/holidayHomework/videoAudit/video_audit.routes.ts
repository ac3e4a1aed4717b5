import type { Pages, Route, Undeclared } from '../../../kit/navigation/qor_routes'

interface Own {
  '/VideoAuditPage': Route
  '/VideoListReviewPage': Route<Undeclared>
  '/VideoReviewDeleteListPage': Route<Undeclared>
  '/VideoReviewPage': Route<Undeclared>
}

declare module '../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
