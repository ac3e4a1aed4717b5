import { makeAutoObservable, observable, observableRef } from 'mobx'
import { clamp } from '../../../common/format/clamp'
import type { ViewSize } from '../use_view_size'

const boxWidth = 90
const boxHeight = 30
const margin = 12
/** In the right corner, beside the first row, lie the arrows and the board's own button. */
export const cornerWidth = 132
/** Below it the tools for a click mark come up. */
const markToolsWidth = 85
const firstRow = 48

export interface BoxPlace {
  readonly x: number
  readonly y: number
}

export interface BoxRect extends BoxPlace {
  readonly width: number
  readonly height: number
  /** It has been scrolled out of view. */
  readonly isHidden?: boolean
}

/** Where a box lies until it is dragged, in a view of this size. */
type BoxLayout = (index: number, size: ViewSize) => BoxRect

/** Keeps where the teacher has put the boxes, by their order. */
interface BoxStore {
  get(index: number): BoxPlace | undefined
  set(index: number, place: BoxPlace): void
}

/** Where the score boxes lie: in rows, until the teacher drags them out of the way. */
export class MarkingBoxPlaces {
  size: ViewSize = { width: 0, height: 0, isLandscape: false }
  /** The box under the finger. */
  private dragged: { index: number; place: BoxPlace } | undefined = undefined
  private readonly store: BoxStore
  private readonly layout: BoxLayout

  /** Without a store the places last as long as this object. */
  constructor(store: BoxStore = observable.map<number, BoxPlace>(), layout: BoxLayout = gridPlace) {
    this.store = store
    this.layout = layout
    makeAutoObservable<MarkingBoxPlaces, 'dragged' | 'store' | 'layout'>(
      this,
      { size: observableRef, dragged: observableRef, store: false, layout: false },
      { autoBind: true },
    )
  }

  setSize(size: ViewSize): void {
    this.size = size
  }

  placeOf(index: number): BoxPlace {
    const { x, y } = this.rectOf(index)
    return { x, y }
  }

  rectOf(index: number): BoxRect {
    const moved = this.dragged?.index === index ? this.dragged.place : this.store.get(index)
    const home = this.layout(index, this.size)
    return moved ? { ...home, ...this.within(index, moved), isHidden: false } : home
  }

  /** How high the rows of so many boxes are. The paper begins below them, and keeps half the view. */
  rowsHeight(count: number): number {
    const bottoms = Array.from({ length: count }, (_, index) => {
      const { y, height } = this.layout(index, this.size)
      return y + height + margin / 2
    })
    return Math.max(firstRow, Math.min(this.size.height / 2, Math.max(0, ...bottoms)))
  }

  drag(index: number, place: BoxPlace): void {
    this.dragged = { index, place: this.within(index, place) }
  }

  drop(): void {
    if (this.dragged) this.store.set(this.dragged.index, this.dragged.place)
    this.dragged = undefined
  }

  /** Puts so many boxes back into their rows. */
  reset(count: number): void {
    for (let index = 0; index < count; index++) this.store.set(index, this.layout(index, this.size))
  }

  private within(index: number, { x, y }: BoxPlace): BoxPlace {
    const box = this.layout(index, this.size)
    const { width, height } = this.size
    return {
      x: clamp(x, 0, width - box.width),
      y: clamp(y, 0, height - box.height),
    }
  }
}

function gridPlace(index: number, { width }: ViewSize): BoxRect {
  const [stepX, stepY] = [boxWidth + margin, boxHeight + margin]
  const columnsBeside = (taken: number) => Math.max(1, Math.floor((width - taken) / stepX))
  const [first, columns] = [columnsBeside(cornerWidth), columnsBeside(markToolsWidth)]
  const isFirst = index < first
  return {
    x: margin + (isFirst ? index : (index - first) % columns) * stepX,
    y: margin + (isFirst ? 0 : 1 + Math.floor((index - first) / columns)) * stepY,
    width: boxWidth,
    height: boxHeight,
  }
}
