import type { Point } from '../board/board_geometry'
import { makeAutoObservable } from 'mobx'

/** What a tap on an answer does: nothing, or place a mark that adds to or takes from the score. */
export type ZVBoardImageClickType = 'none' | 'addition' | 'subtraction'

export interface ClickTraceRecord {
  sub: number
  /** A sign and a decimal number: "+2", "-0.5". */
  text: string
  x: number
  y: number
}

/** In image pixels: a mark is a circle in a square of this size. */
export const clickTraceSize = 74

/** One click mark. `x` is the left edge and `y` the vertical centre of its box, in image pixels. */
export class ZVBoardClickTrace implements ClickTraceRecord {
  readonly sub: number
  text: string
  x: number
  y: number
  isSelected = false

  constructor({ sub, text, x, y }: ClickTraceRecord) {
    this.sub = sub
    this.text = text
    this.x = x
    this.y = y
    makeAutoObservable(this, { sub: false })
  }

  /** The label without its sign. */
  get value(): string {
    return this.text.slice(1)
  }

  get type(): ZVBoardImageClickType {
    return this.text.startsWith('+') ? 'addition' : 'subtraction'
  }

  /** An added score goes down to nothing, a deducted one stays a deduction. */
  get canLower(): boolean {
    return this.type === 'addition' ? Number(this.value) >= 1 : Number(this.value) > 1
  }

  setSelected(isSelected: boolean): void {
    this.isSelected = isSelected
  }

  setValue(value: string): void {
    this.text = `${this.text.slice(0, 1)}${value}`
  }

  /** Puts the box as near to a place as its image allows, on whole pixels. */
  moveTo(place: Point, image: { width: number; height: number }): void {
    this.x = Math.max(0, Math.trunc(Math.min(place.x, image.width - clickTraceSize)))
    const half = clickTraceSize / 2
    this.y = Math.max(half, Math.trunc(Math.min(place.y, image.height - half)))
  }
}
