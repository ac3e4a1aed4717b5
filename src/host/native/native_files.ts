/*
 * Carries file operations to the native host: most are one call on the channel, while `read`
 * fetches the bytes from an address that the host serves. Downloads share one `progress` event, so
 * each has its own `run` id to tell its reports apart and to cancel it.
 */
import type { HostChannel } from '../host_channel'
import type { DownloadOptions, HostFile, HostFiles, HostRoots } from '../services/host_files'
import { dataAddress } from './data_address'
import type { NativeLink } from './native_link'

type Path = { path: string }

type FileCalls = {
  roots: { argument: undefined; answer: HostRoots }
  makeDirectory: { argument: Path; answer: void }
  exists: { argument: Path; answer: boolean }
  list: { argument: Path; answer: HostFile[] }
  write: { argument: Path & { content: string }; answer: void }
  download: { argument: Path & { run: string; url: string }; answer: void }
  cancel: { argument: { run: string }; answer: void }
  move: { argument: Path & { to: string }; answer: void }
  remove: { argument: Path; answer: void }
  share: { argument: Path; answer: void }
}

type FileEvents = { progress: { run: string; received: number; total?: number | null } }

/** The channel `files`. Their bytes don't come over it: the host serves them at an address. */
export class NativeFiles implements HostFiles {
  private readonly channel: HostChannel<FileCalls, FileEvents>

  constructor(link: NativeLink) {
    this.channel = link.channel('files')
  }

  roots = () => this.channel.invoke('roots')
  makeDirectory = (path: string) => this.channel.invoke('makeDirectory', { path })
  exists = (path: string) => this.channel.invoke('exists', { path })
  list = (path: string) => this.channel.invoke('list', { path })
  move = (path: string, to: string) => this.channel.invoke('move', { path, to })
  remove = (path: string) => this.channel.invoke('remove', { path })
  share = (path: string) => this.channel.invoke('share', { path })

  async address(path: string): Promise<string> {
    // Encodes each part but keeps the slashes: `/a b/c` becomes `/local-files/a%20b/c`. The path
    // must begin with a slash, or its first part would run into the prefix.
    return `/local-files${path.split('/').map(encodeURIComponent).join('/')}`
  }

  async read(path: string): Promise<Blob> {
    const response = await fetch(await this.address(path))
    if (!response.ok) throw new Error(`There is no file ${path}.`)
    return response.blob()
  }

  async write(path: string, content: Blob): Promise<void> {
    await this.channel.invoke('write', { path, content: await dataAddress(content) })
  }

  async download(url: string, path: string, options: DownloadOptions = {}): Promise<void> {
    const { onProgress, signal } = options
    // A signal that has already aborted fires no `abort` event, so the listener below would miss
    // it.
    signal?.throwIfAborted()
    const run = crypto.randomUUID()
    const running = new AbortController()
    // This only tells the host. The download's promise settles when the host answers the
    // `download` call.
    const cancel = () => void this.channel.invoke('cancel', { run })
    const report = (progress: FileEvents['progress']) => {
      // Reports of other downloads arrive here too. A `total` of null is passed on as `undefined`.
      if (progress.run === run) onProgress?.(progress.received, progress.total ?? undefined)
    }
    signal?.addEventListener('abort', cancel, { signal: running.signal })
    this.channel.on('progress', report, running.signal)
    try {
      await this.channel.invoke('download', { run, url, path })
    } finally {
      // Ends both the progress handler and the abort listener, on success and on failure; a later
      // abort of the caller's signal then sends no `cancel` for a finished run.
      running.abort()
    }
  }
}
