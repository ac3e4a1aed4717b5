/*
 * Declares the list and search pages with their argument types, and loads the code of each only
 * when its route is opened.
 */
import type { Pages, Route } from '../../kit/navigation/qor_routes'
import type { ExplainScope } from './videoexplain_model'

interface Own {
  /** The title. */
  '/VideoexplainListPage': Route<string>
  '/VideoexplainSearchPage': Route<ExplainScope>
}

/**
 * Merges these paths into the shared `Routes`, so that they are type-checked there too.
 */
declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/VideoexplainListPage': async () =>
    (await import('./videoexplain_list_page')).VideoexplainListPage,
  '/VideoexplainSearchPage': async () =>
    (await import('./videoexplain_search_page')).VideoexplainSearchPage,
}
