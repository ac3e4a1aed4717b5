import { kind, type QorKind } from '../../json/qor_model'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { Once } from '../../kit/life/once'
import { ask, type QorAnswer } from '../../net/ask'
import { type LookUp, write } from '../../net/write'
import type { ZVNetSender } from '../../net/zv_net_sender'

type Work<T> = (signal: AbortSignal) => Promise<QorAnswer<T>>

/** What a screen of the account asks of the server: one thing at a time, behind the overlay. */
export class AccountRequest {
  /** The screen's, once that is open. */
  signal = new AbortController().signal
  private readonly once = new Once()

  open(signal: AbortSignal): void {
    this.signal = signal
  }

  get isRunning(): boolean {
    return this.once.isRunning
  }

  /** For work of several steps. It is dropped while earlier work is under way. */
  run<T>(work: Work<T>): Promise<QorAnswer<T>> {
    return this.alone((signal) => ZVLoading.during(work(signal), { signal }))
  }

  /** For steps that change nothing: the user may leave meanwhile. */
  read<T>(work: Work<T>): Promise<QorAnswer<T>> {
    return this.alone((signal) => ZVLoading.whileReading(work(signal), { signal }))
  }

  ask<T>(sender: ZVNetSender, read: QorKind<T>): Promise<QorAnswer<T>> {
    return this.read((signal) => ask(sender, read, signal))
  }

  /** Whether the server has done it. If not, the user has been told. `isDone`: see `write`. */
  async send(sender: ZVNetSender, isDone?: LookUp): Promise<boolean> {
    const answer = await this.run((signal) => write(sender, kind.nothing, { signal, isDone }))
    return answer.status === 'done'
  }

  private async alone<T>(work: Work<T>): Promise<QorAnswer<T>> {
    return (await this.once.run(() => work(this.signal))) ?? { status: 'dropped' }
  }
}
