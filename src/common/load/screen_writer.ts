import { compareStructural, when } from 'mobx'
import { kind, type QorKind } from '../../json/qor_model'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { Once } from '../../kit/life/once'
import { ask, type QorAnswer, valueOf } from '../../net/ask'
import { type LookUp, write } from '../../net/write'
import type { ZVNetSender } from '../../net/zv_net_sender'
import type { QorLoad } from './qor_load'

export type Confirmation = readonly [message: string, left: string, right: string]

export interface Change {
  sender: ZVNetSender
  isDone: LookUp
  /** What the screen knows by itself once it is done, also when the load after it fails. */
  onDone?: () => void
}

/** Tells in a toast why nothing is done. */
export function decline(reason: string): false {
  ZVToast.show(reason)
  return false
}

interface Tap {
  /** The rows that it means, as they are shown. Absent: all that is shown. */
  about?: readonly unknown[]
  /** What the overlay says meanwhile. */
  text?: string
}

type Shown = Pick<QorLoad<unknown, never>, 'status' | 'value' | 'failure' | 'reload' | 'giveUp'>

/**
 * How a screen changes what it shows: one thing at a time, confirmed first. It loads anew when the
 * server has done it, and when it refuses: then the screen is out of date. As long as that load has
 * not succeeded, a tap on an operation reads first, and ends there if it meets something new.
 */
export class ScreenWriter {
  private readonly once = new Once()
  private readonly shown: () => readonly Shown[]
  private readonly reload: () => Promise<unknown>
  private signal: AbortSignal | undefined

  /** `shown`: by what the user goes. `reload`: loads all of it. */
  constructor(shown: () => readonly Shown[], reload: () => Promise<unknown>) {
    this.shown = shown
    this.reload = reload
  }

  endWith(signal: AbortSignal): void {
    this.signal = signal
  }

  /**
   * `prepare` asks what there is to ask, and answers the change that is to go out, if any. Undefined:
   * nothing has gone out.
   */
  async run(
    prepare: () => Promise<Change | false>,
    { about = this.shown().map(({ value }) => value), text }: Tap = {},
  ): Promise<QorAnswer<void | undefined> | undefined> {
    return this.once.run(async () => {
      const behind = this.shown().filter(
        ({ status }) => status === 'failed' || status === 'loading',
      )
      const isRead = behind.length > 0
      if (isRead && !(await this.catchUp(behind, about))) return undefined
      const change = await prepare()
      if (!change) return undefined
      const { signal } = this
      const sent = write(change.sender, kind.nothing, { signal, isDone: change.isDone, isRead })
      const answer = await ZVLoading.during(sent, { signal, text })
      if (answer.status === 'done') change.onDone?.()
      // without a reply the look-up has loaded it, or it waits in vain and holds the overlay
      if (answer.status === 'failed' && answer.isUnreached)
        for (const load of this.shown()) load.giveUp()
      else if (answer.status !== 'dropped') void this.reload()
      return answer
    })
  }

  confirm([message, left, right]: Confirmation): Promise<boolean> {
    return ZVConfirm.ask({ message, left, right, barrierDismissible: true, signal: this.signal })
  }

  /** Tells in an alert why nothing is done. */
  async refuse(message: string, right: string): Promise<false> {
    await ZVConfirm.tell({ message, right, barrierDismissible: true, signal: this.signal })
    return false
  }

  /** Behind the overlay. Undefined: it has failed, and the user was told. */
  async read<T>(sender: ZVNetSender, model: QorKind<T>): Promise<T | undefined> {
    const { signal } = this
    return valueOf(await ZVLoading.whileReading(ask(sender, model, signal), { signal }))
  }

  /**
   * Whether the tap still means what it was for. Only a server that can't be reached holds the user
   * back.
   */
  private async catchUp(behind: readonly Shown[], about: readonly unknown[]): Promise<boolean> {
    const { signal } = this
    await ZVLoading.whileReading(Promise.all(behind.map(renewed)), { signal })
    if (signal?.aborted || behind.some(({ failure }) => failure?.isUnreached)) return false
    const now = this.shown().map(({ value }) => value)
    return about.every((part) => holds(now, part)) || decline('页面已更新，请确认后再操作')
  }
}

/** A load that is under way has begun after the last change. */
function renewed(load: Shown): Promise<unknown> {
  return load.status === 'loading' ? when(() => load.status !== 'loading') : load.reload()
}

function holds(whole: unknown, part: unknown): boolean {
  if (compareStructural(whole, part)) return true
  if (typeof whole !== 'object' || whole === null) return false
  return Object.values(whole).some((one) => holds(one, part))
}
