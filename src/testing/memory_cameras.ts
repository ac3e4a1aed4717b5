/*
 * Plays the cameras of a device in memory. `open` waits for `starting`, lets one camera be on at a
 * time, and returns a camera whose settings and pictures go through `record`. Tests read `on` and
 * `calls`, and set `refused` to make chosen calls fail.
 */
import type {
  Acceleration,
  CameraDescription,
  CameraPlatform,
  PlatformCamera,
} from '../camera/camera_platform'
import { onEnd } from '../kit/life/lifetime'

/** A device with two cameras at the back and one in front. */
export class MemoryCameras implements CameraPlatform {
  cameras: CameraDescription[] = [
    { name: 'front', lensDirection: 'front' },
    { name: 'back', lensDirection: 'back' },
    { name: 'wide', lensDirection: 'back' },
  ]
  /** The names of the cameras that are on. */
  readonly on = new Set<string>()
  /** What the cameras were asked, such as "setFlashMode off". */
  calls: string[] = []
  /** The calls that fail. */
  refused: RegExp | undefined
  private starting = Promise.resolve()
  accelerate: (acceleration: Acceleration) => void = () => {}

  availableCameras = async () => this.cameras
  followOrientation = () => {}
  followAcceleration = (listener: typeof this.accelerate) => void (this.accelerate = listener)

  /** Cameras don't finish starting until the returned function is called. */
  holdStarts(): () => void {
    // A promise runs its function at once, so `go` is set before it can be called. Cameras opened
    // before this call don't wait for it.
    let go: () => void
    this.starting = new Promise((resolve) => (go = resolve))
    return () => go()
  }

  async open({ name }: CameraDescription, signal: AbortSignal): Promise<PlatformCamera> {
    await this.starting
    // Checked after the wait, with no further wait before `add`: of two opens held together, the
    // first gets the camera and the second fails.
    if (this.on.size > 0) throw new Error('Another camera is on.')
    this.on.add(name)
    // The end of the signal is what turns the camera off and makes room for the next.
    onEnd(signal, () => this.on.delete(name))
    return {
      preview: {} as HTMLVideoElement,
      zoomRange: { min: 1, max: 4, step: 0 },
      exposureOffsetRange: { min: -1, max: 1, step: 0.6 },
      exposurePointSupported: true,
      focusPointSupported: true,
      setFlashMode: (mode) => this.record(`setFlashMode ${mode}`),
      setExposureMode: (mode) => this.record(`setExposureMode ${mode}`),
      setFocusMode: (mode) => this.record(`setFocusMode ${mode}`),
      setPoint: ({ x, y }) => this.record(`setPoint ${x} ${y}`),
      setExposureOffset: (offset) => this.record(`setExposureOffset ${offset}`),
      setZoomLevel: (level) => this.record(`setZoomLevel ${level}`),
      onLost: () => {},
      pausePreview: () => {},
      resumePreview: async () => {},
      // A refused call rejects before there is a picture. Otherwise the blob holds the camera's
      // name, which tells a test who took it.
      takePicture: (held) => this.record(`takePicture ${held}`).then(() => new Blob([name])),
    }
  }

  private async record(call: string): Promise<void> {
    // Noted before the refusal, so failed calls are listed too.
    this.calls.push(call)
    if (this.refused?.test(call)) throw new Error(`${call} is refused.`)
  }
}
