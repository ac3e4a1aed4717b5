import { makeAutoObservable } from 'mobx'
import { onEnd } from '../kit/life/lifetime'
import { Newest } from '../kit/life/newest'
import { CameraController } from './camera_controller'
import { type CameraDescription, CameraException, type CameraPlatform } from './camera_platform'

/**
 * The one camera that a screen has on. Of several starts only the newest counts, and none
 * outlives the screen.
 */
export class CameraSlot {
  /** The first of each direction, once a start has asked for them. */
  cameras: readonly CameraDescription[] = []
  /** The camera that is on, or was last asked for. */
  currentCamera: CameraDescription | undefined
  /** Absent until a start is complete, and after `release`. */
  controller: CameraController | undefined
  private readonly platform: CameraPlatform
  private readonly starts = new Newest()
  /** A device opens no camera while another is on. */
  private released: Promise<unknown> = Promise.resolve()

  constructor(platform: CameraPlatform) {
    this.platform = platform
    makeAutoObservable<CameraSlot, 'platform'>(this, { platform: false })
  }

  endWith(signal: AbortSignal): void {
    this.starts.endWith(signal)
  }

  /**
   * Opens this camera, or else the current one; at first that is the one at the back. Answers with
   * nothing when it was overtaken.
   */
  async start(
    camera = this.currentCamera,
    prepare?: (controller: CameraController) => Promise<unknown>,
  ): Promise<CameraController | undefined> {
    const signal = this.starts.begin()
    this.hold(camera)
    try {
      await this.released
      const description = camera ?? (await this.firstCamera())
      signal.throwIfAborted()
      const controller = new CameraController(description, this.platform)
      onEnd(signal, () => void (this.released = controller.dispose()))
      await controller.initialize()
      await prepare?.(controller)
      signal.throwIfAborted()
      this.hold(description, controller)
      return controller
    } catch (error) {
      if (signal.aborted) return undefined
      this.release()
      throw error
    }
  }

  release(): void {
    this.starts.cancel()
    this.controller = undefined
  }

  private async firstCamera(): Promise<CameraDescription> {
    this.offer(await this.platform.availableCameras())
    const first = this.cameras.find((one) => one.lensDirection === 'back') ?? this.cameras[0]
    if (first) return first
    const description = 'No cameras are available in the controller.'
    throw new CameraException('No CameraDescription found.', description)
  }

  private offer(all: CameraDescription[]): void {
    this.cameras = all.filter(
      (camera) => camera === all.find((one) => one.lensDirection === camera.lensDirection),
    )
  }

  private hold(camera: CameraDescription | undefined, controller?: CameraController): void {
    this.currentCamera = camera
    this.controller = controller
  }
}
