import { onEnd } from '../../../kit/life/lifetime'
import type { Finish } from './browser_recorder'
import { microphone } from './microphone'
import type { Mp3Order } from './mp3_worker'
// oxlint-disable-next-line import/default -- the bundler makes it
import workletAddress from './voice_worklet?worker&url'

/**
 * Records the microphone as MP3, which no browser writes by itself. The samples go from the sound's
 * thread straight to the encoder's, so a busy page loses none.
 */
export async function recordVoice(
  sampleRate: number,
  onError: () => void,
  signal: AbortSignal,
): Promise<Finish> {
  const track = await microphone(signal)
  const context = new AudioContext({ sampleRate })
  onEnd(signal, () => void context.close())
  await context.audioWorklet.addModule(workletAddress)
  const tap = new AudioWorkletNode(context, 'voice', {
    numberOfOutputs: 0,
    channelCount: 1,
    channelCountMode: 'explicit',
  })

  const encoder = new Worker(new URL('./mp3_worker.ts', import.meta.url), { type: 'module' })
  onEnd(signal, () => encoder.terminate())
  const { port1: samplesIn, port2: samples } = new MessageChannel()
  tap.port.postMessage('begin', [samplesIn])
  encoder.postMessage({ sampleRate, samples } satisfies Mp3Order, [samples])
  await nextMessage(encoder)

  const content = nextMessage<Blob>(encoder)
  content.catch(onError)
  track.addEventListener('ended', onError, { signal })
  context.createMediaStreamSource(new MediaStream([track])).connect(tap)
  return () => {
    tap.port.postMessage('end', [])
    return content
  }
}

function nextMessage<T>(worker: Worker): Promise<T> {
  return new Promise((resolve, reject) => {
    worker.addEventListener('message', ({ data }: MessageEvent<T>) => resolve(data), { once: true })
    worker.addEventListener('error', () => reject(new Error('The encoder has failed.')))
  })
}
