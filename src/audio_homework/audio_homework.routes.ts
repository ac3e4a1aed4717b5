import type { Pages, Route, Undeclared } from '../kit/navigation/qor_routes'

interface Own {
  '/AHCorrectPage': Route<Undeclared>
  '/AHAnswerPreviewPage': Route<Undeclared>
  '/AudioHomeworkAnswerPage': Route<Undeclared>
}

declare module '../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
