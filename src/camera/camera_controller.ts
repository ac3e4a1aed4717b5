/*
 * Opens one camera of the platform, passes settings on to it, saves its pictures as files, and
 * publishes what is known of it as one `value` that MobX watches. A setting that the device must
 * carry out goes through `cameraFor`, which throws before `initialize` and after `dispose`, and
 * reaches `value` only once the camera has accepted it. One abort signal spans the whole life: the
 * platform gets it on opening, and `dispose` ends it for good, so a new start needs a new
 * controller.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorFile } from '../common/file/qor_file'
import { host } from '../host/current_host'
import type { HostFile } from '../host/services/host_files'
import {
  type CameraDescription,
  CameraException,
  type CameraPlatform,
  type CameraPoint,
  type CameraRange,
  type DeviceOrientation,
  type FlashMode,
  type MeteringMode,
  type PlatformCamera,
} from './camera_platform'

/**
 * `dispose` leaves this as it was, so `isInitialized` doesn't tell whether the camera is still on.
 */
export interface CameraValue {
  readonly isInitialized: boolean
  readonly isTakingPicture: boolean
  readonly isPreviewPaused: boolean
  readonly flashMode: FlashMode
  readonly exposureMode: MeteringMode
  readonly focusMode: MeteringMode
  readonly exposurePointSupported: boolean
  readonly focusPointSupported: boolean
  readonly zoomRange: CameraRange
  readonly exposureOffsetRange: CameraRange
  readonly lockedCaptureOrientation: DeviceOrientation | undefined
}

/** Drives one camera, from `initialize` to `dispose`. A setting that fails leaves the value. */
export class CameraController {
  /**
   * Until the camera has told its own, both ranges hold a single value: zoom 1 and exposure offset
   * 0.
   */
  value: CameraValue = {
    isInitialized: false,
    isTakingPicture: false,
    isPreviewPaused: false,
    flashMode: 'auto',
    exposureMode: 'auto',
    focusMode: 'auto',
    exposurePointSupported: false,
    focusPointSupported: false,
    zoomRange: { min: 1, max: 1, step: 0 },
    exposureOffsetRange: { min: 0, max: 0, step: 0 },
    lockedCaptureOrientation: undefined,
  }
  readonly description: CameraDescription
  private readonly platform: CameraPlatform
  private readonly life = new AbortController()
  /**
   * Kept apart from `camera` so that `dispose` can wait for a camera that is still starting.
   */
  private opening: Promise<PlatformCamera> | undefined
  private camera: PlatformCamera | undefined

  constructor(description: CameraDescription, platform: CameraPlatform) {
    this.description = description
    this.platform = platform
    // `value` is watched by reference: `store` swaps the whole object. `camera` is not watched, so
    // `initialize` can assign it after an `await`, outside any action.
    makeAutoObservable<CameraController, 'platform' | 'camera'>(this, {
      value: observableRef,
      description: false,
      platform: false,
      camera: false,
      signal: false,
    })
  }

  /** Ends when the controller is disposed. */
  get signal(): AbortSignal {
    return this.life.signal
  }

  /** The live picture; after `dispose`, its last frame. */
  buildPreview(): HTMLVideoElement | undefined {
    // Undefined until `initialize` has its camera. Each call gives the same element, which can
    // stand in only one place on the page.
    return this.camera?.preview
  }

  async initialize(): Promise<void> {
    if (this.signal.aborted) {
      const description = 'initialize was called on a disposed CameraController'
      throw new CameraException('Disposed CameraController', description)
    }
    this.opening = this.platform.open(this.description, this.signal)
    this.camera = await this.opening
    const { exposurePointSupported, focusPointSupported, zoomRange, exposureOffsetRange } =
      this.camera
    // Stored ahead of `isInitialized`: observers can run between the two, and one that sees the
    // camera ready must find its real ranges.
    this.store({ exposurePointSupported, focusPointSupported, zoomRange, exposureOffsetRange })
    this.store({ isInitialized: true })
  }

  /** Tells when the device takes the camera away. */
  onLost(listener: () => void): void {
    this.cameraFor('onLost').onLost(listener, this.signal)
  }

  /** Completes when the camera is free for another, also one that was still starting. */
  async dispose(): Promise<void> {
    this.life.abort()
    // A failed opening is reported by `initialize`; here it only means that there is nothing left
    // to wait for.
    await this.opening?.catch(() => {})
  }

  async setFlashMode(flashMode: FlashMode): Promise<void> {
    await this.cameraFor('setFlashMode').setFlashMode(flashMode)
    this.store({ flashMode })
  }

