/*
 * Shows the zoom chip while the controller reports scaling, and hides it two seconds after a
 * gesture ends or the zoom is reset. open connects the controller's callbacks, and the results go
 * into the notify fields.
 */
import { after } from '../../../kit/life/lifetime'
import { Newest } from '../../../kit/life/newest'
import type { QorStuNoteBoardController } from '../../../noteboard/qor_stu_note_board_controller'
import type { StuNoteBoardNotify } from './stu_note_board_notify'

const shownFor = 2000

/** The chip that tells the zoom, and locks it. It shows during a gesture and a little longer. */
export class BoardZoomChipState {
  private readonly hideTimer = new Newest()
  private readonly controller: QorStuNoteBoardController
  private readonly notify: StuNoteBoardNotify

  constructor(controller: QorStuNoteBoardController, notify: StuNoteBoardNotify) {
    this.controller = controller
    this.notify = notify
  }

  open(signal: AbortSignal): void {
    this.hideTimer.endWith(signal)
    this.controller.scaleUpdateCallBack = (scale) => {
      // A gesture that begins within the two seconds stops the pending hide, which would otherwise
      // take the chip away under the fingers.
      this.hideTimer.cancel()
      this.notify.set({ showScaleView: true, scale })
    }
    this.controller.scaleEndCallBack = () => this.hideSoon()
  }

  toggleLock(): void {
    // Worked out once and given to both, so that the lock on the chip and the lock in force agree.
    const scaleEnable = !this.notify.scaleEnable
    this.notify.set({ scaleEnable })
    this.controller.set({ scaleEnable })
  }

  resetZoom(): void {
    this.controller.initTransform()
    this.hideSoon()
  }

  private hideSoon(): void {
    after(shownFor, () => this.notify.set({ showScaleView: false }), this.hideTimer.begin())
  }
}
