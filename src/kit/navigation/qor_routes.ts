import type { ComponentType } from 'react'
import type { QorKind } from '../../json/qor_model'

/**
 * All screens by name. Each feature adds its own in its `*.routes.ts`, so that a screen is opened
 * with checked arguments by code that imports nothing of it.
 */
export interface Routes {}

/** What a screen is opened with (`undefined`: nothing), and what it may close with. */
export interface Route<Arguments = undefined, Result = never> {
  arguments: Arguments
  result: Result
}

export type RouteName = keyof Routes
export type RouteArguments = { [N in RouteName]: Routes[N]['arguments'] }
export type RouteResults = { [N in RouteName]: Routes[N]['result'] }

/** A screen gets its arguments here and nowhere else. */
export interface PageProps<N extends RouteName> {
  args: RouteArguments[N]
}

/** How the code of a feature's screens is fetched. */
export type Pages<Own> = {
  [N in keyof Own & RouteName]: () => Promise<ComponentType<PageProps<N>>>
}

/**
 * The screens of a feature that the host app may open, each with how its arguments are read from
 * the JSON that the host sends, if it sends any. What the reader throws over is refused.
 */
export type HostRoutes<Own> = {
  [N in keyof Own & RouteName]?: QorKind<RouteArguments[N] | Promise<RouteArguments[N]>>
}

/** What users usually open from a feature's screens. Its code is fetched once their list has loaded. */
export type NextOf<Own> = { [N in keyof Own & RouteName]?: readonly RouteName[] }

/** One of the tabs of the home view, declared in its feature's `*.tab.ts`. */
export interface HomeTab {
  /** From the left. */
  place: number
  label: string
  icon: string
  page: () => Promise<ComponentType>
  /** As `NextOf`. */
  next: readonly RouteName[]
}
