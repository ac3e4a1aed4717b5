import type { Pages, Route } from '../../kit/navigation/qor_routes'

/** What a code is scanned for. */
type QorScanType = 'login'

interface Own {
  /** `nextPageCallBack` is called when the login that was scanned is over. */
  '/QorScanPage': Route<{ sacnType?: QorScanType; nextPageCallBack?: () => void }>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/QorScanPage': async () => (await import('./qor_scan_page')).QorScanPage,
}
