import { observable } from 'mobx'
import type { Point } from '../board/board_geometry'
import type { ZVBoardClickTrace } from './zv_board_click_trace'
import { ZVBoardLineTrace } from './zv_board_line_trace'
import { ZVDataOptimize } from './input/zv_data_optimize'

/** One picture of the answer with what the teacher put on it, all in the picture's own pixels. */
export class ZVBoardImageModel {
  readonly image: HTMLImageElement
  readonly width: number
  readonly height: number
  /** Its place among the addresses that the board was given. */
  readonly imageIndex: number
  readonly lineTraces: ZVBoardLineTrace[] = []
  readonly clickTraces = observable.array<ZVBoardClickTrace>([], { deep: false })
  /** The stroke under the pen. */
  currentPoints: Point[] = []
  /** The stroke under the pen has not left the picture. */
  private penInside = false

  constructor(image: HTMLImageElement, imageIndex: number) {
    this.image = image
    this.width = image.naturalWidth
    this.height = image.naturalHeight
    this.imageIndex = imageIndex
  }

  penDown(point: Point): void {
    this.currentPoints = [point]
    this.penInside = true
  }

  /** A stroke ends at the border of the picture, also when the pen comes back. */
  penMove(point: Point): void {
    const last = this.currentPoints.at(-1)
    if (!this.penInside || !last || (point.x === last.x && point.y === last.y)) return
    const { width, height } = this
    this.penInside = ZVDataOptimize.isPointInRect(point, width, height)
    this.currentPoints.push(
      this.penInside ? point : ZVDataOptimize.intersectionPointInRect(last, point, width, height),
    )
  }

  /** The stroke under the pen as it would be kept now. A touch without a movement is none. */
  get currentTrace(): ZVBoardLineTrace | undefined {
    if (this.currentPoints.length < 2) return undefined
    return new ZVBoardLineTrace(ZVDataOptimize.approximateLineData(this.currentPoints))
  }

  /** The picture makes way for itself after a quarter turn: its strokes, as they lie there. */
  turnStrokes(clockwise: boolean): void {
    const { width, height, lineTraces } = this
    const turned = ({ x, y }: Point) =>
      clockwise ? { x: height - y, y: x } : { x: y, y: width - x }
    for (const [at, { points }] of lineTraces.entries())
      lineTraces[at] = new ZVBoardLineTrace(points.map(turned))
  }

  /** The stroke under the pen is gone. */
  penCancel(): void {
    this.currentPoints = []
    this.penInside = false
  }

  penUp(): ZVBoardLineTrace | undefined {
    const trace = this.currentTrace
    this.penCancel()
    if (trace) this.lineTraces.push(trace)
    return trace
  }
}
