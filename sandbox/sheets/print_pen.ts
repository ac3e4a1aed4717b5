/*
 * Draws the pen's glyphs and strokes in a book font, in the fill and stroke colours that the
 * caller has set on the canvas.
 */
import { Pen } from './pen'

/** Book type, as schools print it. Without a Chinese font on the machine the handwriting steps in. */
const fonts =
  '"Noto Serif CJK SC", "Source Han Serif SC", "Songti SC", SimSun, "Noto Sans CJK SC", "PingFang SC", "Microsoft YaHei", "Long Cang", serif'

export class PrintPen extends Pen {
  weight: 'normal' | 'bold' = 'normal'

  protected override glyph(character: string, x: number, y: number, size: number): void {
    // Set anew each time, as size and weight change between calls and another pen may share the
    // context.
    this.context.font = this.font(size)
    this.context.fillText(character, x, y)
  }

  protected override glyphWidth(character: string, size: number): number {
    this.context.font = this.font(size)
    return this.context.measureText(character).width
  }

  protected override stroke(points: readonly (readonly [number, number])[], size: number): void {
    this.context.beginPath()
    // On an empty path the first lineTo only sets the starting point.
    for (const [x, y] of points) this.context.lineTo(x, y)
    this.context.lineWidth = size * 0.045
    this.context.stroke()
  }

  private font(size: number): string {
    return `${this.weight} ${size}px ${fonts}`
  }
}
