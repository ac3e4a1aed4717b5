import { onEnd } from '../../../kit/life/lifetime'
import type { FilmPainter, ScreenRecordEnd } from '../../services/host_recorders'
import type { Finish } from './browser_recorder'
import type { FilmAnswer, FilmOrder, FilmPart } from './film_worker'
import { microphone } from './microphone'

export type OnFilmEnd = (reason?: ScreenRecordEnd) => void

export interface FilmedPage {
  readonly paint: FilmPainter
  readonly signal: AbortSignal
  writer: FilmThread
}

/** Writes the films of one page, and ends with it, or when it fails. */
interface FilmThread {
  readonly worker: Worker
  readonly signal: AbortSignal
}

/** As many pixels as every encoder takes. */
const [longSide, shortSide] = [1280, 720]
/** In milliseconds. */
const pictureGap = 66
/** In milliseconds: a picture that is on its way to the film is still taken and given back to the browser. */
const lastPicture = 1000

export function openWriter(page: AbortSignal): FilmThread {
  const worker = new Worker(new URL('./film_worker.ts', import.meta.url), { type: 'module' })
  const life = new AbortController()
  onEnd(life.signal, () => setTimeout(() => worker.terminate(), lastPicture))
  onEnd(page, () => life.abort())
  worker.addEventListener('error', () => life.abort())
  return { worker, signal: life.signal }
}

/**
 * Films what a page paints, with the microphone's sound, as MP4. `onFilmEnd`: the film has ended by
 * itself, and `Finish` gives what there is.
 */
export async function recordFilm(
  page: FilmedPage,
  onFilmEnd: OnFilmEnd,
  signal: AbortSignal,
): Promise<Finish> {
  const track = await microphone(signal)
  const pen = filmSheet()
  const writer = new FilmWriter(page.writer)
  await writer.begin(track, pen.canvas)
  const start = performance.now()
  await writer.listen(track)

  const over = new AbortController()
  onEnd(signal, () => over.abort())
  const end = (reason?: ScreenRecordEnd) => {
    if (!over.signal.aborted) onFilmEnd(reason)
    over.abort()
  }
  track.addEventListener('ended', () => end('microphone'), { signal })
  const film = async () => {
    while (!over.signal.aborted) {
      page.paint(pen)
      // by the clock: in the background the pictures are few, and the film stays in step
      const timestamp = (performance.now() - start) * 1000
      await writer.add(new VideoFrame(pen.canvas, { timestamp }))
      await new Promise((resolve) => setTimeout(resolve, pictureGap))
    }
  }
  const filming = film().catch(() => end())
  return async () => {
    over.abort()
    await filming
    // what was said until now still arrives
    track.stop()
    return writer.end()
  }
}

/** The page's end of a film that is written on another thread. */
class FilmWriter {
  private readonly channel = new MessageChannel()
  private readonly thread: FilmThread

  constructor(thread: FilmThread) {
    this.thread = thread
    this.channel.port1.start()
  }

  async begin(track: MediaStreamAudioTrack, { width, height }: HTMLCanvasElement): Promise<void> {
    const { channelCount: numberOfChannels = 1, sampleRate = 48_000 } = track.getSettings()
    const { port2: port } = this.channel
    const order: FilmOrder = { numberOfChannels, sampleRate, width, height, port }
    await this.answerTo(() => this.thread.worker.postMessage(order, [port]))
  }

  /** Its sound is in the film from now on. */
  async listen(track: MediaStreamAudioTrack): Promise<void> {
    // ten seconds of it wait for a busy encoder
    const { readable } = new MediaStreamTrackProcessor({ track, maxBufferSize: 1000 })
    await this.send(readable, [readable])
  }

  /** Ends when the film is ready for the next one. */
  async add(picture: VideoFrame): Promise<void> {
    await this.send(picture, [picture]).finally(() => picture.close())
  }

  async end(): Promise<Blob> {
    const film = await this.send('end')
    if (film instanceof Blob) return film
    throw new Error('There is no film.')
  }

  private send(part: FilmPart, transfer: Transferable[] = []): Promise<FilmAnswer> {
    return this.answerTo(() => this.channel.port1.postMessage(part, transfer))
  }

  private async answerTo(send: () => void): Promise<FilmAnswer> {
    this.thread.signal.throwIfAborted()
    const waiting = new AbortController()
    const { signal } = waiting
    const answer = await new Promise<FilmAnswer>((resolve) => {
      const hear = ({ data }: MessageEvent<FilmAnswer>) => resolve(data)
      this.channel.port1.addEventListener('message', hear, { signal })
      this.thread.signal.addEventListener('abort', () => resolve('failed'), { signal })
      send()
    })
    waiting.abort()
    if (answer === 'failed') throw new Error('The film can’t go on.')
    return answer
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
