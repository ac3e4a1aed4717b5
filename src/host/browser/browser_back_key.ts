const guards = 10

/**
 * The browser's back button as the device's back key. Each press takes one of ten guard entries
 * from the history, and a touch puts them back. They can't be put back at the press itself: the
 * browser skips entries that a page adds on its own.
 */
export class BrowserBackKey {
  onPress: () => void = () => {}
  private readonly page: Window
  /** How many guards are left below the page. */
  private left: number
  /** A framed web page has been touched: its links may have put steps above the guards. */
  private mayBeBuried = false

  constructor(page: Window) {
    this.page = page
    if (isOpenedAnew(page)) page.history.replaceState(null, '')
    this.left = guardsBelow(page)
    // a reload finds the guards of before
    if (this.left === 0) this.fill()
    page.addEventListener('popstate', () => this.move())
    window.addEventListener('pointerup', () => this.fill(), { capture: true })
    window.addEventListener('blur', () => (this.mayBeBuried ||= touchedFrame() !== undefined))
    // such a page may open a screen, or close itself, without a touch that the app sees
    window.addEventListener('message', ({ source }) => {
      if (source === touchedFrame()?.contentWindow) this.fill()
    })
    for (const place of [page, window])
      place.addEventListener('keydown', (event) => this.escape(event))
  }

  /** Hands the back button back to the browser. */
  static release(page: Window): void {
    const left = guardsBelow(page)
    if (left > 0) page.history.go(-left)
  }

  private fill(): void {
    if (this.mayBeBuried) this.left = 0
    this.mayBeBuried = touchedFrame() !== undefined
    while (this.left < guards) this.page.history.pushState({ guards: ++this.left }, '')
  }

  private move(): void {
    const before = this.left
    this.left = guardsBelow(this.page)
    if (this.left < before) this.onPress()
  }

  private escape(event: KeyboardEvent): void {
    const isPress = event.key === 'Escape' && !event.repeat && !event.isComposing
    if (isPress && !event.defaultPrevented) this.onPress()
  }
}

/**
 * Whoever opens the address once more in its tab, or has the browser restore that, finds the guards of the
 * app that ran there. The browser would start the app anew at the first of them.
 */
function isOpenedAnew(page: Window): boolean {
  const [opening] = page.performance.getEntriesByType('navigation')
  return (opening as PerformanceNavigationTiming | undefined)?.type !== 'reload'
}

function touchedFrame(): HTMLIFrameElement | undefined {
  const { activeElement } = document
  return activeElement instanceof HTMLIFrameElement ? activeElement : undefined
}

function guardsBelow(page: Window): number {
  return (page.history.state as { guards: number } | null)?.guards ?? 0
}
