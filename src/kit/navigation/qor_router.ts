import type { ReactNode } from 'react'
import { type ZVLayer, type ZVLayerOptions, zvNavigator } from './zv_navigator'
import type { RouteArguments, RouteName, RouteResults } from './qor_routes'

type JumpOptions<N extends RouteName> = undefined extends RouteArguments[N]
  ? [options?: { arguments?: RouteArguments[N]; replacement?: boolean }]
  : [options: { arguments: RouteArguments[N]; replacement?: boolean }]

/** Undefined when the screen was left without a result. */
type Closed<N extends RouteName> = Promise<RouteResults[N] | undefined>

const slideTime = 300

/** Opens, replaces and closes screens by their names. */
export class QorRouter {
  /** Set by the entry routine, which alone knows the screens. */
  static buildPage: (name: RouteName, routeArguments: unknown) => ReactNode = () => null

  /** Also set there: fetches the code of screens that may be opened soon. */
  static fetchCode: (names: readonly RouteName[]) => void = () => {}

  /** Completes with the value that the opened screen closes with. */
  static jumpToPageWithNavigator<N extends RouteName>(
    name: N,
    ...[options]: JumpOptions<N>
  ): Closed<N> {
    const route = QorRouter.route(name, options?.arguments)
    const below = options?.replacement === true ? zvNavigator.live.at(-2) : undefined
    const layer = below ? zvNavigator.replaceAbove(below, route) : zvNavigator.push(route)
    return layer.result as Closed<N>
  }

  /** Opens a screen with nothing but the home page below it. */
  static jumpAboveHome<N extends RouteName>(name: N, ...[options]: JumpOptions<N>): Closed<N> {
    const route = QorRouter.route(name, options?.arguments)
    const [home] = zvNavigator.live
    const layer = home ? zvNavigator.replaceAbove(home, route) : zvNavigator.push(route)
    return layer.result as Closed<N>
  }

  /** Closes all that lies above the named screen, or above the home page when there is no such. */
  static popToPage(name: RouteName): void {
    const target = QorRouter.find(name) ?? zvNavigator.live[0]
    if (target) zvNavigator.closeAbove(target)
  }

  /** Closes the topmost layer, unless it is the only one. */
  static pop(): void {
    if (zvNavigator.live.length > 1) zvNavigator.top?.close()
  }

  /** Opens a ready-made view that fades in: full-screen previews. */
  static fadeJump(build: () => ReactNode): Promise<unknown> {
    return zvNavigator.push({ kind: 'page', transition: 'fade', duration: slideTime, build }).result
  }

  static find(name: RouteName): ZVLayer | undefined {
    return zvNavigator.live.findLast((layer) => layer.options.name === name)
  }

  /** Whether only the home page lies below, which a user has no reason to go back to. */
  static isAboveHome(layer: ZVLayer): boolean {
    return zvNavigator.live.indexOf(layer) === 1
  }

  private static route(name: RouteName, routeArguments: unknown): ZVLayerOptions {
    return {
      kind: 'page',
      name,
      transition: 'slide',
      duration: slideTime,
      build: () => QorRouter.buildPage(name, routeArguments),
    }
  }
}
