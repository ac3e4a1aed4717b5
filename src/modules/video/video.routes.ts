import type { QorJsonMap } from '../../json/qor_json'
import type { Pages, Route } from '../../kit/navigation/qor_routes'

interface Own {
  '/QorViedoPage': Route<{
    /** An address, or the path of a local file. */
    videoUrl: string
    /** Without it the watching is not logged. */
    videoId?: string
    navTitle?: string
    /** Goes with every heartbeat. */
    recordParams?: QorJsonMap
    /** Stays upright at the start. Absent: turns to landscape. */
    enterNeedPortraitUp?: boolean
    /** Upright after the back action. Absent: yes. */
    backNeedPortraitUp?: boolean
  }>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/QorViedoPage': async () => (await import('./general/qor_viedo_page')).QorViedoPage,
}
