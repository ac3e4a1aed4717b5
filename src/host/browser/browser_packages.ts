import type { HostPackages } from '../host'
import { fetchStream } from '../fetch_stream'
import { handToUser } from './hand_to_user'

/** Packages are held by the browser until the page ends; their paths are their names. */
export class BrowserPackages implements HostPackages {
  private readonly packages = new Map<string, Blob>()

  async download(
    url: string,
    fileName: string,
    onProgress: (received: number, total: number | undefined) => void,
  ): Promise<string> {
    const bytes = await fetchStream(new URL(url, location.href).href, { onProgress })
    this.packages.set(fileName, await new Response(bytes).blob())
    return fileName
  }

  /** A browser can't install packages. It saves the file where the user finds it. */
  async install(path: string): Promise<void> {
    const file = this.packages.get(path)
    if (file) handToUser(file, path)
  }

  async remove(path: string): Promise<void> {
    this.packages.delete(path)
  }
}
