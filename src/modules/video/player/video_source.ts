import type { LoadPolicy } from 'hls.js'
import { host } from '../../../host/current_host'
import { onEnd } from '../../../kit/life/lifetime'

/** A slow school network is no reason to break a download off. */
const patience = { maxTimeToFirstByteMs: 60_000, maxLoadTimeMs: 600_000 }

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
  const address =
    isRemote(url) || /^blob:/i.test(url) ? url : await host().files.address(url, signal)
  if (!signal.aborted) video.src = address
}

async function setStream(video: HTMLVideoElement, url: string, signal: AbortSignal): Promise<void> {
  const { default: Hls } = await import('hls.js')
  if (signal.aborted) return
  const { manifestLoadPolicy, playlistLoadPolicy, fragLoadPolicy } = Hls.DefaultConfig
  const stream = new Hls({
    // the app's policy lets no worker be made from a text
    enableWorker: false,
    manifestLoadPolicy: unhurried(manifestLoadPolicy),
    playlistLoadPolicy: unhurried(playlistLoadPolicy),
    fragLoadPolicy: unhurried(fragLoadPolicy),
  })
  onEnd(signal, () => stream.destroy())
  stream.on(Hls.Events.ERROR, (_, { fatal }) => fatal && video.dispatchEvent(new Event('error')))
  stream.loadSource(url)
  stream.attachMedia(video)
}

function unhurried(policy: LoadPolicy): LoadPolicy {
  return { default: { ...policy.default, ...patience } }
}

/** Neither a file of the device nor one that the app holds. */
export function isRemote(url: string): boolean {
  return /^https?:/i.test(url)
}
