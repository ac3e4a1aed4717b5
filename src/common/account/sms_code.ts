/*
 * Keeps the typed code and paces the requests for a new one. A request that ends as `done` starts
 * a countdown from 60, and until that reaches 0 `send` returns without asking.
 */
import { makeAutoObservable } from 'mobx'
import { kind } from '../../json/qor_model'
import { after } from '../../kit/life/lifetime'
import type { ZVNetSender } from '../../net/zv_net_sender'
import type { AccountRequest } from './account_request'

/** The code from a short message: what is typed, and when another may be asked for. */
export class SmsCode {
  text = ''
  /** In seconds. */
  private countdown = 0
  private readonly request: AccountRequest
  /**
   * Called anew for each request, after the guard in `send`.
   */
  private readonly sender: () => ZVNetSender

  constructor(request: AccountRequest, sender: () => ZVNetSender) {
    this.request = request
    this.sender = sender
    makeAutoObservable<SmsCode, 'request' | 'sender'>(
      this,
      { request: false, sender: false },
      { autoBind: true },
    )
  }

  get countdownBtnStr(): string {
    return this.countdown > 0 ? `${this.countdown}s 重新获取` : '获取验证码'
  }

  /**
   * Other work on the same `AccountRequest` blocks it too.
   */
  get canSend(): boolean {
    return this.countdown === 0 && !this.request.isRunning
  }

  type(text: string): void {
    this.text = text
  }

  async send(): Promise<void> {
    if (!this.canSend) return
    const { status } = await this.request.ask(this.sender(), kind.nothing)
    // A failed or dropped request leaves the countdown at 0, so the user can try again at once.
    if (status === 'done') this.countFrom(60)
  }

  private countFrom(seconds: number): void {
    this.countdown = seconds
    // Each tick plans the next, from 60 down to 0, where the chain ends.
    if (seconds > 0) after(1000, () => this.countFrom(seconds - 1), this.request.signal)
  }
}
