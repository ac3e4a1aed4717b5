import type { HostFiles } from '../../services/host_files'
import type { AudioRecordCalls } from '../../services/host_recorders'
import { BrowserRecorder } from './browser_recorder'
import { type OnFilmEnd, recordScreen } from './record_screen'
import { recordVoice } from './record_voice'

/** The browser's side of the two recorders' channels. */
export class BrowserRecorders {
  private readonly voice: BrowserRecorder
  private readonly screen: BrowserRecorder
  private readonly frame: Element

  constructor(files: HostFiles, frame: Element) {
    this.voice = new BrowserRecorder(files)
    this.screen = new BrowserRecorder(files)
    this.frame = frame
  }

  answerAudio(method: string, argument: unknown, onError: () => void): Promise<unknown> {
    if (method === 'stopRecord') return this.voice.stop()
    const [format, path] = argument as AudioRecordCalls['startRecord']['argument']
    return this.voice.start(path, (signal) => recordVoice(format.mSampleRate, onError, signal))
  }

  answerScreen(method: string, argument: unknown, onEnd: OnFilmEnd): Promise<unknown> {
    if (method === 'stopRecord') return this.screen.stop()
    const begin = (signal: AbortSignal) => recordScreen(this.frame, onEnd, signal)
    return this.screen.start(argument as string, begin)
  }
}
