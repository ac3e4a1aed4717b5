import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'

interface Own {
  '/QorCommonWeb': Route<{ title: string; url: string }>
  '/CommonWebView': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/QorCommonWeb': async () => (await import('./qor_common_web')).QorCommonWeb,
}
