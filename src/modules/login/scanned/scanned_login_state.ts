/*
 * Sends the key of a scanned code once the user agrees. Both kinds of consent use the same call
 * and differ in what follows: a toast and the caller's callback, or the screen that logs this
 * device out. `open` has to come first, as it gives the request its signal.
 */
import { AccountRequest } from '../../../common/account/account_request'
import { QorScanStartScanEvent } from '../../../common/scan/scan_events'
import { kind } from '../../../json/qor_model'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { onEnd } from '../../../kit/life/lifetime'
import { Once } from '../../../kit/life/once'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { write } from '../../../net/write'
import type { ZVNetSender } from '../../../net/zv_net_sender'

/** A scanned code that waits for the user's consent. The scanner below goes on when this ends. */
export class ScannedLoginState implements ScreenState {
  private readonly request = new AccountRequest()
  private readonly authorising = new Once()
  private readonly key: string

  constructor(key: string) {
    this.key = key
  }

  open(signal: AbortSignal): void {
    this.request.open(signal)
    // However the screen ends, by consent or by going back, the scanner is told to start again.
    onEnd(signal, () => ZVEventBus.fire(new QorScanStartScanEvent()))
  }

  /** Lets another kind of client in. */
  async scanLogin(callBack: () => void): Promise<void> {
    // A refused or failed send ends here, so the callback is not called.
    if (!(await this.request.send(this.sender()))) return
    ZVToast.show('登录成功')
    callBack()
  }

  /** Lets a new device take the place of this one. */
  async confirmLogin(): Promise<void> {
    const { signal } = this.request
    const answer = await this.authorising.run(() => write(this.sender(), kind.nothing, { signal }))
    // `authorising` may give no answer at all, which counts as not done.
    if (answer?.status === 'done') void QorRouter.jumpToPageWithNavigator('/LDAuthSuccessPage')
  }

  private sender(): ZVNetSender {
    return QorUsercenterNet.get_usercenter_common_loginuserinfo_loginbykey(this.key)
  }
}
