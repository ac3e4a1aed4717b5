import type { Sight, WalkedWindow } from './fingers'
import { Tapped } from './tapped'
import type { Visit } from './visit'

declare const window: WalkedWindow

/** They may answer nothing too, but leave nothing behind. */
const reads = /(by_teacher_arbitration|check|get|sendsms|verify|versmscode)$/i
/** The marking screens keep these and send them again. */
const results = /(save\w*_info|un_?lock|batchSaveMarkingInfo)$/
/** Its picker opens at the role that holds already. */
const unchanged = /changerole$/
const failure = /失败|网络/
/** Nobody waits for these. */
export const silent = /(mark|read|updateReplyTotalSec)$/

/** Taps everything under one tab of the home view, depth first. */
export class Walk {
  taps = 0
  readonly screens = new Set<string>()
  readonly routes = new Set<string>()
  /** Faults, each with the first way to it. */
  readonly findings = new Map<string, string>()
  /** What a person has to judge: empty views, refusals and taps without an effect. */
  readonly remarks = new Map<string, string>()
  /** How many writes got no reply, whether the school has done them or not. */
  private losses = 0
  private readonly tapped = new Tapped()
  private readonly visit: Visit

  constructor(visit: Visit) {
    this.visit = visit
  }

  /** Explores the top layer. True when a tap has closed it before all was tried. */
  async explore(way: string[]): Promise<boolean> {
    let sight = await this.look(way)
    const own = topOf(sight)
    for (let control = this.tapped.next(sight); control; control = this.tapped.next(sight)) {
      const further = [...way, [control.owner.slice(0, 14), control.label].join(' ').trim()]
      const before = sight
      const forget = this.tapped.add(before, control)
      const { losses } = this
      sight = await this.tap(before, before.controls.indexOf(control), further)
      if (!before.stack.includes(topOf(sight))) {
        const { taps } = this
        // what has closed too early is opened again
        if ((await this.exploreAbove(before.stack, further)) && this.taps > taps) forget()
        sight = await this.look(further)
      }
      // the whole way is tried again: what is done must not be offered any more, and the rest goes out
      if (this.losses > losses) forget()
      if (topOf(sight) !== own) return this.tapped.next(before) !== undefined
    }
    return false
  }

  /** Explores a screen that no tap leads to. */
  async enter(name: string, open: () => Promise<void>): Promise<void> {
    const sight = await this.look([name])
    const { stack } = sight
    try {
      await open()
    } catch (error) {
      // the walk itself may have taken away what it shows
      this.note(this.remarks, sight, [name], [String(error).split('\n', 1).join()])
      return
    }
    await this.visit.settle()
    await this.exploreAbove(stack, [name])
  }

  /** Explores and leaves whatever has opened over the layers of `stack`. */
  private async exploreAbove(stack: number[], way: string[]): Promise<boolean> {
    let isCut = false
    for (let tries = 0; tries < 8; tries++) {
      const top = topOf(await this.look(way))
      if (stack.includes(top)) return isCut
      if (await this.explore(way)) isCut = true
      const sight = await this.look(way)
      if (topOf(sight) === top) await this.leave(sight, way)
    }
    this.note(this.findings, await this.look(way), way, ['there is no way back'])
    await this.visit.frame.evaluate(() => window.inside?.QorRouter.popToPage('/TabPage'))
    await this.settle()
    return false
  }

  /** By the back key, or else by the arrow or an alert's last button. */
  private async leave(left: Sight, way: string[]): Promise<void> {
    await this.visit.app.back()
    await this.settle()
    let sight = await this.look(way)
    const find = (name: RegExp) => sight.controls.findLastIndex(({ label }) => name.test(label))
    if (topOf(sight) === topOf(left)) {
      sight = await this.tap(sight, find(left.isPage ? /^返回$/ : /./), way)
    }
    const isAsked = sight.stack.at(-2) === topOf(left)
    const yes = find(/确[定认]|退出|离开|放弃|不保存/)
    if (isAsked && yes >= 0) await this.tap(sight, yes, way)
  }

  private async tap(sight: Sight, at: number, way: string[]): Promise<Sight> {
    const { frame } = this.visit
    const control = sight.controls[at]
    this.taps++
    const cover = await frame.evaluate((at) => {
      Object.assign(window.watcher, { toasts: [], asked: [], lost: [], missed: [] })
      return window.fingers.tap(at)
    }, at)
    await this.settle()
    const { toasts, lost, missed, isIdle } = await frame.evaluate(() => ({
      lost: window.watcher.lost,
      missed: window.watcher.missed,
      toasts: window.watcher.toasts,
      isIdle: !window.fingers.hasEffect && window.watcher.asked.length === 0,
    }))
    this.note(this.remarks, sight, way, [
      ...toasts.map((text) => `toast "${text}"`),
      ...(isIdle && !control?.isChosen ? [`nothing follows "${control?.label}"`] : []),
      ...(cover ? [`"${control?.label}" lies under ${cover}`] : []),
    ])
    const writes = lost.filter((path) => !reads.test(path) && !results.test(path))
    this.losses += writes.length + missed.length
    // what goes out twice by itself may have been done at the other time
    const harmless = [results, silent, unchanged]
    const unheard = missed.filter(
      (path) => !lost.includes(path) && !harmless.some((one) => one.test(path)),
    )
    const isTold = toasts.some((text) => failure.test(text) || text.startsWith('可能'))
    const untrue = writes.length > 0 ? toasts.filter((text) => failure.test(text)) : []
    const waits = await this.visit.waits(30_000)
    const after = await this.look(way)
    this.note(this.findings, after, way, [
      ...waits,
      ...(isTold
        ? []
        : unheard.map((path) => `takes ${path} for done, which the school never heard`)),
      ...untrue.map((text) => `says "${text}" although ${writes.join(', ')} was done`),
      ...(await this.visit.texts()),
      ...this.visit.console(),
    ])
    return after
  }

  private async look(way: string[]): Promise<Sight> {
    const sight = await this.visit.frame.evaluate(() => window.fingers.look())
    if (sight.route === '/AccountLoginPage') throw new Error(`logged out by ${way.join(' > ')}`)
    this.routes.add(sight.route)
    this.screens.add(`${sight.route} ${sight.title}`)
    const tabs = sight.controls.findLast(({ isTab }) => !isTab)?.tabs ?? ''
    this.note(
      this.remarks,
      sight,
      way,
      sight.empty.map((tip) => `empty ${tabs} "${tip}"`),
    )
    return sight
  }

  private settle(): Promise<void> {
    return this.visit.settle(120)
  }

  private note(list: Map<string, string>, { route }: Sight, way: string[], texts: string[]): void {
    for (const text of texts) {
      if (!list.has(`${route}: ${text}`)) list.set(`${route}: ${text}`, way.join(' > '))
    }
  }
}

function topOf({ stack }: Sight): number {
  return stack.at(-1) ?? 0
}
