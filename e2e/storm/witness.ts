// oxlint-disable unicorn/consistent-function-scoping -- the page gets one function, with all that it needs

/** What could be seen when the app heard of a finger, which on a busy machine is late. */
export interface Sight {
  /** The addresses of the scans, and for how many milliseconds each had been there. */
  pictures: { address: string; shownFor: number }[]
  /** On the page's clock. */
  time: number
}

/** The scans that the teacher can see, or scroll to in a list, and the scores that stand there. */
export interface View {
  pictures: string[]
  /** One for each score box. Empty: none is given. */
  scores: string[]
  time: number
}

export interface Witness {
  look: () => View
  /** Every touch since the start, oldest first. */
  touches: Sight[]
}

export type WitnessWindow = Window & { witness: Witness }

declare const window: WitnessWindow

/** Runs in the page. Of the app it knows only the score boxes, and believes what is on the screen. */
export function installWitness(): void {
  const boxes = '.marking-group-item__score, .marking-white-list-item__score'
  const shownSince = new Map<string, number>()
  const touches: Sight[] = []
  const look = () => ({ pictures: pictures(), scores: scores(), time: performance.now() })
  window.witness = { look, touches }
  addEventListener('pointerdown', noteTouch, { capture: true })
  setInterval(watch, 30)

  function noteTouch(): void {
    const time = performance.now()
    watch()
    const seen = [...shownSince].map(([address, since]) => ({
      address,
      shownFor: Math.max(0, time - since),
    }))
    touches.push({ pictures: seen, time })
  }

  function watch(): void {
    const now = performance.now()
    const shown = pictures().map((address) => [address, shownSince.get(address) ?? now] as const)
    shownSince.clear()
    for (const [address, since] of shown) shownSince.set(address, since)
  }

  function scores(): string[] {
    return [...document.querySelectorAll<HTMLElement>(boxes)]
      .filter((box) => box.checkVisibility({ visibilityProperty: true }))
      .map((box) => (/--given/.test(box.className) ? box.innerText.trim() : ''))
  }

  function pictures(): string[] {
    // scans come from the object storage, the app's own pictures don't
    return [...document.querySelectorAll('img')]
      .filter((image) => image.src.startsWith('http') && !image.src.startsWith(`${origin}/`))
      .filter((image) => image.complete && image.naturalWidth > 0 && isOnScreen(image))
      .map((image) => image.src)
  }

  function isOnScreen(image: HTMLElement): boolean {
    if (!image.checkVisibility({ opacityProperty: true, visibilityProperty: true })) return false
    const box = image.getBoundingClientRect()
    const [left, right] = [Math.max(0, box.left), Math.min(innerWidth, box.right)]
    const [top, bottom] = [Math.max(0, box.top), Math.min(innerHeight, box.bottom)]
    if (left >= right || top >= bottom) return isInList(image)
    const [upper] = document.elementsFromPoint((left + right) / 2, (top + bottom) / 2)
    return !upper || upper.contains(image) || !hides(upper, { left, right, top, bottom })
  }

  function hides(upper: Element, area: Record<'left' | 'right' | 'top' | 'bottom', number>) {
    const { backgroundColor, opacity } = getComputedStyle(upper)
    const { left, right, top, bottom } = upper.getBoundingClientRect()
    const isOpaque = backgroundColor.startsWith('rgb(') && Number(opacity) > 0.9
    return (
      isOpaque &&
      left <= area.left &&
      right >= area.right &&
      top <= area.top &&
      bottom >= area.bottom
    )
  }

  function isInList({ parentElement: parent }: Element): boolean {
    if (!parent) return false
    return /auto|scroll/.test(getComputedStyle(parent).overflowY) || isInList(parent)
  }
}
