/*
 * Drives a camera through its browser video track and the video element that plays it. The
 * constructor reads the track's capabilities once; they decide which ranges are offered and which
 * settings `apply` refuses before it sends the rest to the track as constraints. A picture is
 * grabbed from the video element, after the lamp has been lit if flash mode and scene call for it,
 * then turned to suit the way the device is held and encoded as a JPEG.
 */
import { jpegOf } from '../common/media/jpeg'
import {
  CameraException,
  type CameraPoint,
  type CameraRange,
  type DeviceOrientation,
  deviceOrientations,
  type FlashMode,
  type MeteringMode,
  type PlatformCamera,
} from './camera_platform'

// not in the standard types
interface Abilities {
  torch?: boolean
  zoom?: CameraRange
  exposureCompensation?: CameraRange
  exposureMode?: string[]
  focusMode?: string[]
}
type Settings = Record<string, unknown>

/** Milliseconds in which the lamp's light reaches the frames. */
const lampTime = 500
/** Of 255: in a darker scene the automatic flash fires. */
const dark = 50

/** One camera's track. Stills are frames of its preview, so the lamp plays the flash. */
export class MediaCamera implements PlatformCamera {
  readonly preview: HTMLVideoElement
  readonly zoomRange: CameraRange
  readonly exposureOffsetRange: CameraRange
  readonly exposurePointSupported: boolean
  readonly focusPointSupported: boolean
  private readonly track: MediaStreamTrack
  private readonly abilities: Abilities
  /** Its preview is shown as a mirror. */
  private readonly isFront: boolean
  private flashMode: FlashMode = 'auto'

  constructor(track: MediaStreamTrack, preview: HTMLVideoElement, isFront: boolean) {
    this.track = track
    this.preview = preview
    this.isFront = isFront
    this.abilities = track.getCapabilities() as Abilities
    const { zoom, exposureCompensation, exposureMode, focusMode } = this.abilities
    // A camera without zoom or exposure compensation gets a range of one value.
    this.zoomRange = zoom ?? { min: 1, max: 1, step: 0 }
    this.exposureOffsetRange = exposureCompensation ?? { min: 0, max: 0, step: 0 }
    // Support for a point is inferred from the continuous mode, for exposure and focus separately.
    this.exposurePointSupported = exposureMode?.includes('continuous') === true
    this.focusPointSupported = focusMode?.includes('continuous') === true
  }

  onLost(listener: () => void, signal: AbortSignal): void {
    // Browsers don't fire `ended` when the page itself stops the track, so turning the camera off
    // is not reported as a loss.
    this.track.addEventListener('ended', listener, { signal })
  }

  async setFlashMode(mode: FlashMode): Promise<void> {
    // Without a lamp 'off' still succeeds, while the other modes reject and leave `flashMode` as
    // it was. Only 'torch' lights the lamp now; 'always' and 'auto' wait for a picture.
    if (mode !== 'off' || this.abilities.torch) await this.setLamp(mode === 'torch')
    this.flashMode = mode
  }

  setExposureMode(mode: MeteringMode): Promise<void> {
    // without its present values a manual exposure jumps to others
    const { exposureTime, iso } = this.track.getSettings() as Settings
    const exposureMode = mode === 'auto' ? 'continuous' : 'manual'
    // In automatic mode this is `false`, which spreads to nothing, so no fixed values are sent.
    const held = mode === 'locked' && { exposureTime, iso }
    return this.apply(this.abilities.exposureMode?.includes(exposureMode), {
      exposureMode,
      ...held,
    })
  }

  setFocusMode(mode: MeteringMode): Promise<void> {
    // 'manual' would move the lens to the distance that was last set by hand
    const focusMode = mode === 'auto' ? 'continuous' : 'single-shot'
    return this.apply(this.abilities.focusMode?.includes(focusMode), { focusMode })
  }

  setPoint({ x, y }: CameraPoint): Promise<void> {
    // A point at 0.2 across the mirrored preview lies at 0.8 in the camera's own frame.
    return this.apply(true, { pointsOfInterest: [{ x: this.isFront ? 1 - x : x, y }] })
  }

  setExposureOffset(exposureCompensation: number): Promise<void> {
    return this.apply(this.abilities.exposureCompensation, { exposureCompensation })
  }

  setZoomLevel(zoom: number): Promise<void> {
    return this.apply(this.abilities.zoom, { zoom })
  }

  pausePreview(): void {
    this.preview.pause()
  }

  resumePreview(): Promise<void> {
    return this.preview.play()
  }

  async takePicture(held: DeviceOrientation | undefined): Promise<Blob> {
    const frame = await (this.needsFlash() ? this.flashedFrame() : createImageBitmap(this.preview))
    // The index counts quarter turns to the left. 'landscapeLeft' is 1: with the screen at angle 0
    // one turn remains, at 90 none. The front camera faces the other way, so its sign is opposite.
    const leftTurns = held ? deviceOrientations.indexOf(held) - screen.orientation.angle / 90 : 0
    return jpegOf(frame, { quality: 0.92, quarterTurns: this.isFront ? leftTurns : -leftTurns })
  }

  private needsFlash(): boolean {
    // In 'torch' mode the answer is also no, so the lamp isn't switched off after the picture.
    if (!this.abilities.torch) return false
    return this.flashMode === 'always' || (this.flashMode === 'auto' && isDark(this.preview))
  }

  /** A lamp that fails leaves a picture without flash. */
  private async flashedFrame(): Promise<ImageBitmap> {
    await this.setLamp(true).catch(() => {})
    await new Promise((resolve) => setTimeout(resolve, lampTime))
    // The lamp goes out even if no frame could be taken, and a failure to switch it off doesn't
    // cost the picture.
    return createImageBitmap(this.preview).finally(() => this.setLamp(false).catch(() => {}))
  }

  private setLamp(torch: boolean): Promise<void> {
    return this.apply(this.abilities.torch, { torch })
  }

  /** The browser passes over a setting that the camera lacks, and reports success. */
  private async apply(ability: unknown, settings: Settings): Promise<void> {
    // Anything truthy passes: a flag, a range object, or the plain `true` from `setPoint`.
    if (!ability) {
      throw new CameraException('Unsupported', `The camera can't do ${JSON.stringify(settings)}.`)
    }
    await this.track.applyConstraints({ advanced: [settings] })
  }
}

function isDark(preview: HTMLVideoElement): boolean {
  const side = 16
  const context = new OffscreenCanvas(side, side).getContext('2d')
  if (!context) return false
  context.drawImage(preview, 0, 0, side, side)
  // Pixels are four bytes, red, green, blue and alpha, and green weighs most in perceived
  // brightness. The 256 greens are averaged: a sum of 10240 gives 40, which is dark, while an
  // average of exactly 50 is not.
  const greens = context.getImageData(0, 0, side, side).data.filter((_, index) => index % 4 === 1)
  return greens.reduce((sum, green) => sum + green, 0) / greens.length < dark
}
