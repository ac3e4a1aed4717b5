import type { ScreenRecordEnd } from '../../services/host_recorders'
import type { Finish } from './browser_recorder'
import { heldTrack, microphone } from './held_track'

// with avc1 the film breaks when the window changes its size
const mimeType = 'video/mp4;codecs=avc3.42E01E,opus'

export type OnFilmEnd = (reason?: ScreenRecordEnd) => void

/**
 * Films the app's frame in its tab, with the microphone's sound, as MP4. `onEnd`: the film has ended
 * by itself, and `Finish` gives what there is.
 */
export async function recordScreen(
  frame: Element,
  onEnd: OnFilmEnd,
  signal: AbortSignal,
): Promise<Finish> {
  // by itself the browser fits the film into the screen: a turned frame would become small
  const max = Math.max(screen.width, screen.height) * Math.max(devicePixelRatio, 1)
  const video = { frameRate: 30, width: { max }, height: { max } }
  // first, while the tap that allows it is fresh
  const wish = { video, preferCurrentTab: true }
  const picture = heldTrack(await navigator.mediaDevices.getDisplayMedia(wish), signal)
  // unlike a crop this films the frame upright, also while the top window shows it turned;
  // a user who chose another surface gets all of that
  const restricted = parent.RestrictionTarget?.fromElement(frame)
    .then((target) => picture.restrictTo?.(target))
    .catch(() => {})
  // the browser confirms it with a picture; a start must not wait for one without end
  await Promise.race([restricted, new Promise((resolve) => setTimeout(resolve, 2000))])

  const voice = await microphone(signal)
  if (picture.readyState === 'ended') throw new Error('The sharing has ended already.')
  const recorder = new MediaRecorder(new MediaStream([picture, voice]), { mimeType })
  const parts: Blob[] = []
  recorder.addEventListener('dataavailable', ({ data }) => parts.push(data))
  const stopped = new Promise((resolve) => recorder.addEventListener('stop', resolve))
  // without its last track the film ends there
  const end = (reason?: ScreenRecordEnd) => {
    picture.stop()
    voice.stop()
    onEnd(reason)
  }
  picture.addEventListener('ended', () => end('sharing'), { signal })
  voice.addEventListener('ended', () => end('microphone'), { signal })
  recorder.addEventListener('error', () => end(), { signal })
  // in parts, which the browser may keep on the disk
  recorder.start(1000)
  return async () => {
    recorder.stop()
    await stopped
    return new Blob(parts, { type: 'video/mp4' })
  }
}

// not in the standard types: only Chromium has them
declare global {
  interface Window {
    readonly RestrictionTarget?: { fromElement(element: Element): Promise<object> }
  }
  interface MediaStreamTrack {
    restrictTo?(target: object): Promise<void>
  }
}
