import { kind, type QorKind } from '../../../json/qor_model'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import { ask, valueOf } from '../../../net/ask'
import { type LookUp, write } from '../../../net/write'
import type { ZVNetSender } from '../../../net/zv_net_sender'

export type Confirmation = readonly [message: string, left: string, right: string]

export interface ExamChange {
  sender: ZVNetSender
  isDone: LookUp
}

/** Tells in a toast why nothing is done. */
export function decline(reason: string): false {
  ZVToast.show(reason)
  return false
}

/** How a screen changes an exam: one thing at a time, confirmed first, and loaded anew after it. */
export class ExamWriter {
  private readonly once = new Once()
  private readonly reload: () => unknown
  private signal: AbortSignal | undefined

  constructor(reload: () => unknown) {
    this.reload = reload
  }

  endWith(signal: AbortSignal): void {
    this.signal = signal
  }

  /** `prepare` asks what there is to ask, and answers the change that is to go out, if any. */
  async run(prepare: () => Promise<ExamChange | false>): Promise<void> {
    await this.once.run(async () => {
      const change = await prepare()
      if (!change) return
      const { signal } = this
      const sent = write(change.sender, kind.nothing, { signal, isDone: change.isDone })
      const { status } = await ZVLoading.during(sent, { signal })
      if (status === 'done') this.reload()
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
}
