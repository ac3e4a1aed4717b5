import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'

interface Own {
  '/ResourceAuditPage': Route
  '/RecommendGatherPage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
