import { onEnd } from '../../../kit/life/lifetime'
import type { HostFiles } from '../../services/host_files'
import { refuses } from '../browser_refusals'

/** Ends a recording and gives its content. */
export type Finish = () => Promise<Blob>

/** Starts a recording. Whatever it takes of the device it gives back when `signal` ends. */
type Begin = (signal: AbortSignal) => Promise<Finish>

interface Recording {
  path: string
  life: AbortController
  /** Absent while it starts. */
  finish?: Finish
}

/** A start waits for the browser's questions and its devices, and neither need ever answer. */
const patience = 30_000
const slowStop = 3000

/** What both recorders do in a browser: one recording at a time, which becomes a file. */
export class BrowserRecorder {
  private recording: Recording | undefined
  private readonly files: HostFiles

  constructor(files: HostFiles) {
    this.files = files
  }

  async start(path: string, begin: Begin): Promise<boolean> {
    if (this.recording || refuses('recording')) return false
    const life = new AbortController()
    const recording: Recording = { path, life }
    this.recording = recording
    const givenUp = new Promise<never>((_, reject) => onEnd(life.signal, reject))
    const timer = setTimeout(() => life.abort(), patience)
    try {
      recording.finish = await Promise.race([begin(life.signal), givenUp])
      return true
    } catch {
      if (this.recording === recording) this.recording = undefined
      life.abort()
      return false
    } finally {
      clearTimeout(timer)
    }
  }

  /** A recording that is still starting is given up at once. */
  async stop(): Promise<string | undefined> {
    const { recording } = this
    this.recording = undefined
    if (!recording?.finish) {
      recording?.life.abort()
      return undefined
    }
    try {
      const content = await recording.finish().finally(() => recording.life.abort())
      if (refuses('quickStop')) await new Promise((done) => setTimeout(done, slowStop))
      if (content.size === 0 || refuses('recordedFile')) return undefined
      await this.files.write(recording.path, content)
      return recording.path
    } catch {
      return undefined
    }
  }
}
