import { type PictureUse, showPicture } from '../common/media/show_picture'
import { after, onEnd } from '../kit/life/lifetime'

/** In milliseconds: a picture or a stroke file that has not come by then has failed. */
const patience = 30_000

/** In place of a picture that is gone, with the proportions of a page on its side. */
const blankSheet = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="1000" height="500">' +
    '<rect width="1000" height="500" fill="#f5f7fa"/>' +
    '<text x="500" y="265" fill="#909399" font-size="40" text-anchor="middle">图片无法加载</text></svg>',
)}`

interface Fetch {
  readonly picture: Promise<HTMLImageElement | undefined>
  readonly wanted: AbortController
}

/**
 * By address: the user goes on without those of them that can't be loaded, and is not asked again. A
 * blank sheet takes their place.
 */
export const dispensablePictures = new Set<string>()

/** Loads the pictures of answers, some of them before they are shown. */
export class ZVBoardPictures {
  private ahead = new Map<string, Fetch>()
  /** These have failed when they were tried last. */
  private readonly failed = new Set<string>()
  private readonly use: PictureUse

  constructor(use: PictureUse = 'show') {
    this.use = use
  }

  /** Loads these one after another, and gives up what else was fetched ahead before. */
  fetchAhead(urls: readonly string[]): void {
    const before = this.ahead
    this.ahead = new Map()
    let previous: Promise<unknown> = Promise.resolve()
    for (const url of new Set(urls)) {
      const fetch = before.get(url) ?? this.fetchAfter(previous, url)
      before.delete(url)
      this.ahead.set(url, fetch)
      previous = fetch.picture
    }
    for (const { wanted } of before.values()) wanted.abort()
  }

  /** Ends when all that is fetched ahead is there, has failed or is given up. */
  async haveArrived(): Promise<void> {
    for (const { picture } of this.ahead.values()) await picture
  }

  /** What has failed is tried again at the next `take`, and not given up at once. */
  tryAgain(): void {
    this.failed.clear()
  }

  /** The places of those that have failed. */
  missingAmong(urls: readonly string[]): number[] {
    return urls.flatMap((url, index) => (this.failed.has(url) ? [index] : []))
  }

  /** All of them, one at a time. Undefined when one can't be loaded, or none is wanted any more. */
  async take(
    urls: readonly string[],
    signal: AbortSignal,
  ): Promise<HTMLImageElement[] | undefined> {
    const fetches = urls.map((url) => ({ url, ahead: this.claim(url, signal) }))
    const pictures: HTMLImageElement[] = []
    for (const { url, ahead } of fetches) {
      const picture =
        (await this.load(url, ahead, signal)) ??
        (dispensablePictures.has(url) ? await loadPicture(blankSheet, signal) : undefined)
      if (!picture) return undefined
      pictures.push(picture)
    }
    return pictures
  }

  private fetchAfter(previous: Promise<unknown>, url: string): Fetch {
    const wanted = new AbortController()
    return { wanted, picture: previous.then(() => loadPicture(url, wanted.signal, this.use)) }
  }

  private async load(
    url: string,
    ahead: Fetch | undefined,
    signal: AbortSignal,
  ): Promise<HTMLImageElement | undefined> {
    if (this.failed.has(url) && dispensablePictures.has(url)) return undefined
    const picture = await inTime(signal, async (waiting) => {
      onEnd(waiting, () => ahead?.wanted.abort())
      return (await ahead?.picture) ?? loadPicture(url, waiting, this.use)
    })
    if (picture) this.failed.delete(url)
    else if (!signal.aborted) this.failed.add(url)
    return picture
  }

  private claim(url: string, signal: AbortSignal): Fetch | undefined {
    const fetch = this.ahead.get(url)
    this.ahead.delete(url)
    if (fetch) onEnd(signal, () => fetch.wanted.abort())
    return fetch
  }
}

/** Undefined when the picture fails, does not come in time, or is not wanted any more. */
export function loadPicture(
  url: string,
  signal: AbortSignal,
  use: PictureUse = 'show',
): Promise<HTMLImageElement | undefined> {
  return inTime(signal, async (waiting) => {
    const image = new Image()
    // a picture that is put on the page is in the very next frame
    image.decoding = 'sync'
    image.alt = ''
    if (!(await showPicture(image, url, waiting, use))) return undefined
    // only for speed: a picture that can't be decoded ahead is decoded when it is drawn
    await image.decode().catch(() => {})
    return image
  })
}

/** What `load` gives, or undefined. Its signal is aborted only if it is given up before its end. */
export async function inTime<T>(
  signal: AbortSignal,
  load: (waiting: AbortSignal) => Promise<T | undefined>,
): Promise<T | undefined> {
  if (signal.aborted) return undefined
  const [waiting, ended] = [new AbortController(), new AbortController()]
  const givenUp = new Promise<undefined>((resolve) => {
    const giveUp = () => {
      waiting.abort()
      resolve(undefined)
    }
    signal.addEventListener('abort', giveUp, { signal: ended.signal })
    after(patience, giveUp, ended.signal)
  })
  try {
    return await Promise.race([load(waiting.signal), givenUp])
  } finally {
    ended.abort()
  }
}
