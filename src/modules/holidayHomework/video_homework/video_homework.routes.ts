import type { QorJsonMap } from '../../../json/qor_json'
import type { Pages, Route } from '../../../kit/navigation/qor_routes'

interface Own {
  '/videoHomeworkPage': Route<{
    navTitle: string
    /** The homework's videos, as the server tells of them. */
    resultDic: QorJsonMap
    /** Absent: yes. */
    holidayTask?: boolean
  }>
  '/fullScreenVideoPage': Route<{
    homework_name: string
    /** Absent or unknown: the first. */
    selectedVideoID?: string
    /** The videos to choose from. */
    resultDic: QorJsonMap[]
    /** Called when the player has closed. */
    routerBackAction?: () => void
  }>
}

declare module '../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/videoHomeworkPage': async () => (await import('./video_homework_page')).VideoHomeworkPage,
  '/fullScreenVideoPage': async () =>
    (await import('./full_screen_video_page')).FullScreenVideoPage,
}
