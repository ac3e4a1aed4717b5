/*
 * Declares the three pages around answer videos with their arguments, and loads each page's code
 * only when its route asks for it.
 */
import type { QorJsonMap } from '../../../../json/qor_json'
import type { Pages, Route } from '../../../../kit/navigation/qor_routes'
import type { AnswerVideoArguments } from './answer_video_task'

interface Own {
  '/AnswerQuesVideoWithSectionPage': Route<AnswerVideoArguments>
  '/AnswerQuesVideoListPage': Route<AnswerVideoArguments>
  '/VideoPlayPage': Route<{ navTitle: string; resultDic: QorJsonMap[]; currentVideoIndex: number }>
}

/**
 * Merges these routes into the shared `Routes`, so that navigation checks their arguments. Only an
 * interface can be merged this way.
 */
declare module '../../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/AnswerQuesVideoWithSectionPage': async () =>
    (await import('./answer_ques_video_with_section_page')).AnswerQuesVideoWithSectionPage,
  '/AnswerQuesVideoListPage': async () =>
    (await import('./answer_ques_video_list_page')).AnswerQuesVideoListPage,
  '/VideoPlayPage': async () => (await import('./video_play_page')).VideoPlayPage,
}
