import {
  AudioSample,
  AudioSampleSource,
  canEncodeVideo,
  CanvasSource,
  getFirstEncodableAudioCodec,
  Mp4OutputFormat,
  Output,
  Quality,
  StreamTarget,
} from 'mediabunny'
import { onEnd } from '../../../kit/life/lifetime'
import type { FilmPainter, ScreenRecordEnd } from '../../services/host_recorders'
import type { Finish } from './browser_recorder'
import { GrowingFile } from './growing_file'
import { microphone } from './microphone'

export type OnFilmEnd = (reason?: ScreenRecordEnd) => void

/** As many pixels as every encoder takes. */
const [longSide, shortSide] = [1280, 720]
/** In milliseconds. */
const pictureGap = 66
const pictureQuality = new Quality({ bitrate: 1_500_000 })
const voiceQuality = new Quality({ bitrate: 96_000 })
/** Of H.264, the encoders of tablets may know no more than the baseline. */
const pictureCodecs = [
  { codec: 'avc', fullCodecString: 'avc1.42E01F' },
  { codec: 'vp9' },
  { codec: 'av1' },
] as const

/**
 * Films what `paint` paints, with the microphone's sound, as MP4. `onFilmEnd`: the film has ended by
 * itself, and `Finish` gives what there is.
 */
export async function recordFilm(
  paint: FilmPainter,
  onFilmEnd: OnFilmEnd,
  signal: AbortSignal,
): Promise<Finish> {
  const track = await microphone(signal)
  const pen = filmSheet()
  const pictures = new CanvasSource(pen.canvas, await pictureEncoding(pen.canvas))
  const sounds = new AudioSampleSource(await voiceEncoding(track))
  const file = new GrowingFile('video/mp4')
  const output = new Output({
    format: new Mp4OutputFormat({ fastStart: false }),
    target: new StreamTarget(file.stream, { chunked: true, chunkSize: 2 ** 20 }),
  })
  output.addVideoTrack(pictures)
  output.addAudioTrack(sounds)
  await output.start()
  const over = new AbortController()
  onEnd(signal, () => {
    over.abort()
    if (output.state === 'started') void output.cancel()
  })
  // ten seconds of sound wait for a busy page
  const { readable } = new MediaStreamTrackProcessor({ track, maxBufferSize: 1000 })
  const voice = readable.getReader()
  const { value: first } = await voice.read()
  if (!first) throw new Error('The microphone gives no sound.')

  const end = (reason?: ScreenRecordEnd) => {
    if (!over.signal.aborted) onFilmEnd(reason)
    over.abort()
  }
  track.addEventListener('ended', () => end('microphone'), { signal })
  const adding = Promise.all([
    addPictures(pictures, () => paint(pen), over.signal),
    addSounds(sounds, voice, first),
  ])
  adding.catch(() => end())
  return async () => {
    over.abort()
    await voice.cancel()
    await adding.catch(() => {})
    await output.finalize()
    return file.content
  }
}

/** Their times come from the clock: in an app in the background they are few, and the film stays in step. */
async function addPictures(
  pictures: CanvasSource,
  paint: () => void,
  over: AbortSignal,
): Promise<void> {
  const start = performance.now()
  while (!over.aborted) {
    paint()
    await pictures.add((performance.now() - start) / 1000)
    await new Promise((resolve) => setTimeout(resolve, pictureGap))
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

/** It keeps its size, also when the device is turned. */
function filmSheet(): CanvasRenderingContext2D {
  const canvas = document.createElement('canvas')
  const isWide = innerWidth > innerHeight
  canvas.width = isWide ? longSide : shortSide
  canvas.height = isWide ? shortSide : longSide
  const pen = canvas.getContext('2d', { alpha: false })
  if (!pen) throw new Error('The browser offers no canvas.')
  return pen
}

async function pictureEncoding({ width, height }: HTMLCanvasElement) {
  for (const kind of pictureCodecs) {
    const encoding = { ...kind, quality: pictureQuality, latencyMode: 'realtime' } as const
    if (await canEncodeVideo(kind.codec, { ...encoding, width, height })) return encoding
  }
  throw new Error('The browser can write no film.')
}

async function voiceEncoding(track: MediaStreamAudioTrack) {
  const { channelCount: numberOfChannels = 1, sampleRate = 48_000 } = track.getSettings()
  const quality = voiceQuality
  const wish = { numberOfChannels, sampleRate, quality }
  const codec = await getFirstEncodableAudioCodec(['aac', 'opus'], wish)
  if (!codec) throw new Error('The browser can write no sound.')
  return { codec, quality }
}
