import { makeAutoObservable } from 'mobx'
import { followLifecycle } from '../common/device/app_lifecycle'
import { onEnd } from '../kit/life/lifetime'
import { Newest } from '../kit/life/newest'
import { CameraController } from './camera_controller'
import { type CameraDescription, CameraException, type CameraPlatform } from './camera_platform'

/** Makes a camera ready that is on, before the screen shows it. */
type Prepare = (controller: CameraController) => unknown

/**
 * The one camera that a screen has on. Of several starts only the newest counts, and none
 * outlives the screen. In the background it is off.
 */
export class CameraSlot {
  /** `failed`: it didn't start, or was taken away. After the background it is tried again. */
  status: 'stopped' | 'wanted' | 'failed' = 'stopped'
  /** The first of each direction, once a start has asked for them. */
  cameras: readonly CameraDescription[] = []
  /** The camera that is on, or was last asked for. */
  currentCamera: CameraDescription | undefined
  /** Present from the end of a start until the camera goes off. */
  controller: CameraController | undefined
  private readonly platform: CameraPlatform
  private readonly prepare: Prepare
  private readonly starts = new Newest()
  /** A device opens no camera while another is on. */
  private released: Promise<unknown> = Promise.resolve()

  constructor(platform: CameraPlatform, prepare: Prepare) {
    this.platform = platform
    this.prepare = prepare
    makeAutoObservable<CameraSlot, 'platform' | 'prepare'>(this, {
      platform: false,
      prepare: false,
    })
  }

  open(signal: AbortSignal): void {
    this.starts.endWith(signal)
    followLifecycle((state) => {
      if (state === 'paused') this.release()
      else if (state === 'resumed' && this.status !== 'stopped') void this.start()
    }, signal)
  }

  /**
   * Opens this camera, or else the current one; at first that is the one at the back. After a failure
   * the device is asked again what it has: a camera can be unplugged.
   */
  async start(camera = this.currentCamera): Promise<void> {
    const signal = this.starts.begin()
    const isKnown = this.status !== 'failed'
    this.status = 'wanted'
    this.hold(camera)
    try {
      await this.released
      const description = camera && isKnown ? camera : await this.findCamera(camera)
      signal.throwIfAborted()
      const controller = new CameraController(description, this.platform)
      onEnd(signal, () => void (this.released = controller.dispose()))
      await controller.initialize()
      controller.onLost(() => this.fail())
      await this.prepare(controller)
      signal.throwIfAborted()
      this.hold(description, controller)
    } catch {
      if (!signal.aborted) this.fail()
    }
  }

  stop(): void {
    this.status = 'stopped'
    this.release()
  }

  fail(): void {
    this.status = 'failed'
    this.release()
  }

  private release(): void {
    this.starts.cancel()
    this.controller = undefined
  }

  private async findCamera(wanted: CameraDescription | undefined): Promise<CameraDescription> {
    this.offer(await this.platform.availableCameras())
    const found =
      this.cameras.find((one) => one.name === wanted?.name) ??
      this.cameras.find((one) => one.lensDirection === 'back') ??
      this.cameras[0]
    if (found) return found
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
