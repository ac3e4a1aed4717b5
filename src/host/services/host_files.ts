/**
 * The app's own files on the device. Paths are full paths below one of the roots. A file is
 * there whole or not at all: what fails leaves the path as it was.
 */
export interface HostFiles {
  roots(): Promise<HostRoots>
  /** With any missing parents. */
  makeDirectory(path: string): Promise<void>
  /** Whether a file lies there. */
  exists(path: string): Promise<boolean>
  /** The files of a directory's whole tree. What can't be read is left out. */
  list(directory: string): Promise<HostFile[]>
  /** Rejects when there is no such file. */
  read(path: string): Promise<Blob>
  /** For an `img`, `audio` or `video` element, for as long as `signal` lives. */
  address(path: string, signal: AbortSignal): Promise<string>
  /** Makes missing directories, as `download` does. */
  write(path: string, content: Blob): Promise<void>
  download(url: string, path: string, options?: DownloadOptions): Promise<void>
  /** Replaces a file that lies at `to`. */
  move(path: string, to: string): Promise<void>
  /** A file that is gone already is no error. */
  remove(path: string): Promise<void>
  /** Offers the file to other apps. */
  share(path: string): Promise<void>
}

export interface HostRoots {
  /** What lies here outlives the run. */
  storage: string
  /** The system may empty it. */
  temporary: string
}

export interface HostFile {
  path: string
  /** In bytes. */
  size: number
}

export interface DownloadOptions {
  /** In bytes. Not every server says how many there will be. */
  onProgress?: (received: number, total: number | undefined) => void
  /** Cancels the download, which then rejects. */
  signal?: AbortSignal
}
