import type { Pages, Route, Undeclared } from '../kit/navigation/qor_routes'

interface Own {
  '/PIHCorrectPage': Route<Undeclared>
  '/ScheduleHWPreviewPage': Route<Undeclared>
}

declare module '../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
