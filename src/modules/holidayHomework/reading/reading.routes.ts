/*
 * Declares the two reading routes, how their modules are imported, and what the host may pass to
 * them. The argument types join the shared route table, so jumps elsewhere in the app are checked
 * against them.
 */
import { kind } from '../../../json/qor_model'
import type { HostRoutes, Pages, Route } from '../../../kit/navigation/qor_routes'
import { type AnswerArguments, FetchedReading } from './reading_arguments'

interface Own {
  '/AudioHomeworkAnswerPage': Route<AnswerArguments>
  '/AHAnswerPreviewPage': Route<FetchedReading>
}

declare module '../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/AudioHomeworkAnswerPage': async () =>
    (await import('./audio_homework_answer_page')).AudioHomeworkAnswerPage,
  '/AHAnswerPreviewPage': async () =>
    (await import('./ah_answer_preview_page')).AHAnswerPreviewPage,
}

/**
 * The host may open the answer page without arguments; the page then waits for the homework. The
 * `isChange` form has no reader here and is for jumps inside the app.
 */
export const hostRoutes: HostRoutes<Own> = {
  '/AudioHomeworkAnswerPage': kind.optional(FetchedReading),
  '/AHAnswerPreviewPage': FetchedReading,
}
