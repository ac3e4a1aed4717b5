/*
 * Adds the reading correction page to the app's routes with its argument type; the page's code is
 * imported when its loader runs.
 */
import type { Pages, Route } from '../kit/navigation/qor_routes'
import type { CorrectingArguments } from './correcting/correcting_arguments'

interface Own {
  '/AHCorrectPage': Route<CorrectingArguments>
}

declare module '../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/AHCorrectPage': async () => (await import('./correcting/ah_correct_page')).AHCorrectPage,
}
