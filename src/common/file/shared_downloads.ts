import type { DownloadOptions } from '../../host/services/host_files'

/** `progress` goes from 0 to 1, and is 1 only at the end. Without a known length it stays 0. */
export type OnDownload = (progress: number, success: boolean) => void

type Download = (options: Required<DownloadOptions>) => Promise<void>

interface Run<Subject> {
  subject: Subject
  cancel: AbortController
  listeners: OnDownload[]
  ended: Promise<boolean>
}

const almost = 0.9999

/** Downloads that go on without the screen that began them, one at a time for each key. */
export class SharedDownloads<Subject> {
  private readonly runs = new Map<string, Run<Subject>>()

  /** What is being downloaded now, in the order of the beginnings. */
  get subjects(): Subject[] {
    return [...this.runs.values()].map(({ subject }) => subject)
  }

  /** Begins the download unless it runs already. Completes with whether it has succeeded. */
  join(key: string, subject: Subject, listener: OnDownload, download: Download): Promise<boolean> {
    const run = this.runs.get(key) ?? this.begin(key, subject, download)
    run.listeners.push(listener)
    return run.ended
  }

  cancel(key: string): void {
    this.runs.get(key)?.cancel.abort()
    this.runs.delete(key)
  }

  private begin(key: string, subject: Subject, download: Download): Run<Subject> {
    const cancel = new AbortController()
    const listeners: OnDownload[] = []
    const tell: OnDownload = (...news) => {
      for (const listener of listeners) listener(...news)
    }
    const end = (success: boolean) => {
      // a cancelled run may have a successor by now
      if (!cancel.signal.aborted) this.runs.delete(key)
      tell(success ? 1 : 0, success)
      return success
    }
    const ended = download({
      signal: cancel.signal,
      onProgress: (received, total) => tell(total ? Math.min(received / total, almost) : 0, true),
    }).then(
      () => end(true),
      () => end(false),
    )
    const run = { subject, cancel, listeners, ended }
    this.runs.set(key, run)
    return run
  }
}
