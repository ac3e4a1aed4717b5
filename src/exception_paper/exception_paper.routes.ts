/*
 * Declares the two pages of the correction, adds them to the app's route types and loads their
 * code by dynamic import when a page is asked for. The enter page also has a model that reads its
 * arguments from the host.
 */
import { kind, qorModel } from '../json/qor_model'
import type { HostRoutes, NextOf, Pages, Route } from '../kit/navigation/qor_routes'
import type { EPClassListParams } from '../net/exception_paper_net'
import type { EPClassModel } from './models/ep_class_model'

interface Own {
  '/ExceptionPaperEnterPage': Route<
    EPClassListParams & { exampaperTitle: string; examStatus: string }
  >
  '/ExceptionPaperClassPage': Route<{
    currentClass: EPClassModel
    classes: readonly EPClassModel[]
    classListParams: EPClassListParams
  }>
}

/**
 * Declaration merging adds both paths to the shared `Routes` interface, so their argument types
 * are known outside this module too.
 */
declare module '../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/ExceptionPaperEnterPage': async () =>
    (await import('./pages/exception_paper_enter_page')).ExceptionPaperEnterPage,
  '/ExceptionPaperClassPage': async () =>
    (await import('./pages/exception_paper_class_page')).ExceptionPaperClassPage,
}

const { text, flag } = kind.lenient

/**
 * Just `exampaperId` is required here; the other arguments are read leniently.
 */
export const hostRoutes: HostRoutes<Own> = {
  '/ExceptionPaperEnterPage': qorModel({
    exampaperId: kind.required(text),
    isScanMarking: flag,
    schoolId: text,
    semester: text,
    year: text,
    exampaperTitle: text,
    examStatus: text,
  }),
}

export const next: NextOf<Own> = {
  '/ExceptionPaperEnterPage': ['/ExceptionPaperClassPage'],
}
