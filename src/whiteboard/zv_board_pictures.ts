/** Loads the pictures of answers, some of them before they are shown. */
export class ZVBoardPictures {
  private ahead = new Map<string, Promise<HTMLImageElement | undefined>>()

  /** Loads these one after another, and forgets what was fetched ahead before. */
  fetchAhead(urls: readonly string[]): void {
    const before = this.ahead
    this.ahead = new Map()
    let previous: Promise<unknown> = Promise.resolve()
    for (const url of urls) {
      const picture = before.get(url) ?? previous.then(() => loadPicture(url))
      this.ahead.set(url, picture)
      previous = picture
    }
  }

  /** Undefined when the picture can't be loaded, or is not wanted any more. */
  async take(url: string, signal: AbortSignal): Promise<HTMLImageElement | undefined> {
    if (signal.aborted) return undefined
    const picture = this.ahead.get(url)
    this.ahead.delete(url)
    return (await picture) ?? loadPicture(url, signal)
  }
}

async function loadPicture(
  url: string,
  signal?: AbortSignal,
): Promise<HTMLImageElement | undefined> {
  const image = new Image()
  // without it the page may show the picture but not export it
  image.crossOrigin = 'anonymous'
  // the browser shows the page before this one until the picture is ready, and never a gap
  image.decoding = 'sync'
  image.alt = ''
  const loaded = new Promise<boolean>((resolve) => {
    image.addEventListener('load', () => resolve(true))
    image.addEventListener('error', () => resolve(false))
  })
  signal?.addEventListener('abort', () => image.removeAttribute('src'))
  image.src = url
  if (!(await loaded)) return undefined
  // only for speed: a picture that can't be decoded ahead is decoded when it is drawn
  await image.decode().catch(() => {})
  return image
}
