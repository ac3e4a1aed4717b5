/*
 * Declares the two punch-in routes with their arguments, the lazy imports of their pages, and the
 * parser for the arguments of the preview.
 */
import type { CorrectingArguments } from '../audio_homework/correcting/correcting_arguments'
import type { QorJsonMap } from '../json/qor_json'
import { kind, qorModel } from '../json/qor_model'
import type { HostRoutes, Pages, Route } from '../kit/navigation/qor_routes'

interface Own {
  '/PIHCorrectPage': Route<CorrectingArguments>
  /** `resultDic`: the data of the student's own "schedule/get". */
  '/ScheduleHWPreviewPage': Route<{ homeworkId: string; navTitle: string; resultDic: QorJsonMap }>
}

/**
 * Merges these routes into the shared interface, so that their names and arguments are known to
 * the type checker wherever `Routes` is used.
 */
declare module '../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

/**
 * Each page's code is loaded only when its function is called.
 */
export const pages: Pages<Own> = {
  '/PIHCorrectPage': async () => (await import('./pih_correct_page')).PIHCorrectPage,
  '/ScheduleHWPreviewPage': async () =>
    (await import('./schedule_hw_preview_page')).ScheduleHWPreviewPage,
}

export const hostRoutes: HostRoutes<Own> = {
  '/ScheduleHWPreviewPage': qorModel({
    homeworkId: kind.required(kind.lenient.text),
    navTitle: kind.text,
    resultDic: kind.required(kind.map),
  }),
}
