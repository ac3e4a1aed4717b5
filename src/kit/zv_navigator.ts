import { makeAutoObservable, observableRef, observableShallow } from 'mobx'
import type { ReactNode } from 'react'

/**
 * - `opening`: on its way in; what lies below still shows
 * - `open`: in its place
 * - `replaced`: closed for everybody, and seen until the screen that replaces it has arrived
 * - `closing`: closed for everybody, and seen on its way out
 */
export type ZVLayerStatus = 'opening' | 'open' | 'replaced' | 'closing'

export interface ZVLayerOptions {
  /** A page fills the screen and covers what lies below it; an overlay lies above its page. */
  kind: 'page' | 'overlay'
  name?: string
  transition: 'slide' | 'fade' | 'sheet' | 'none'
  /** Milliseconds of the way in and of the way out. */
  duration: number
  build: () => ReactNode
}

/** One screen, alert, sheet or popup on the navigator's stack. */
export class ZVLayer {
  status: ZVLayerStatus = 'opening'
  /** What the back key does while this layer is on top. Unset, it closes the layer. */
  backHandler: (() => void) | undefined
  readonly id: number
  readonly options: ZVLayerOptions
  /** Completes when the layer is closed, by whomever, with the value it closed with. */
  readonly result: Promise<unknown>
  settle: (result: unknown) => void = () => {}
  private readonly navigator: ZVNavigator

  constructor(id: number, options: ZVLayerOptions, navigator: ZVNavigator) {
    this.id = id
    this.options = options
    this.navigator = navigator
    this.result = new Promise((resolve) => (this.settle = resolve))
    makeAutoObservable<ZVLayer, 'navigator'>(
      this,
      {
        options: observableRef,
        backHandler: false,
        result: false,
        settle: false,
        navigator: false,
      },
      { autoBind: true },
    )
  }

  get isLive(): boolean {
    return this.status === 'opening' || this.status === 'open'
  }

  /** Closes the layer, wherever it lies on the stack. A second call does nothing. */
  close(result?: unknown): void {
    this.navigator.leave(this, 'closing', this.options.duration, result)
  }
}

/**
 * The stack of everything that is shown: screens, alerts, sheets and popups. The lowest screen
 * stays for the whole run. Covered screens stay mounted and keep their state.
 */
export class ZVNavigator {
  layers: ZVLayer[] = []
  private lastId = 0

  constructor() {
    makeAutoObservable<ZVNavigator, 'lastId'>(
      this,
      { layers: observableShallow, lastId: false },
      { autoBind: true },
    )
  }

  /** The layers that can be reached, lowest first. */
  get live(): ZVLayer[] {
    return this.layers.filter((layer) => layer.isLive)
  }

  get top(): ZVLayer | undefined {
    return this.live.at(-1)
  }

  /** Whether a screen that has arrived hides this layer. */
  isCovered(layer: ZVLayer): boolean {
    const above = this.layers.slice(this.layers.indexOf(layer) + 1)
    return above.some((one) => one.options.kind === 'page' && one.status === 'open')
  }

  push(options: ZVLayerOptions): ZVLayer {
    const layer = new ZVLayer(++this.lastId, options, this)
    this.layers.push(layer)
    after(options.duration, () => this.arrive(layer))
    return layer
  }

  /**
   * Pushes a layer in place of all that lies above `below`. What it replaces is closed at once and
   * seen until the new layer has arrived.
   */
  replaceAbove(below: ZVLayer, options: ZVLayerOptions): ZVLayer {
    const replaced = this.live.slice(this.live.indexOf(below) + 1)
    for (const one of replaced.toReversed()) this.leave(one, 'replaced', options.duration)
    return this.push(options)
  }

  /** Closes all that lies above a layer; only the topmost screen is seen leaving. */
  closeAbove(below: ZVLayer): void {
    const leaving = this.live.slice(this.live.indexOf(below) + 1)
    const seen = leaving.findLast((layer) => layer.options.kind === 'page') ?? leaving.at(-1)
    for (const one of leaving.toReversed()) {
      this.leave(one, 'closing', one === seen ? one.options.duration : 0)
    }
  }

  /** The back key: the topmost layer decides; the lowest one never closes. */
  back(): void {
    const top = this.top
    if (!top) return
    if (top.backHandler) top.backHandler()
    else if (this.live.length > 1) top.close()
  }

  leave(layer: ZVLayer, status: 'replaced' | 'closing', seenFor: number, result?: unknown): void {
    if (!layer.isLive) return
    layer.status = status
    layer.settle(result)
    after(seenFor, () => this.remove(layer))
  }

  private arrive(layer: ZVLayer): void {
    if (layer.status === 'opening') layer.status = 'open'
  }

  private remove(layer: ZVLayer): void {
    this.layers = this.layers.filter((one) => one !== layer)
  }
}

function after(milliseconds: number, step: () => void): void {
  if (milliseconds === 0) step()
  else setTimeout(step, milliseconds)
}

/** The one navigator of the app. */
export const zvNavigator = new ZVNavigator()
