import type { QorId, QorJsonMap } from '../../../../json/qor_json'
import type { Pages, Route } from '../../../../kit/navigation/qor_routes'

interface AnswerTask {
  holiday_video_id: QorId
  homework_id: QorId
  name: string
  task_type: string
}

interface Own {
  '/AnswerQuesVideoWithSectionPage': Route<AnswerTask>
  '/AnswerQuesVideoListPage': Route<AnswerTask>
  '/VideoPlayPage': Route<{ navTitle: string; resultDic: QorJsonMap[]; currentVideoIndex: number }>
}

declare module '../../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/VideoPlayPage': async () => (await import('./video_play_page')).VideoPlayPage,
}
