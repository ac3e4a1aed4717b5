import { fetchBlob } from '../../host/fetch_stream'

/** `read`: the page also puts the picture into a file of its own. */
export type PictureUse = 'show' | 'read'

/** Whether the app may read the files of a storage, by its origin, as soon as one has told. */
const opennesses = new Map<string, boolean>()

/**
 * Gives an element its picture; every picture from a storage comes through here. Answers whether it is there.
 *
 * A storage says only to those who ask that their page may read the file. If one element didn't ask, the
 * browser would keep that answer, and could neither save the picture nor draw on it afterwards.
 */
export async function showPicture(
  image: HTMLImageElement,
  address: string,
  signal: AbortSignal,
  use: PictureUse = 'show',
): Promise<boolean> {
  const [storage] = /^https?:\/\/[^/]+/i.exec(address) ?? []
  const isOpen = storage && opennesses.get(storage)
  if (isOpen === false && use === 'show') return load(image, address, null, signal)
  if (await load(image, address, 'anonymous', signal)) {
    if (storage) opennesses.set(storage, true)
    return true
  }
  if (!storage || signal.aborted) return false
  if (await renew(address, signal)) return load(image, address, 'anonymous', signal)
  if (isOpen || use === 'read' || !(await load(image, address, null, signal))) return false
  opennesses.set(storage, false)
  return true
}

/** Whether a picture can be shown, also one that the app may not read: the network is there then. */
export function canBeShown(address: string, signal: AbortSignal): Promise<boolean> {
  return load(new Image(), address, null, signal)
}

/** In place of an answer that the browser has kept from somebody who didn't ask. */
function renew(address: string, signal: AbortSignal): Promise<boolean> {
  return fetchBlob(address, { cache: 'reload', signal }).then(
    () => true,
    () => false,
  )
}

async function load(
  image: HTMLImageElement,
  address: string,
  crossOrigin: 'anonymous' | null,
  signal: AbortSignal,
): Promise<boolean> {
  if (signal.aborted) return false
  const ended = new AbortController()
  const hasCome = await new Promise<boolean>((resolve) => {
    const until = { signal: ended.signal }
    image.addEventListener('load', () => resolve(true), until)
    image.addEventListener('error', () => resolve(false), until)
    const giveUp = () => {
      resolve(false)
      // while one element waits for an address, the browser lets all others wait for the same reply
      // (emptied, not removed: an element that loses its address is never freed)
      image.src = ''
    }
    signal.addEventListener('abort', giveUp, until)
    image.crossOrigin = crossOrigin
    image.src = address
  })
  ended.abort()
  return hasCome
}
