import type { Pages, Route, Undeclared } from '../../../../kit/navigation/qor_routes'

interface Own {
  '/AnswerQuesVideoWithSectionPage': Route<Undeclared>
  '/AnswerQuesVideoListPage': Route<Undeclared>
  '/VideoPlayPage': Route<Undeclared>
}

declare module '../../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
