/**
 * Whether the server has another build of the app by now: the files of this one may be gone there.
 * False when it can't be asked.
 */
export async function isOutdated(): Promise<boolean> {
  try {
    // the browser keeps this answer, so that a new start does not get the old page again
    const reply = await fetch(location.pathname, { cache: 'reload' })
    const page = new DOMParser().parseFromString(await reply.text(), 'text/html')
    const entry = entryOf(page)
    return entry !== undefined && entry !== entryOf(document)
  } catch {
    return false
  }
}

/** The page around the app, if there is one, loads anew too. */
export function startAnew(): void {
  parent.location.reload()
}

/** The address of the program, which is another one in each build. */
function entryOf(page: Document): string | undefined {
  return page.querySelector('script[type=module][src]')?.getAttribute('src') ?? undefined
}
