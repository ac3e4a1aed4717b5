import { makeAutoObservable } from 'mobx'
import type { CameraController } from '../../camera/camera_controller'
import type { CameraPlatform } from '../../camera/camera_platform'
import { CameraSlot } from '../../camera/camera_slot'
import { readCodes } from './read_codes'

/** The back camera, looking for QR codes. In the background it is off. */
export class QorScanner {
  status: 'stopped' | 'scanning' | 'failed' = 'stopped'
  private onCode: (text: string) => void = () => {}
  private readonly slot: CameraSlot
  private readonly platform: CameraPlatform

  constructor(platform: CameraPlatform) {
    this.platform = platform
    this.slot = new CameraSlot(platform)
    makeAutoObservable<QorScanner, 'platform' | 'onCode'>(this, { platform: false, onCode: false })
  }

  /** Present while the camera is on. */
  get controller(): CameraController | undefined {
    return this.slot.controller
  }

  open(onCode: (text: string) => void, signal: AbortSignal): void {
    this.onCode = onCode
    this.slot.endWith(signal)
    this.platform.followLifecycle((state) => {
      if (state === 'inactive') this.slot.release()
      else if (this.status !== 'stopped') this.start()
    }, signal)
  }

  start(): void {
    this.status = 'scanning'
    this.scan().catch(() => this.fail())
  }

  stop(): void {
    this.status = 'stopped'
    this.slot.release()
  }

  private async scan(): Promise<void> {
    const controller = await this.slot.start()
    const preview = controller?.buildPreview()
    if (!controller || !preview) return
    readCodes(preview, { onCode: this.onCode, onFailure: () => this.fail() }, controller.signal)
  }

  private fail(): void {
    this.status = 'failed'
    this.slot.release()
  }
}
