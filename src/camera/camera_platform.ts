/** In the order in which a device passes them when it is turned to the left. */
export const deviceOrientations = [
  'portraitUp',
  'landscapeLeft',
  'portraitDown',
  'landscapeRight',
] as const

export type DeviceOrientation = (typeof deviceOrientations)[number]
export type LensDirection = 'front' | 'back' | 'external'
export type FlashMode = 'off' | 'auto' | 'always' | 'torch'
/** Of focus and of exposure. */
export type MeteringMode = 'auto' | 'locked'

export interface CameraDescription {
  name: string
  lensDirection: LensDirection
}

export interface CameraPoint {
  x: number
  y: number
}

export interface CameraRange {
  min: number
  max: number
  /** 0: any value between. */
  step: number
}

export interface Acceleration extends CameraPoint {
  z: number
}

/** What the camera screens need of the device. Listeners hear until their signal ends. */
export interface CameraPlatform {
  availableCameras(): Promise<CameraDescription[]>
  /** Completes with the first frame. The camera is on until the signal ends. */
  open(description: CameraDescription, signal: AbortSignal): Promise<PlatformCamera>
  /** Tells how the screen stands now, and after each turn. */
  followOrientation(listener: (orientation: DeviceOrientation) => void, signal: AbortSignal): void
  followAcceleration(listener: (acceleration: Acceleration) => void, signal: AbortSignal): void
}

/** A camera that is on. It rejects a setting that it doesn't have. */
export interface PlatformCamera {
  /** Plays the live picture, upright for the screen. */
  readonly preview: HTMLVideoElement
  readonly zoomRange: CameraRange
  readonly exposureOffsetRange: CameraRange
  readonly exposurePointSupported: boolean
  readonly focusPointSupported: boolean
  /** Tells when it is pulled out, or another app has taken it. */
  onLost(listener: () => void, signal: AbortSignal): void
  setFlashMode(mode: FlashMode): Promise<void>
  setExposureMode(mode: MeteringMode): Promise<void>
  setFocusMode(mode: MeteringMode): Promise<void>
  /** In fractions of the preview. Focus and exposure share one point. */
  setPoint(point: CameraPoint): Promise<void>
  setExposureOffset(offset: number): Promise<void>
  setZoomLevel(level: number): Promise<void>
  pausePreview(): void
  resumePreview(): Promise<void>
  /** A JPEG that is upright for a device held so; without `held`, for the screen. */
  takePicture(held: DeviceOrientation | undefined): Promise<Blob>
}

export class CameraException extends Error {
  readonly code: string

  constructor(code: string, description: string) {
    super(description)
    this.code = code
  }
}
