import type { HostPackages } from '../host'

/** Packages are held by the browser until the page ends; their paths are its addresses for them. */
export class BrowserPackages implements HostPackages {
  private readonly fileNames = new Map<string, string>()

  async download(
    url: string,
    fileName: string,
    onProgress: (received: number, total: number | undefined) => void,
  ): Promise<string> {
    const response = await fetch(url)
    if (!response.ok || !response.body) throw new Error(`${url} answered ${response.status}.`)
    const total = Number(response.headers.get('Content-Length')) || undefined
    let received = 0
    const counted = response.body.pipeThrough(
      new TransformStream<Uint8Array, Uint8Array>({
        transform(chunk, controller) {
          received += chunk.length
          onProgress(received, total)
          controller.enqueue(chunk)
        },
      }),
    )
    const path = URL.createObjectURL(await new Response(counted).blob())
    this.fileNames.set(path, fileName)
    return path
  }

  /** A browser can't install packages. It saves the file where the user finds it. */
  async install(path: string): Promise<void> {
    const link = document.createElement('a')
    link.href = path
    link.download = this.fileNames.get(path) ?? ''
    link.click()
  }

  async remove(path: string): Promise<void> {
    URL.revokeObjectURL(path)
    this.fileNames.delete(path)
  }
}
