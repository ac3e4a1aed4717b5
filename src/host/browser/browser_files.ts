import type { DownloadOptions, HostFile, HostFiles, HostRoots } from '../services/host_files'
import { fetchStream } from '../fetch_stream'
import { handToUser } from './hand_to_user'

/** Where files grow until they are whole. */
const workshop = 'unfinished'

/** Files in the origin's private file system, beside those of the databases. */
export class BrowserFiles implements HostFiles {
  /** One window has the app, so what lies in the workshop at its start was given up. */
  private readonly tidied = directoryAt([])
    .then((root) => root.removeEntry(workshop, { recursive: true }))
    .catch(() => {})

  async roots(): Promise<HostRoots> {
    return { storage: '/storage', temporary: '/temporary' }
  }

  async makeDirectory(path: string): Promise<void> {
    await directoryAt(segmentsOf(path), true)
  }

  exists(path: string): Promise<boolean> {
    return this.read(path).then(
      () => true,
      () => false,
    )
  }

  async list(directory: string): Promise<HostFile[]> {
    const files: HostFile[] = []
    try {
      for await (const entry of (await directoryAt(segmentsOf(directory))).values()) {
        const path = `${directory}/${entry.name}`
        if (entry.kind === 'directory') files.push(...(await this.list(path)))
        else files.push(...(await entry.getFile().then(({ size }) => [{ path, size }], none)))
      }
    } catch {
      // the rest of this directory can't be read
    }
    return files
  }

  async read(path: string): Promise<File> {
    const { directory, name } = await placeOf(path)
    return (await directory.getFileHandle(name)).getFile()
  }

  async address(path: string, signal: AbortSignal): Promise<string> {
    const file = await this.read(path)
    signal.throwIfAborted()
    const address = URL.createObjectURL(file)
    signal.addEventListener('abort', () => URL.revokeObjectURL(address))
    return address
  }

  write(path: string, content: Blob): Promise<void> {
    const whole = new ReadableStream<Blob>({
      start(stream) {
        // in one piece, which the browser copies by itself: ten times as fast for a long film
        stream.enqueue(content)
        stream.close()
      },
    })
    return this.store(path, whole)
  }

  async download(url: string, path: string, options: DownloadOptions = {}): Promise<void> {
    await this.store(path, await fetchStream(url, options), options.signal)
  }

  async move(path: string, to: string): Promise<void> {
    const [from, target] = await Promise.all([placeOf(path), placeOf(to)])
    await moveFile(await from.directory.getFileHandle(from.name), target.directory, target.name)
  }

  async remove(path: string): Promise<void> {
    if (!(await this.exists(path))) return
    const { directory, name } = await placeOf(path)
    await directory.removeEntry(name)
  }

  /** Where the browser can't share such a file, it becomes a download. */
  async share(path: string): Promise<void> {
    const stored = await this.read(path)
    const name = path.slice(path.lastIndexOf('/') + 1)
    const file = new File([stored], name, { type: stored.type })
    try {
      await navigator.share({ files: [file] })
    } catch (error) {
      const hasChosenNobody = error instanceof DOMException && error.name === 'AbortError'
      if (!hasChosenNobody) handToUser(file, name)
    }
  }

  private async store(path: string, bytes: ReadableStream, signal?: AbortSignal): Promise<void> {
    await this.tidied
    const bench = await directoryAt([workshop], true)
    const draftName = crypto.randomUUID()
    const draft = await bench.getFileHandle(draftName, { create: true })
    try {
      await bytes.pipeTo(await draft.createWritable())
      const { directory, name } = await placeOf(path, true)
      signal?.throwIfAborted()
      await moveFile(draft, directory, name)
    } catch (error) {
      await bench.removeEntry(draftName).catch(() => {})
      throw error
    }
  }
}

/** Replaces a file that lies there. */
async function moveFile(
  file: FileSystemFileHandle,
  directory: FileSystemDirectoryHandle,
  name: string,
): Promise<void> {
  try {
    await file.move(directory, name)
  } catch (error) {
    // Chromium 109 moves no file onto another
    const isTaken = error instanceof DOMException && error.name === 'InvalidModificationError'
    if (!isTaken) throw error
    await directory.removeEntry(name)
    await file.move(directory, name)
  }
}

const none = () => []

/** The file system itself refuses "." and "..". */
function segmentsOf(path: string): string[] {
  return path.split('/').filter((segment) => segment !== '')
}

async function directoryAt(segments: string[], create = false): Promise<FileSystemDirectoryHandle> {
  let directory = await navigator.storage.getDirectory()
  for (const name of segments) directory = await directory.getDirectoryHandle(name, { create })
  return directory
}

async function placeOf(path: string, create = false) {
  const segments = segmentsOf(path)
  const name = segments.pop() ?? ''
  const directory = await directoryAt(segments, create)
  return { directory, name: await allowedName(directory, name) }
}

const escape = (sign: string) => `%${sign.charCodeAt(0).toString(16)}`

/** Chromium 109 refuses names that Windows would, such as "第1~3课.pdf". */
async function allowedName(directory: FileSystemDirectoryHandle, name: string): Promise<string> {
  const escaped = name.replace(/["*:<>?|~]|^ |^\.(?=\..)/g, escape)
  if (escaped === name) return name
  return directory.getFileHandle(name).then(
    () => name,
    (error) => (error instanceof TypeError ? escaped : name),
  )
}

// not in the standard types
declare global {
  interface FileSystemFileHandle {
    move(directory: FileSystemDirectoryHandle, name: string): Promise<void>
  }
}