  async setExposureMode(exposureMode: MeteringMode): Promise<void> {
    await this.cameraFor('setExposureMode').setExposureMode(exposureMode)
    this.store({ exposureMode })
  }

  async setFocusMode(focusMode: MeteringMode): Promise<void> {
    await this.cameraFor('setFocusMode').setFocusMode(focusMode)
    this.store({ focusMode })
  }

  /** In fractions of the preview. */
  async setExposureAndFocusPoint(point: CameraPoint): Promise<void> {
    // The edges count as inside: (0, 1) passes, while (0, 1.01) rejects before the camera is
    // asked.
    if ([point.x, point.y].some((fraction) => fraction < 0 || fraction > 1)) {
      throw new RangeError('The values of point should be anywhere between (0,0) and (1,1).')
    }
    await this.cameraFor('setExposureAndFocusPoint').setPoint(point)
  }

  async setExposureOffset(offset: number): Promise<void> {
    const camera = this.cameraFor('setExposureOffset')
    const range = this.value.exposureOffsetRange
    // Refused, not clamped: in a range from -2 to 2, an offset of 2.1 throws.
    if (offset < range.min || offset > range.max) {
      throw new CameraException(
        'exposureOffsetOutOfBounds',
        'The provided exposure offset was outside the supported range for this device.',
      )
    }
    // With a step of 0.5, 1.3 reaches the camera as 1.5.
    await camera.setExposureOffset(nearestStep(offset, range))
  }

  async setZoomLevel(level: number): Promise<void> {
    // Unlike the exposure offset, the level goes on unrounded and unchecked, and `value` doesn't
    // record it.
    await this.cameraFor('setZoomLevel').setZoomLevel(level)
  }

  /** How the device is held: pictures are upright for that, however the screen stands. */
  lockCaptureOrientation(lockedCaptureOrientation: DeviceOrientation): void {
    this.store({ lockedCaptureOrientation })
  }

  pausePreview(): void {
    // Stands before `cameraFor`, so a repeated pause does nothing, even after `dispose`.
    if (this.value.isPreviewPaused) return
    this.cameraFor('pausePreview').pausePreview()
    this.store({ isPreviewPaused: true })
  }

  async resumePreview(): Promise<void> {
    if (!this.value.isPreviewPaused) return
    // If this fails, the preview still counts as paused and can be resumed by another call.
    await this.cameraFor('resumePreview').resumePreview()
    this.store({ isPreviewPaused: false })
  }

  /** A JPEG among the app's temporary files. */
  async takePicture(): Promise<HostFile> {
    const camera = this.cameraFor('takePicture')
    if (this.value.isTakingPicture) {
      throw new CameraException(
        'Previous capture has not returned yet.',
        'takePicture was called before the previous capture returned.',
      )
    }
    // No `await` lies between the check and this line, so of two quick calls the second throws.
    this.store({ isTakingPicture: true })
    try {
      const picture = await camera.takePicture(this.value.lockedCaptureOrientation)
      // A random name keeps one picture from overwriting another.
      const path = await QorFile.temporaryFilePath(`${crypto.randomUUID()}.jpg`)
      await host().files.write(path, picture)
      return { path, size: picture.size }
    } finally {
      // Also after a failure, or every later call would be refused.
      this.store({ isTakingPicture: false })
    }
  }

  private cameraFor(operation: string): PlatformCamera {
    // Checked first, so a controller that was disposed without ever having a camera reports that
    // it is uninitialized.
    if (!this.camera) {
      const description = `${operation}() was called on an uninitialized CameraController.`
      throw new CameraException('Uninitialized CameraController', description)
    }
    if (this.signal.aborted) {
      const description = `${operation}() was called on a disposed CameraController.`
      throw new CameraException('Disposed CameraController', description)
    }
    return this.camera
  }

  /**
   * MobX makes this an action of its own, which the callers need: after an `await` they are no
   * longer inside theirs.
   */
  private store(change: Partial<CameraValue>): void {
    this.value = { ...this.value, ...change }
  }
}

/** Halves go away from zero, unless that leaves the range. */
export function nearestStep(value: number, { min, max, step }: CameraRange): number {
  // A step of 0 allows any value, and can't be divided by.
  if (step <= 0) return value
  const steps = value / step
  // Steps count from zero, not from `min`. Rounding without the sign treats both sides alike: with
  // a step of 0.5, 1.25 gives 1.5 and -1.25 gives -1.5.
  const nearest = Math.sign(steps) * Math.round(Math.abs(steps)) * step
  // With a step of 0.5 and a `max` of 1.4, 1.25 would become 1.5, so it goes down to 1.
  if (nearest > max) return Math.floor(steps) * step
  return nearest < min ? Math.ceil(steps) * step : nearest
}
