import type { DownloadOptions } from './services/host_files'

/** How long a download may stand still. One that moves may take any time. */
const patience = 30_000

/** The server doesn't have the file, or no longer. Any other failure may pass. */
export class FileLost extends Error {}

interface FetchOptions extends Pick<RequestInit, 'cache' | 'credentials'> {
  onProgress?: DownloadOptions['onProgress'] | undefined
  signal?: AbortSignal | undefined
}

/** The bytes behind an address, as they come. The stream fails when they break off. */
export async function fetchStream(
  url: string,
  options: FetchOptions = {},
): Promise<ReadableStream<Uint8Array>> {
  if (!/^https?:\/\//i.test(url)) throw new Error(`"${url}" is no address of a file.`)
  return (await open(url, { cache: 'no-store', ...options })).bytes
}

/**
 * The whole file behind an address, such as a picture that is shown already. The browser may have
 * kept it for a page that may not read it; then it is asked for anew.
 */
export async function fetchBlob(url: string, options: FetchOptions = {}): Promise<Blob> {
  const { bytes, type } = await open(url, options).catch((error) => {
    if (options.cache || !(error instanceof TypeError)) throw error
    return open(url, { ...options, cache: 'reload' })
  })
  const blob = await new Response(bytes).blob()
  return blob.slice(0, blob.size, type)
}

async function open(url: string, { onProgress, signal, ...request }: FetchOptions) {
  // "" would be the app's own page
  if (url === '') throw new Error('There is no address.')
  const silence = new AbortController()
  const wait = () => setTimeout(() => silence.abort(), patience)
  let timer = wait()
  const response = await fetch(url, {
    ...request,
    signal: AbortSignal.any(signal ? [signal, silence.signal] : [silence.signal]),
  })
  const { ok, status } = response
  if (!ok || !response.body) {
    throw new (status === 404 || status === 410 ? FileLost : Error)(`${url} answered ${status}.`)
  }
  const total = Number(response.headers.get('Content-Length')) || undefined
  let received = 0
  const bytes = response.body.pipeThrough(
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
  return { bytes, type: response.headers.get('Content-Type') ?? '' }
}
