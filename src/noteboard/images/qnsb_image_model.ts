import { makeAutoObservable } from 'mobx'
import type { Bounds, Point, Size } from '../../board/board_geometry'
import { clamp } from '../../common/format/clamp'
import type { QorSNBPicture } from './image_utils'

/** Where a picture is held: −1 is its left or top edge, 0 its middle, 1 the other edge. */
export type ImageHandle = Point

export const imageHandles: readonly ImageHandle[] = [-1, 0, 1]
  .flatMap((y) => [-1, 0, 1].map((x) => ({ x, y })))
  .filter(({ x, y }) => x !== 0 || y !== 0)

/** Between a picture and its box, on every side. */
export const imageInset = 5
/** A picture with a shorter side than this is made no smaller. */
const minSide = 100

/** An inserted picture. Its box begins at `left` and `top`; the size is that of the picture in it. */
export class QNSBImageModel {
  readonly element: QorSNBPicture['element']
  left: number
  top: number
  width: number
  height: number
  /** It lies above the ink then, and the menu acts on it. */
  isSelected = true
  /** Clockwise, 0 to 3. */
  quarterTurns = 0

  constructor(element: QorSNBPicture['element'], corner: Point, size: Size) {
    this.element = element
    this.left = corner.x
    this.top = corner.y
    this.width = size.width
    this.height = size.height
    makeAutoObservable(this, { element: false })
  }

  get box(): Bounds {
    const { left, top, width, height } = this
    return {
      left,
      top,
      right: left + width + 2 * imageInset,
      bottom: top + height + 2 * imageInset,
    }
  }

  /** The size of the picture before it is turned. */
  get upright(): Size {
    const { width, height } = this
    return this.quarterTurns % 2 === 0 ? { width, height } : { width: height, height: width }
  }

  /** The middle moves it, a corner keeps its proportions, an edge stretches it. */
  drag(handle: ImageHandle, delta: Point, board: Size): void {
    const isMove = handle.x === 0 && handle.y === 0
    const wider = handle.x * delta.x
    const isCorner = handle.x !== 0 && handle.y !== 0
    const higher = isCorner ? (wider * this.height) / this.width : handle.y * delta.y
    const shrinks = wider < 0 || higher < 0
    if (shrinks && Math.min(this.width, this.height) < minSide) return
    const left = this.left + (isMove ? delta.x : handle.x < 0 ? -wider : 0)
    const top = this.top + (isMove ? delta.y : handle.y < 0 ? -higher : 0)
    const [width, height] = [this.width + wider, this.height + higher]
    const retreats = isMove || shrinks || left < this.left || top < this.top
    const stays = showsThird(left, width, board.width) && showsThird(top, height, board.height)
    if (stays || !retreats) Object.assign(this, { left, top, width, height })
  }

  /** A quarter turn about its middle. */
  revolve(): void {
    const { width, height } = this
    this.quarterTurns = (this.quarterTurns + 1) % 4
    this.left += (width - height) / 2
    this.top += (height - width) / 2
    this.width = height
    this.height = width
  }

  /** Begins on the board, and is in view: whole, or as far as the middle of a smaller view. */
  comeIn(visible: Bounds): void {
    const { left, top, right, bottom } = this.box
    this.left = Math.max(0, seenFrom(left, right - left, visible.left, visible.right))
    this.top = Math.max(0, seenFrom(top, bottom - top, visible.top, visible.bottom))
  }
}

function seenFrom(start: number, length: number, from: number, to: number): number {
  const seen = Math.min(length, (to - from) / 2)
  return clamp(start, from + seen - length, to - seen)
}

function showsThird(start: number, length: number, boardLength: number): boolean {
  return length > 0 && length / 3 <= Math.min(boardLength, start + length) - Math.max(start, 0)
}
