import type { Pages, Route } from '../../kit/navigation/qor_routes'

interface Own {
  '/QorViedoPage': Route<{ videoUrl: string; videoId?: string; backNeedPortraitUp?: boolean }>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
