/*
 * Keeps a device's files in a map from path to blob, which a test can fill or read directly. A
 * download takes its content from `remote` when the address is known there. Otherwise it waits in
 * `downloads` until the test finishes or fails it, or until its signal aborts. Content that
 * arrives is stored under the given path, while an `Error` is thrown to the caller and nothing is
 * stored.
 */
import type { DownloadOptions, HostFiles } from '../host/services/host_files'

/** A download that waits for the test to play it. */
export interface MemoryDownload {
  url: string
  progress(received: number, total?: number): void
  finish(content: string): void
  fail(): void
}

/** The files of `MemoryHost`. */
export class MemoryFiles implements HostFiles {
  readonly contents = new Map<string, Blob>()
  /** What lies at an address and comes at once. Any other download waits in `downloads`. */
  readonly remote = new Map<string, string | Error>()
  readonly downloads: MemoryDownload[] = []
  readonly shared: string[] = []

  roots = async () => ({ storage: '/storage', temporary: '/temporary' })
  makeDirectory = async () => {}
  exists = async (path: string) => this.contents.has(path)
  address = async (path: string) => `file://${path}`
  write = async (path: string, content: Blob) => void this.contents.set(path, content)
  remove = async (path: string) => void this.contents.delete(path)
  share = async (path: string) => void this.shared.push(path)

  /**
   * Directories exist just as beginnings of paths. The added slash keeps `/a` from listing
   * `/ab/x`, and files in deeper directories are listed too.
   */
  async list(directory: string) {
    const inside = [...this.contents].filter(([path]) => path.startsWith(`${directory}/`))
    return inside.map(([path, { size }]) => ({ path, size }))
  }

  async read(path: string): Promise<Blob> {
    const content = this.contents.get(path)
    if (!content) throw new Error(`There is no file ${path}.`)
    return content
  }

  async move(path: string, to: string): Promise<void> {
    // The read comes first, so a missing source throws before the target is touched.
    this.contents.set(to, await this.read(path))
    this.contents.delete(path)
  }

  async download(url: string, path: string, options: DownloadOptions = {}): Promise<void> {
    options.signal?.throwIfAborted()
    // An empty text in `remote` is content as well and must not wait, hence `??`.
    const content = this.remote.get(url) ?? (await this.played(url, options))
    if (content instanceof Error) throw content
    this.contents.set(path, new Blob([content]))
  }

  private played(url: string, { onProgress, signal }: DownloadOptions): Promise<string | Error> {
    // A failure also resolves, with an `Error` as its value, and `download` throws it just as one
    // from `remote`. The first of `finish`, `fail` and an abort decides, and later ones change
    // nothing.
    return new Promise((finish) => {
      const fail = () => finish(new Error(`${url} broke off.`))
      signal?.addEventListener('abort', fail)
      this.downloads.push({ url, finish, fail, progress: (got, all) => onProgress?.(got, all) })
    })
  }
}
