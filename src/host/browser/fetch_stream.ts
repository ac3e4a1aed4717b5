import type { DownloadOptions } from '../services/host_files'

/** How long a download may stand still. One that moves may take any time. */
const patience = 30_000

/** The bytes behind an address, as they come. The stream fails when they break off. */
export async function fetchStream(
  url: string,
  { onProgress, signal }: DownloadOptions,
): Promise<ReadableStream<Uint8Array>> {
  // "" would be the app's own page
  if (!/^https?:\/\//i.test(url)) throw new Error(`"${url}" is no address of a file.`)
  const silence = new AbortController()
  const wait = () => setTimeout(() => silence.abort(), patience)
  let timer = wait()
  const response = await fetch(url, {
    signal: AbortSignal.any(signal ? [signal, silence.signal] : [silence.signal]),
    cache: 'no-store',
  })
  if (!response.ok || !response.body) throw new Error(`${url} answered ${response.status}.`)
  const total = Number(response.headers.get('Content-Length')) || undefined
  let received = 0
  return response.body.pipeThrough(
    new TransformStream<Uint8Array, Uint8Array>({
      transform(chunk, controller) {
        clearTimeout(timer)
        timer = wait()
        received += chunk.length
        // a compressed file has more bytes than were announced
        onProgress?.(received, total && Math.max(total, received))
        controller.enqueue(chunk)
      },
      flush: () => clearTimeout(timer),
    }),
  )
}
