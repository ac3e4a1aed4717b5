// Writes the films of one page, one after another. Its order and each message get one answer.
import {
  AudioSample,
  AudioSampleSource,
  canEncodeVideo,
  getFirstEncodableAudioCodec,
  Mp4OutputFormat,
  Output,
  Quality,
  StreamTarget,
  VideoSample,
  VideoSampleSource,
} from 'mediabunny'
import { GrowingFile } from './growing_file'

export interface FilmOrder {
  numberOfChannels: number
  sampleRate: number
  width: number
  height: number
  /** Brings the voice, then the pictures, and "end" at their end. */
  port: MessagePort
}

export type FilmPart = ReadableStream<AudioData> | VideoFrame | 'end'

/** The film is ready for the next picture, or whole, or can't go on. */
export type FilmAnswer = 'ready' | Blob | 'failed'

const pictureQuality = new Quality({ bitrate: 1_500_000 })
const voiceQuality = new Quality({ bitrate: 96_000 })
/** Of H.264, the encoders of tablets may know no more than the baseline. */
const pictureCodecs = [
  { codec: 'avc', fullCodecString: 'avc1.42E01F' },
  { codec: 'vp9' },
  { codec: 'av1' },
] as const

addEventListener('message', ({ data: order }: MessageEvent<FilmOrder>) => {
  const { port } = order
  const film = new Film()
  const answer = async (step: Promise<FilmAnswer>) =>
    port.postMessage(await step.catch((): FilmAnswer => 'failed'))
  port.addEventListener('message', ({ data }: MessageEvent<FilmPart>) => {
    if (data === 'end') void answer(film.end())
    else void answer(data instanceof VideoFrame ? film.add(data) : film.listen(data))
  })
  port.start()
  void answer(film.begin(order))
})

class Film {
  private readonly file = new GrowingFile('video/mp4')
  private readonly output = new Output({
    format: new Mp4OutputFormat({ fastStart: false }),
    target: new StreamTarget(this.file.stream, { chunked: true, chunkSize: 2 ** 20 }),
  })
  private pictures: VideoSampleSource | undefined
  private sounds: AudioSampleSource | undefined
  private sound = Promise.resolve()
  private isMute = false

  async begin(order: FilmOrder): Promise<FilmAnswer> {
    this.pictures = new VideoSampleSource(await pictureEncoding(order))
    this.sounds = new AudioSampleSource(await voiceEncoding(order))
    this.output.addVideoTrack(this.pictures)
    this.output.addAudioTrack(this.sounds)
    await this.output.start()
    return 'ready'
  }

  /** Ends with the first sound. */
  async listen(stream: ReadableStream<AudioData>): Promise<FilmAnswer> {
    const voice = stream.getReader()
    const { value: first } = await voice.read()
    if (!first || !this.sounds) return 'failed'
    this.sound = addSounds(this.sounds, voice, first)
    this.sound.catch(() => (this.isMute = true))
    return 'ready'
  }

  async add(picture: VideoFrame): Promise<FilmAnswer> {
    const sample = new VideoSample(picture)
    await this.pictures?.add(sample).finally(() => sample.close())
    // nobody should explain a question to the end without being heard
    return this.isMute ? 'failed' : 'ready'
  }

  /** After the microphone was switched off. */
  async end(): Promise<FilmAnswer> {
    await this.sound
    await this.output.finalize()
    return this.file.content
  }
}

/** Where the microphone was silenced meanwhile, silence fills the gap. */
async function addSounds(
  sounds: AudioSampleSource,
  voice: ReadableStreamDefaultReader<AudioData>,
  first: AudioData,
): Promise<void> {
  const start = first.timestamp
  for (let data: AudioData | undefined = first; data; data = (await voice.read()).value) {
    const sample = new AudioSample(data)
    sample.setTimestamp((data.timestamp - start) / 1e6)
    await sounds.add(sample)
    sample.close()
  }
}

async function pictureEncoding({ width, height }: Pick<FilmOrder, 'width' | 'height'>) {
  for (const kind of pictureCodecs) {
    const encoding = { ...kind, quality: pictureQuality, latencyMode: 'realtime' } as const
    if (await canEncodeVideo(kind.codec, { ...encoding, width, height })) return encoding
  }
  throw new Error('The browser can write no film.')
}

async function voiceEncoding(order: Pick<FilmOrder, 'numberOfChannels' | 'sampleRate'>) {
  const { numberOfChannels, sampleRate } = order
  const quality = voiceQuality
  const wish = { numberOfChannels, sampleRate, quality }
  const codec = await getFirstEncodableAudioCodec(['aac', 'opus'], wish)
  if (!codec) throw new Error('The browser can write no sound.')
  return { codec, quality }
}
