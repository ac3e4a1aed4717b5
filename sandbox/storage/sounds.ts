import type { ObjectStorage } from './object_storage'

const sampleRate = 24_000
const soundPath = /^sounds\/(\d{1,4})s\/(.+)\.mp3$/

/**
 * The address of an MP3 that plays so many whole seconds, and less than a tenth more. Each name has
 * a tune of its own. Nothing is made before somebody asks for it.
 */
export function soundAddress(
  storage: ObjectStorage,
  origin: string,
  name: string,
  seconds: number,
): string {
  return storage.address(origin, `sounds/${seconds}s/${name}.mp3`)
}

/** Puts the sound into the storage, if the path is one of these. */
export async function deliverSound(storage: ObjectStorage, path: string): Promise<void> {
  const [, seconds, name] = soundPath.exec(path) ?? []
  if (name === undefined || storage.find(path)) return
  storage.put(path, await makeSound(name, Number(seconds)), 'audio/mpeg')
}

async function makeSound(name: string, seconds: number): Promise<Buffer<ArrayBuffer>> {
  const encoder = await (await import('wasm-media-encoders')).createMp3Encoder()
  encoder.configure({ sampleRate, channels: 1, bitrate: 32 })
  const tune = Buffer.from(name)
  const parts: Uint8Array[] = []
  for (let beat = 0; beat < seconds * 2; beat++) {
    // the encoder writes its next result into the same memory
    parts.push(encoder.encode([note(tune.readUInt8(beat % tune.length))]).slice())
    // a long sound must not hold up the school's other answers
    if (beat % 20 === 19) await new Promise(setImmediate)
  }
  return Buffer.concat([...parts, encoder.finalize()])
}

/** Half a second of a soft bell, on one of the five steps of a pentatonic scale. */
function note(choice: number): Float32Array {
  const step = Math.floor((choice % 5) * 2.4)
  const turn = 2 * Math.PI * 392 * 2 ** (step / 12)
  return Float32Array.from({ length: sampleRate / 2 }, (_, sample) => {
    const time = sample / sampleRate
    return 0.25 * Math.min(1, time * 100) * Math.exp(-9 * time) * Math.sin(turn * time)
  })
}
