// Encodes one recording. It answers its order when it is ready, and the samples' end with the file.
import { createEncoder } from 'wasm-media-encoders'
// oxlint-disable-next-line import/default -- the bundler makes it
import encoderAddress from 'wasm-media-encoders/wasm/mp3?url'

export interface Mp3Order {
  sampleRate: number
  /** Brings the samples of one channel, and null at their end. */
  samples: MessagePort
}

addEventListener('message', ({ data }: MessageEvent<Mp3Order>) => {
  // the page hears of an error, but not of a rejection
  encode(data).catch(reportError)
})

async function encode({ sampleRate, samples }: Mp3Order): Promise<void> {
  const encoder = await createEncoder('audio/mpeg', encoderAddress)
  // with a constant rate a player knows the length from the file's size
  encoder.configure({ sampleRate, channels: 1, bitrate: 64 })
  const parts: Uint8Array<ArrayBuffer>[] = []
  samples.addEventListener('message', ({ data }: MessageEvent<Float32Array | null>) => {
    const part = data ? encoder.encode([data]) : encoder.finalize()
    // the encoder writes its next result into the same memory
    if (part.length > 0) parts.push(part.slice())
    if (!data) postMessage(new Blob(parts, { type: 'audio/mpeg' }))
  })
  samples.start()
  postMessage('ready')
}
