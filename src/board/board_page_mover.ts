import type { ViewerPlace } from './qor_interactive_viewer'

/** In milliseconds: the page rests when it has not moved for so long. */
const restAfter = 100
/** So few strokes can be drawn in every frame. */
export const fewStrokes = 100

/** Moves the page of a board as the picture that it is, and tells when it has come to rest. */
export class BoardPageMover {
  private readonly pages: readonly HTMLElement[]
  private readonly onRest: () => void
  private rest: ReturnType<typeof setTimeout> | undefined

  constructor(pages: readonly HTMLElement[], onRest: () => void) {
    this.pages = pages
    this.onRest = onRest
  }

  move({ x, y, scale }: ViewerPlace): void {
    for (const { style } of this.pages) {
      style.transform = `translate3d(${x}px, ${y}px, 0) scale(${scale})`
      // the browser moves the pictures as they are, and makes them sharp when the page rests
      style.willChange = 'transform'
    }
    clearTimeout(this.rest)
    this.rest = setTimeout(() => this.settle(), restAfter)
  }

  close(): void {
    clearTimeout(this.rest)
  }

  private settle(): void {
    for (const { style } of this.pages) style.willChange = ''
    this.onRest()
  }
}
