import { kind, qorModel } from '../../json/qor_model'
import type { HostRoutes, Pages, Route } from '../../kit/navigation/qor_routes'

interface Own {
  '/QorCommonWeb': Route<{ title: string; url: string }>
  /** `url`: `h5Url`, "/login?type=" with the page's own values, "#" and the user's token. */
  '/CommonWebView': Route<{
    url: string
    title?: string
    orientation?: 'portrait' | 'landscape'
    /** Goes along when the page asks for a question's videos. */
    analysis_source?: boolean
  }>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/QorCommonWeb': async () => (await import('./qor_common_web')).QorCommonWeb,
  '/CommonWebView': async () => (await import('./common_web_view')).CommonWebView,
}

export const hostRoutes: HostRoutes<Own> = {
  '/CommonWebView': qorModel({
    url: kind.required(kind.text),
    title: kind.text,
    orientation: kind.oneOf(['landscape'], 'portrait'),
    analysis_source: kind.flag,
  }),
}
