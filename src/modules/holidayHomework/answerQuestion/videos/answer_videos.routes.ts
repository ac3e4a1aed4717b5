import type { QorJsonMap } from '../../../../json/qor_json'
import type { Pages, Route, Undeclared } from '../../../../kit/navigation/qor_routes'

interface Own {
  '/AnswerQuesVideoWithSectionPage': Route<Undeclared>
  '/AnswerQuesVideoListPage': Route<Undeclared>
  '/VideoPlayPage': Route<{ navTitle: string; resultDic: QorJsonMap[]; currentVideoIndex: number }>
}

declare module '../../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/VideoPlayPage': async () => (await import('./video_play_page')).VideoPlayPage,
}
