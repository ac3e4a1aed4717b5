// oxlint-disable unicorn/consistent-function-scoping -- the page gets one function, with all that it needs

/** Where one score stands: an item of the answer, or an answer of a list. */
export interface Box {
  /** The address of the answer's first scan, if that is to be seen. */
  picture: string | undefined
  item: number
  /** The answer has other items, whose scores are given in one go with this one. */
  isPart: boolean
  /** Empty: none is given. */
  score: string
}

/** What stood under a finger, and beside it, when it came. */
export interface Touch {
  /** On the page's clock: a busy machine hears of it later. */
  time: number
  x: number
  y: number
  /** The name of the control, and that of its group. */
  control: string
  group: string
  /** A pen is on, and the finger on the paper. */
  isStroke: boolean
  /** Where a score would go. */
  box: Box | undefined
  /** As in `View`. */
  isWhole: boolean
  /** The scans, and for how many milliseconds each had been there, at least and at most. */
  pictures: { address: string; shownFor: readonly [number, number] }[]
}

/** The scans that the teacher can see, or scroll to in a list, and the scores that stand there. */
export interface View {
  pictures: string[]
  boxes: Box[]
  /** For how many milliseconds they have all been there. */
  shownFor: number
  /** Of each box, the middle can be seen without scrolling. */
  isWhole: boolean
  /** For how many milliseconds no finger has come. */
  restedFor: number
}

export interface Witness {
  look: () => View
  /** Every touch since the start, oldest first. */
  touches: Touch[]
}

export type WitnessWindow = Window & { witness: Witness }

declare const window: WitnessWindow

/** Runs in the page. Of the app it knows only the score boxes, and believes what is on the screen. */
export function installWitness(): void {
  const row = '.marking-white-list-item'
  const paper = '.zv-white-board__view, [aria-label=作答]'
  const pen = '[aria-label=画笔][aria-pressed=true]'
  const boxOf = `.marking-group-item, ${row}`
  /** When each scan was first seen, and when it was last missing. */
  const shownSince = new Map<string, readonly [number, number]>()
  const touches: Touch[] = []
  let lastWatch = performance.now()
  const look = () => {
    watch()
    const newest = Math.max(...[...shownSince.values()].map(([seen]) => seen))
    return {
      pictures: [...shownSince.keys()],
      boxes: boxes().map(read),
      shownFor: performance.now() - newest,
      isWhole: boxes().every(isInView),
      restedFor: performance.now() - (touches.at(-1)?.time ?? 0),
    }
  }
  window.witness = { look, touches }
  addEventListener('pointerdown', noteTouch, { capture: true })
  setInterval(watch, 30)

  function noteTouch({ target, timeStamp: time, x, y }: PointerEvent): void {
    watch()
    const hit = target instanceof Element ? target : document.body
    const all = boxes()
    const box =
      all.find((one) => one.matches(row) && one.contains(hit)) ??
      all.find(({ className }) => /--(current|selected)/.test(className)) ??
      all[0]
    touches.push({
      time,
      x,
      y,
      control: nameOf(hit.closest('button')),
      group: nameOf(hit.closest('[role=group]')),
      isStroke: hit.closest(paper) !== null && document.querySelector(pen) !== null,
      box: box && read(box, all.indexOf(box)),
      isWhole: all.every(isInView),
      pictures: [...shownSince].map(([address, [seen, missing]]) => ({
        address,
        shownFor: [time - seen, time - missing],
      })),
    })
  }

  function watch(): void {
    const now = performance.now()
    // below an alert an answer is half in sight: what counts right after it can't be judged
    const isCovered = document.querySelector('[role=dialog]') !== null
    const shown = scans().map(({ src }) => {
      const [seen, missing] = shownSince.get(src) ?? [now, lastWatch]
      return [src, [isCovered ? now : seen, missing]] as const
    })
    shownSince.clear()
    for (const [address, since] of shown) shownSince.set(address, since)
    lastWatch = now
  }

  function nameOf(element: HTMLElement | null): string {
    return element ? (element.ariaLabel ?? element.innerText.trim()) : ''
  }

  function boxes(): HTMLElement[] {
    return [...document.querySelectorAll<HTMLElement>(boxOf)].filter((box) =>
      box.checkVisibility({ visibilityProperty: true }),
    )
  }

  function isInView(box: HTMLElement): boolean {
    const { x, y, width, height } = box.getBoundingClientRect()
    return box.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  }

  function read(box: HTMLElement, at: number): Box {
    const isRow = box.matches(row)
    const scan = scans().find((image) => !isRow || box.contains(image))
    const score = box.querySelector<HTMLElement>('[class*=__score--given]')?.innerText.trim()
    const isPart = !isRow && boxes().length > 1
    return { picture: scan?.src, item: isRow ? 0 : at, isPart, score: score ?? '' }
  }

  function scans(): HTMLImageElement[] {
    // scans come from the object storage, the app's own pictures don't
    return [...document.querySelectorAll('img')]
      .filter((image) => image.src.startsWith('http') && !image.src.startsWith(`${origin}/`))
      .filter((image) => image.complete && image.naturalWidth > 0 && isOnScreen(image))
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
