import { makeAutoObservable, observableRef, observableShallow } from 'mobx'
import type { ReactNode } from 'react'
import { ZVLoading } from '../feedback/zv_loading'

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
  /** `own`: the view moves its parts itself, by the classes that tell the layer's status. */
  transition: 'slide' | 'rise' | 'fade' | 'own'
  /** Milliseconds of the way in and of the way out. */
  duration: number
  build: () => ReactNode
}

/** Where and when the screen was touched, and the layer that was uppermost then. */
interface ZVTouch {
  x: number
  y: number
  time: number
  top: ZVLayer | undefined
}

/** A hand that taps twice in a hurry does so in this time, and hardly moves. */
const doubleTapTime = 350
const doubleTapWidth = 30

/** One screen, alert, sheet or popup on the navigator's stack. */
export class ZVLayer<Result = unknown> {
  status: ZVLayerStatus = 'opening'
  readonly id: number
  readonly options: ZVLayerOptions
  /** Completes when the layer is closed, by whomever, with the value it closed with. */
  readonly result: Promise<unknown>
  settle: (result: unknown) => void = () => {}
  readonly openedAt = performance.now()
  private readonly openedBy: ZVTouch | undefined
  private readonly life = new AbortController()
  private readonly navigator: ZVNavigator
  private backHandlers: (() => void)[] = []

  constructor(id: number, options: ZVLayerOptions, navigator: ZVNavigator) {
    this.id = id
    this.options = options
    this.navigator = navigator
    this.openedBy = navigator.lastTouch
    this.result = new Promise((resolve) => {
      this.settle = (result) => {
        resolve(result)
        this.life.abort()
      }
    })
    makeAutoObservable<ZVLayer, 'navigator' | 'backHandlers' | 'life' | 'openedBy'>(
      this,
      {
        openedBy: false,
        options: observableRef,
        backHandlers: false,
        result: false,
        settle: false,
        navigator: false,
        life: false,
        signal: false,
      },
      { autoBind: true },
    )
  }

  /** Aborted when the layer is closed, by whomever. */
  get signal(): AbortSignal {
    return this.life.signal
  }

  get isLive(): boolean {
    return this.status === 'opening' || this.status === 'open'
  }

  /** Closes the layer, wherever it lies on the stack. A second call does nothing. */
  close(result?: Result): void {
    this.navigator.leave(this, 'closing', this.options.duration, result)
  }

  /**
   * A tap on the shade beside the view. In the first second, of a menu a shorter time, one in the place
   * whose touch has opened the layer is the rest of a hasty double tap. Another is meant, unless it
   * comes before anybody can have seen the view.
   */
  tapBeside(restTime = 1000): void {
    const isRest = isSamePlace(this.openedBy, this.navigator.lastTouch)
    const sleep = isRest ? restTime : doubleTapTime
    if (performance.now() - this.openedAt >= sleep) this.close()
  }

  /** Closes the layer when the screen that opened it ends. */
  closeWith(signal: AbortSignal | undefined): void {
    signal?.addEventListener('abort', () => this.close(), { signal: this.signal })
  }

  /**
   * Decides what the back key does while this layer is on top, until the returned function is
   * called. The latest handler counts; without one the key closes the layer.
   */
  onBack(handler: () => void): () => void {
    this.backHandlers.push(handler)
    return () => {
      this.backHandlers = this.backHandlers.filter((one) => one !== handler)
    }
  }

  back(): void {
    const handler = this.backHandlers.at(-1)
    if (handler) handler()
    else if (!this.navigator.isLowest(this)) this.close()
  }
}

/**
 * The stack of everything that is shown: screens, alerts, sheets and popups. The lowest screen
 * stays for the whole run. Covered screens stay mounted and keep their state.
 */
export class ZVNavigator {
  layers: ZVLayer[] = []
  lastTouch: ZVTouch | undefined
  private lastId = 0

  constructor() {
    makeAutoObservable<ZVNavigator, 'lastId'>(
      this,
      { layers: observableShallow, lastTouch: false, lastId: false },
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

  /** The page that fills the screen, whatever alerts and sheets lie above it. */
  get topPage(): ZVLayer | undefined {
    return this.live.findLast((layer) => layer.options.kind === 'page')
  }

  isLowest(layer: ZVLayer): boolean {
    return this.live[0] === layer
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

  /**
   * Notes each touch. In the place of the last one, a hasty one is meant for what lay there then, and not
   * for a layer that the last has opened or closed, nor for one that a reply has just brought. `time` is
   * when the finger came down: a busy device hears of it later.
   */
  touch(x: number, y: number, time = performance.now()): void {
    const { lastTouch: former, top } = this
    const now = { x, y, time, top }
    this.lastTouch = now
    if (!former || former.top === top || !isSamePlace(former, now)) return
    const seenSince = Math.max(former.time, top?.openedAt ?? 0)
    // so that a third one is no better
    if (time - seenSince < doubleTapTime) now.top = former.top
  }

  /** What the last touch was meant for is not uppermost: it presses nothing. */
  get hasMissed(): boolean {
    return this.lastTouch !== undefined && this.lastTouch.top !== this.top
  }

  /** The display has turned: nothing that was on its way is seen again in the other shape. */
  endMoves(): void {
    for (const layer of this.layers) this.arrive(layer)
    this.layers = this.layers.filter((layer) => layer.isLive)
  }

  /** The back key: the topmost layer decides; the lowest one never closes by itself. */
  back(): void {
    if (!ZVLoading.holdsBack) this.top?.back()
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

function isSamePlace(one: ZVTouch | undefined, other: ZVTouch | undefined): boolean {
  return !one || !other || Math.hypot(one.x - other.x, one.y - other.y) < doubleTapWidth
}

function after(milliseconds: number, step: () => void): void {
  if (milliseconds === 0) step()
  else setTimeout(step, milliseconds)
}

/** The one navigator of the app. */
export const zvNavigator = new ZVNavigator()
