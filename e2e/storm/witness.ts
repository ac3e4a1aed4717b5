// oxlint-disable unicorn/consistent-function-scoping -- the page gets one function, with all that it needs

/** What could be seen while a finger was on the glass. */
export interface Sight {
  pictures: string[]
  /** When it landed, on the page's clock. */
  time: number
}

export interface Witness {
  /** The addresses of the scans that the teacher can see, or scroll to in a list. */
  pictures: (within?: Element) => string[]
  lastTouch: Sight
}

export type WitnessWindow = Window & { witness: Witness }

declare const window: WitnessWindow

/** Runs in the page. It knows nothing of the app, and believes only what is on the screen. */
export function installWitness(): void {
  const witness: Witness = { pictures, lastTouch: { pictures: [], time: 0 } }
  window.witness = witness
  const begin = ({ timeStamp }: Event) =>
    (witness.lastTouch = { pictures: pictures(), time: timeStamp })
  const goOn = () => {
    witness.lastTouch.pictures = [...new Set([...witness.lastTouch.pictures, ...pictures()])]
  }
  addEventListener('pointerdown', begin, { capture: true })
  // a control acts at the end of a tap, unless it has done so at its beginning
  addEventListener('click', goOn, { capture: true })

  function pictures(within: Element = document.body): string[] {
    // scans come from the object storage, the app's own pictures don't
    return [...within.querySelectorAll('img')]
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
