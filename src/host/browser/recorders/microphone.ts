/*
 * Opens the microphone for as long as a signal lasts.
 */
import { onEnd } from '../../../kit/life/lifetime'

/** It is switched off when `signal` ends. */
export async function microphone(signal: AbortSignal): Promise<MediaStreamAudioTrack> {
  const [track] = (await navigator.mediaDevices.getUserMedia({ audio: true })).getAudioTracks()
  if (!track) throw new Error('The microphone has no track.')
  onEnd(signal, () => track.stop())
  // The signal may have ended during the browser's question; then the caller gets an error, no
  // track.
  signal.throwIfAborted()
  return track
}
