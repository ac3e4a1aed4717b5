import type { HostFiles } from '../../services/host_files'
import { refuses } from '../browser_refusals'

/** Ends a recording and gives its content. */
export type Finish = () => Promise<Blob>

/** Starts a recording. Whatever it takes of the device it gives back when `signal` ends. */
type Begin = (signal: AbortSignal) => Promise<Finish>

interface Recording {
  path: string
  life: AbortController
  begun: Promise<Finish>
}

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
    const recording = { path, life, begun: begin(life.signal) }
    this.recording = recording
    try {
      await recording.begun
      return true
    } catch {
      if (this.recording === recording) this.recording = undefined
      life.abort()
      return false
    }
  }

  /** Also ends a recording that is still starting. */
  async stop(): Promise<string | undefined> {
    const { recording } = this
    if (!recording) return undefined
    this.recording = undefined
    try {
      const content = await recording.begun
        .then((finish) => finish())
        .finally(() => recording.life.abort())
      if (refuses('quickStop')) await new Promise((done) => setTimeout(done, slowStop))
      if (content.size === 0 || refuses('recordedFile')) return undefined
      await this.files.write(recording.path, content)
      return recording.path
    } catch {
      return undefined
    }
  }
}
