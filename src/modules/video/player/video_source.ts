import type { Fragment } from 'hls.js'
import { host } from '../../../host/current_host'
import { every, onEnd } from '../../../kit/life/lifetime'

/**
 * Gives the element an address, a stream or a file of the device for as long as `signal` lives.
 * What goes wrong later is an "error" of the element, whichever it is.
 */
export async function setVideoSource(
  video: HTMLVideoElement,
  url: string,
  signal: AbortSignal,
): Promise<void> {
  onEnd(signal, () => {
    video.removeAttribute('src')
    video.load()
  })
  if (/\.m3u8($|[?#])/i.test(url)) await setStream(video, url, signal)
  else await setFile(video, url, signal)
}

async function setFile(video: HTMLVideoElement, url: string, signal: AbortSignal): Promise<void> {
  const address = /^(https?|blob):/i.test(url) ? url : await host().files.address(url, signal)
  if (!signal.aborted) video.src = address
}

async function setStream(video: HTMLVideoElement, url: string, signal: AbortSignal): Promise<void> {
  const { default: Hls } = await import('hls.js')
  if (signal.aborted) return
  // the app's policy lets no worker be made from a text
  const stream = new Hls({ enableWorker: false })
  onEnd(signal, () => stream.destroy())
  stream.on(Hls.Events.ERROR, (_, { fatal }) => fatal && video.dispatchEvent(new Event('error')))
  let part: Fragment | undefined
  stream.on(Hls.Events.FRAG_LOADING, (_, { frag }) => (part = frag))
  tellProgress(video, () => part?.stats.loaded ?? 0, signal)
  stream.loadSource(url)
  stream.attachMedia(video)
}

/** The element itself hears of a part of the stream only when that is whole. */
function tellProgress(video: HTMLVideoElement, loadedNow: () => number, signal: AbortSignal): void {
  let loaded = 0
  const look = () => {
    const now = loadedNow()
    if (now !== loaded) video.dispatchEvent(new Event('progress'))
    loaded = now
  }
  every(1000, look, signal)
}
