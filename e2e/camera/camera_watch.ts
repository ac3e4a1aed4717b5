import type { App } from '../pages/app'

declare const window: Window & { tracks: MediaStreamTrack[]; startCamera?: () => void }

/** Keeps an eye on the cameras of the running app. `isHeld`: a start waits for `letStart`. */
export async function watchCameras(app: App, { isHeld = false } = {}) {
  const inside = await app.inside()
  await inside.evaluate((_, isHeld) => {
    const { mediaDevices } = navigator
    const open = mediaDevices.getUserMedia.bind(mediaDevices)
    window.tracks = []
    mediaDevices.getUserMedia = async (wishes) => {
      const stream = await open(wishes)
      window.tracks.push(...stream.getTracks())
      if (isHeld) await new Promise<void>((resolve) => (window.startCamera = resolve))
      return stream
    }
  }, isHeld)
  return {
    /** Of every camera that was started: "live" or "ended". */
    states: () => inside.evaluate(() => window.tracks.map((track) => track.readyState)),
    /** As when the cable is pulled, or another app takes the camera. */
    takeAway: () => inside.evaluate(() => window.tracks.at(-1)?.dispatchEvent(new Event('ended'))),
    letStart: () => inside.evaluate(() => window.startCamera?.()),
  }
}
