/*
 * Runs the capture screen: it starts and switches cameras through a CameraSlot, prepares each one,
 * and leads a picture from the shutter to the viewer and back. open() has to come first, because
 * it gives the slot and the platform's listeners the signal of the screen. The slot can replace
 * its controller during any wait, so the longer methods keep the controller they began with and
 * check its signal.
 */
import { makeAutoObservable } from 'mobx'
import type { CameraController } from '../camera/camera_controller'
import type {
  Acceleration,
  CameraDescription,
  CameraPlatform,
  DeviceOrientation,
  FlashMode,
} from '../camera/camera_platform'
import { CameraSlot } from '../camera/camera_slot'
import type { HostFile } from '../host/services/host_files'
import { ZVToast } from '../kit/feedback/zv_toast'
import { CameraControlsState } from './camera_controls_state'
import { CameraRefusals } from './camera_refusals'

/**
 * The order in which presses go round; after 'off' it begins again.
 */
const flashModes: readonly FlashMode[] = ['auto', 'always', 'torch', 'off']

/** The capture screen: which camera is on, its flash, and the taking of a picture. */
export class CameraPickerState {
  /**
   * How the screen is turned, for the layout. The orientation of the picture is taken from the
   * accelerometer instead.
   */
  orientation: DeviceOrientation = 'portraitUp'
  /** The camera whose shutter was pressed, until its shot has been looked at. */
  private capturing: CameraController | undefined
  /**
   * Keyed by controller, so each start of a camera gets fresh controls, and the old ones can be
   * collected along with their controller.
   */
  private readonly controlsOf = new WeakMap<CameraController, CameraControlsState>()
  /**
   * Shared by all controllers of this screen, so that what a camera refused is still known after
   * it was restarted.
   */
  private readonly refusals = new CameraRefusals()
  private readonly slot: CameraSlot
  private readonly platform: CameraPlatform
  private readonly pushToViewer: (shot: HostFile) => Promise<void>

  /** `pushToViewer` completes when the viewer has closed. */
  constructor(platform: CameraPlatform, pushToViewer: (shot: HostFile) => Promise<void>) {
    this.platform = platform
    this.pushToViewer = pushToViewer
    this.slot = new CameraSlot(platform, (controller) => this.prepare(controller))
    makeAutoObservable<CameraPickerState, 'platform'>(this, { platform: false }, { autoBind: true })
  }

  get controller(): CameraController | undefined {
    return this.slot.controller
  }

  get controls(): CameraControlsState | undefined {
    return this.controller && this.controlsOf.get(this.controller)
  }

  get hasFailed(): boolean {
    return this.slot.status === 'failed'
  }

  get isCaptureBusy(): boolean {
    // Compares with the camera that is on now. If the background has replaced it during a capture,
    // the new one isn't busy.
    return this.controller !== undefined && this.controller === this.capturing
  }

  /** Absent on a device with one camera. */
  get nextCameraDescription(): CameraDescription | undefined {
    const { cameras, currentCamera } = this.slot
    if (cameras.length < 2 || !currentCamera) return undefined
    // The remainder leads from the last camera back to the first: with two cameras, index 1 gives
    // 2 % 2, which is 0.
    return cameras[(cameras.indexOf(currentCamera) + 1) % cameras.length]
  }

  open(signal: AbortSignal): void {
    this.slot.open(signal)
    this.platform.followOrientation((orientation) => this.turnTo(orientation), signal)
    this.platform.followAcceleration((pull) => this.handleAccelerometerEvent(pull), signal)
    this.initCameras()
  }

  initCameras(camera?: CameraDescription): void {
    void this.slot.start(camera)
  }

  switchCameras(): void {
    const next = this.nextCameraDescription
    if (next && !this.isCaptureBusy) this.initCameras(next)
  }

  /** To the next mode that the camera takes. */
  async switchFlashesMode(): Promise<void> {
    const { controller } = this
    if (!controller) return
    const present = flashModes.indexOf(controller.value.flashMode)
    // From 'torch' this tries off, auto and always, in that order. The present mode is left out,
    // so if all others are refused the flash stays as it is.
    for (const mode of [...flashModes.slice(present + 1), ...flashModes.slice(0, present)]) {
      if (await this.refusals.setFlashMode(controller, mode)) return
    }
  }

  async takePicture(): Promise<void> {
    const { controller } = this
    if (!controller || this.isCaptureBusy) return
    // Set before the first wait, so that a second tap finds the camera busy.
    this.capturing = controller
    // An exposure that the user has locked is neither locked again nor released after the shot.
    const wasLocked = controller.value.exposureMode === 'locked'
    const meter = (mode: 'auto' | 'locked') =>
      Promise.all([
        this.refusals.setFocusMode(controller, mode),
        !wasLocked && this.refusals.setExposureMode(controller, mode),
      ])
    // Errors of a camera that has been switched off meanwhile are swallowed, since they are no
    // failure to tell the user about.
    const unlessOff = (step: () => void) => () => {
      if (!controller.signal.aborted) step()
    }
    await meter('locked')
    await this.shoot(controller).catch(unlessOff(() => ZVToast.show('拍照失败，请重试')))
    // Also reached after a failed shot, whose error was caught above. Focus and exposure would
    // otherwise stay locked.
    await meter('auto')
    await controller.resumePreview().catch(unlessOff(() => this.slot.fail()))
    this.endCapture(controller)
  }

  private async shoot(controller: CameraController): Promise<void> {
    const shot = await controller.takePicture()
    // A camera that went off after the shot can't be paused any more, but its picture is still
    // shown. The wait for the viewer keeps the capture open until the user has decided.
    if (!controller.signal.aborted) controller.pausePreview()
    await this.pushToViewer(shot)
  }

  private endCapture(controller: CameraController): void {
    // By now another camera may have begun a capture of its own, which must not be ended here.
    if (this.capturing === controller) this.capturing = undefined
  }

  private async prepare(controller: CameraController): Promise<void> {
    const { refusals } = this
    // The controls exist before the settings are sent. Refused settings resolve to false, so they
    // don't make the preparation fail.
    this.controlsOf.set(controller, new CameraControlsState(controller, refusals))
    await Promise.all([
      refusals.setFocusMode(controller, 'auto'),
      refusals.setExposureMode(controller, 'auto'),
      controller.description.lensDirection !== 'front' && refusals.setFlashMode(controller, 'off'),
    ])
  }

  private turnTo(orientation: DeviceOrientation): void {
    this.orientation = orientation
  }

  private handleAccelerometerEvent(acceleration: Acceleration): void {
    const { controller } = this
    // The orientation stays as it was while a picture is taken or looked at.
    if (!controller || controller.value.isPreviewPaused || controller.value.isTakingPicture) return
    const held = heldOrientation(acceleration)
    if (held && held !== controller.value.lockedCaptureOrientation) {
      controller.lockCaptureOrientation(held)
    }
  }
}

/** Nothing for a device that lies flat. */
function heldOrientation({ x, y, z }: Acceleration): DeviceOrientation | undefined {
  const { abs, max } = Math
  // One axis has to be strictly stronger than both others, so a tie gives nothing. For example, x
  // -9, y 1, z 2 gives landscapeRight, while x 1, y 2, z 9 gives undefined.
  if (abs(x) > max(abs(y), abs(z))) return x > 0 ? 'landscapeLeft' : 'landscapeRight'
  if (abs(y) > max(abs(x), abs(z))) return y > 0 ? 'portraitUp' : 'portraitDown'
  return undefined
}
