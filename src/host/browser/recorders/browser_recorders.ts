import { onEnd } from '../../../kit/life/lifetime'
import type { HostFiles } from '../../services/host_files'
import type { AudioRecordCalls, FilmPainter } from '../../services/host_recorders'
import { BrowserRecorder } from './browser_recorder'
import { type FilmedPage, type OnFilmEnd, openWriter, recordFilm } from './record_film'
import { recordVoice } from './record_voice'

/** The browser's side of the two recorders' channels. */
export class BrowserRecorders {
  private readonly voice: BrowserRecorder
  private readonly screen: BrowserRecorder
  /** Those that are open, the topmost last. */
  private readonly pages = new Set<FilmedPage>()

  constructor(files: HostFiles) {
    this.voice = new BrowserRecorder(files)
    this.screen = new BrowserRecorder(files)
  }

  answerAudio(method: string, argument: unknown, onError: () => void): Promise<unknown> {
    if (method === 'stopRecord') return this.voice.stop()
    const [format, path] = argument as AudioRecordCalls['startRecord']['argument']
    return this.voice.start(path, (signal) => recordVoice(format.mSampleRate, onError, signal))
  }

  async films(paint: FilmPainter, signal: AbortSignal): Promise<void> {
    // already now: by the time of a recording the server may have another build
    const page = { paint, signal, writer: openWriter(signal) }
    this.pages.add(page)
    onEnd(signal, () => this.pages.delete(page))
  }

  answerScreen(method: string, argument: unknown, onFilmEnd: OnFilmEnd): Promise<unknown> {
    if (method === 'stopRecord') return this.screen.stop()
    return this.screen.start(argument as string, async (signal) => {
      const page = [...this.pages].at(-1)
      if (!page) throw new Error('No page has said what to film.')
      // perhaps there was no network for its code
      if (page.writer.signal.aborted) page.writer = openWriter(page.signal)
      return recordFilm(page, onFilmEnd, signal)
    })
  }
}
