import { applyStyle } from './board_canvas'

/** A canvas shows one picture while the next is drawn, and each takes its memory when it is first used. */
const frames = 3

/** In milliseconds: a page that always has something to do is interrupted then. */
const patience = 300

/**
 * Takes for the canvases of a board what the first stroke would have to wait for: their memory, and a
 * graphics chip's programs for lines. It does so when the browser has nothing else to do.
 */
export class BoardWarmUp {
  /** Those that are empty and will be drawn on. */
  private readonly contexts: () => readonly CanvasRenderingContext2D[]
  private idle = 0
  private frame = 0

  constructor(contexts: () => readonly CanvasRenderingContext2D[]) {
    this.contexts = contexts
  }

  start(): void {
    this.close()
    this.idle = requestIdleCallback(() => this.step(frames), { timeout: patience })
  }

  close(): void {
    cancelIdleCallback(this.idle)
    cancelAnimationFrame(this.frame)
  }

  private step(left: number): void {
    for (const context of this.contexts()) drawNothing(context)
    if (left > 1) this.frame = requestAnimationFrame(() => this.step(left - 1))
  }
}

/** A line that is gone before anybody sees it. */
function drawNothing(context: CanvasRenderingContext2D): void {
  context.save()
  context.resetTransform()
  context.globalAlpha = 0.01
  applyStyle(context, { color: 'white', width: 2 })
  context.beginPath()
  context.moveTo(2, 2)
  context.quadraticCurveTo(6, 2, 6, 6)
  context.stroke()
  context.clearRect(0, 0, 8, 8)
  context.restore()
}
