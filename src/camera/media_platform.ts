import { onEnd } from '../kit/life/lifetime'
import type {
  CameraDescription,
  CameraPlatform,
  DeviceOrientation,
  LensDirection,
} from './camera_platform'
import { MediaCamera } from './media_camera'

/** The cameras and sensors as every Chromium has them, also a native host's web view. */
export const mediaPlatform: CameraPlatform = {
  async availableCameras() {
    const cameras = await listCameras()
    if (cameras.every(({ name }) => name !== '')) return cameras
    // a web view keeps its cameras to itself until one is on
    const stream = await navigator.mediaDevices.getUserMedia({ video: true })
    return listCameras().finally(() => stop(stream))
  },

  async open({ name, lensDirection }, signal) {
    const stream = await navigator.mediaDevices.getUserMedia({
      video: { deviceId: { exact: name }, width: 1920, height: 1080 },
    })
    const preview = document.createElement('video')
    preview.muted = true
    preview.playsInline = true
    preview.srcObject = stream
    onEnd(signal, () => {
      stop(stream)
      // also ends the wait for a first frame that never comes
      preview.pause()
    })
    signal.throwIfAborted()
    await preview.play()
    const [track] = stream.getVideoTracks()
    if (!track) throw new Error('The camera gives no picture.')
    return new MediaCamera(track, preview, lensDirection === 'front')
  },

  followOrientation(listener, signal) {
    const tell = () => listener(screenOrientation())
    window.addEventListener('resize', tell, { signal })
    screen.orientation.addEventListener('change', tell, { signal })
    tell()
  },

  followAcceleration(listener, signal) {
    const tell = ({ accelerationIncludingGravity: pull }: DeviceMotionEvent) =>
      listener({ x: pull?.x ?? 0, y: pull?.y ?? 0, z: pull?.z ?? 0 })
    window.addEventListener('devicemotion', tell, { signal })
  },
}

function stop(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop()
}

async function listCameras(): Promise<CameraDescription[]> {
  const devices = await navigator.mediaDevices.enumerateDevices()
  return devices
    .filter((device): device is InputDeviceInfo => device.kind === 'videoinput')
    .map((device) => ({ name: device.deviceId, lensDirection: lensOf(device) }))
}

function lensOf(device: InputDeviceInfo): LensDirection {
  const [facing] = device.getCapabilities().facingMode ?? []
  if (facing === 'user') return 'front'
  return facing === 'environment' ? 'back' : 'external'
}

/** The app's own shape decides: a window need not have that of its monitor. */
function screenOrientation(): DeviceOrientation {
  const { type } = screen.orientation
  if (window.innerWidth > window.innerHeight) {
    return type === 'landscape-secondary' ? 'landscapeRight' : 'landscapeLeft'
  }
  return type === 'portrait-secondary' ? 'portraitDown' : 'portraitUp'
}
