import { onEnd } from '../../../kit/life/lifetime'
import type { HostFiles } from '../../services/host_files'
import type { AudioRecordCalls, FilmPainter } from '../../services/host_recorders'
import { BrowserRecorder } from './browser_recorder'
import type { OnFilmEnd } from './record_film'
import { recordVoice } from './record_voice'

/** With the code that writes films, of which the first screen has no need. */
const filmCode = () => import('./record_film')

/** The browser's side of the two recorders' channels. */
export class BrowserRecorders {
  private readonly voice: BrowserRecorder
  private readonly screen: BrowserRecorder
  /** Of the pages that are open, the topmost last. */
  private readonly painters = new Set<FilmPainter>()

  constructor(files: HostFiles) {
    this.voice = new BrowserRecorder(files)
    this.screen = new BrowserRecorder(files)
  }

  answerAudio(method: string, argument: unknown, onError: () => void): Promise<unknown> {
    if (method === 'stopRecord') return this.voice.stop()
    const [format, path] = argument as AudioRecordCalls['startRecord']['argument']
    return this.voice.start(path, (signal) => recordVoice(format.mSampleRate, onError, signal))
  }

  /** Fetches the code too: by the time of a recording the server may have another build. */
  async films(paint: FilmPainter, signal: AbortSignal): Promise<void> {
    this.painters.add(paint)
    onEnd(signal, () => this.painters.delete(paint))
    await filmCode()
  }

  answerScreen(method: string, argument: unknown, onFilmEnd: OnFilmEnd): Promise<unknown> {
    if (method === 'stopRecord') return this.screen.stop()
    return this.screen.start(argument as string, async (signal) => {
      const paint = [...this.painters].at(-1)
      if (!paint) throw new Error('No page has said what to film.')
      return (await filmCode()).recordFilm(paint, onFilmEnd, signal)
    })
  }
}
