import type { QorJsonMap } from '../../../json/qor_json'
import type { Pages, Route, Undeclared } from '../../../kit/navigation/qor_routes'

interface Own {
  '/videoHomeworkPage': Route<Undeclared>
  '/fullScreenVideoPage': Route<{
    homework_name: string
    selectedVideoID: string
    /** The videos to choose from. */
    resultDic: QorJsonMap[]
    /** Called when the player has closed. */
    routerBackAction?: () => void
  }>
}

declare module '../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
