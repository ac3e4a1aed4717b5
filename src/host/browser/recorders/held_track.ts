import { onEnd } from '../../../kit/life/lifetime'

/** The one track of a stream. Its source is switched off when `signal` ends. */
export function heldTrack(stream: MediaStream, signal: AbortSignal): MediaStreamTrack {
  const [track] = stream.getTracks()
  if (!track) throw new Error('The stream has no track.')
  onEnd(signal, () => track.stop())
  signal.throwIfAborted()
  return track
}

export async function microphone(signal: AbortSignal): Promise<MediaStreamTrack> {
  return heldTrack(await navigator.mediaDevices.getUserMedia({ audio: true }), signal)
}
