import type { Bounds, Size } from './board_geometry'

export interface LineStyle {
  readonly color: string
  /** In the units of the line's points. */
  readonly width: number
}

export function contextOf(canvas: HTMLCanvasElement, desynchronized = false) {
  const context = canvas.getContext('2d', { desynchronized })
  if (!context) throw new Error('The browser offers no canvas.')
  return context
}

export function applyStyle(context: CanvasRenderingContext2D, { color, width }: LineStyle): void {
  context.strokeStyle = color
  context.lineWidth = width
  context.lineCap = 'round'
  context.lineJoin = 'round'
}

/** Keeps what follows within a part of the canvas, which may be emptied before. */
export function clipTo(context: CanvasRenderingContext2D, area: Bounds, isEmptied: boolean): void {
  const { left, top, right, bottom } = area
  context.resetTransform()
  context.beginPath()
  context.rect(left, top, right - left, bottom - top)
  context.clip()
  if (isEmptied) context.clearRect(left, top, right - left, bottom - top)
}

/** The whole pixels that a line within some bounds of an image can touch. */
export function canvasArea(bounds: Bounds, matrix: DOMMatrix, lineWidth: number): Bounds {
  const { a, b, c, d, e, f } = matrix
  const x = (bounds.left + bounds.right) / 2
  const y = (bounds.top + bounds.bottom) / 2
  const across = (bounds.right - bounds.left + lineWidth) / 2
  const down = (bounds.bottom - bounds.top + lineWidth) / 2
  const width = Math.abs(a) * across + Math.abs(c) * down + 1
  const height = Math.abs(b) * across + Math.abs(d) * down + 1
  const [centreX, centreY] = [a * x + c * y + e, b * x + d * y + f]
  return {
    left: Math.floor(centreX - width),
    top: Math.floor(centreY - height),
    right: Math.ceil(centreX + width),
    bottom: Math.ceil(centreY + height),
  }
}

/** Gives a canvas `ratio` pixels for each logical pixel of a size. */
export function fitCanvas(canvas: HTMLCanvasElement, size: Size, ratio: number): void {
  const width = Math.round(size.width * ratio)
  const height = Math.round(size.height * ratio)
  // a canvas that gets a size is emptied and takes new memory, also when the size is the same
  if (canvas.width !== width) canvas.width = width
  if (canvas.height !== height) canvas.height = height
  canvas.style.width = `${width / ratio}px`
  canvas.style.height = `${height / ratio}px`
}

/** Follows the size of a board, and the sharpness of the screen that it is on. */
export function measure(
  view: HTMLElement,
  board: { setSize(size: Size, pixelRatio: number): void },
): () => void {
  const observer = new ResizeObserver(([entry]) => {
    const { width = 0, height = 0 } = entry?.contentRect ?? {}
    board.setSize({ width, height }, devicePixelRatio)
  })
  observer.observe(view, { box: 'device-pixel-content-box' })
  return () => observer.disconnect()
}
