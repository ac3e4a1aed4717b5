/*
 * Ties a camera slot to the code reader: whenever the slot hands over a controller, its preview is
 * searched for codes until that controller's signal aborts.
 */
import type { CameraController } from '../../camera/camera_controller'
import type { CameraPlatform } from '../../camera/camera_platform'
import { CameraSlot } from '../../camera/camera_slot'
import { readCodes } from './read_codes'

/** The back camera, looking for QR codes. */
export class QorScanner {
  readonly slot: CameraSlot
  private onCode: (text: string) => void = () => {}

  constructor(platform: CameraPlatform) {
    this.slot = new CameraSlot(platform, (controller) => this.scan(controller))
  }

  open(onCode: (text: string) => void, signal: AbortSignal): void {
    this.onCode = onCode
    this.slot.open(signal)
  }

  start(): void {
    void this.slot.start()
  }

  stop(): void {
    this.slot.stop()
  }

  private scan(controller: CameraController): void {
    const preview = controller.buildPreview()
    // The callback is taken as it is now, so open has to come before start. A reader that fails
    // marks the slot as failed.
    const listener = { onCode: this.onCode, onFailure: () => this.slot.fail() }
    if (preview) readCodes(preview, listener, controller.signal)
  }
}
