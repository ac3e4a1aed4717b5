import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'

interface Own {
  '/ClassworkMarkingClassListPage': Route<Undeclared>
  '/ClassworkMarkingReopenPage': Route<Undeclared>
  '/ClassworkMarkingEffectDownloadPage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
