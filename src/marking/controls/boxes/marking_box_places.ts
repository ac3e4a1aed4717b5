import { makeAutoObservable, observable, observableRef } from 'mobx'
import type { ViewSize } from '../use_view_size'

const boxWidth = 90
const boxHeight = 30
const margin = 12
/** The board has a button in its right corner. */
const boardTools = 46

export interface BoxPlace {
  readonly x: number
  readonly y: number
}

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

  /** Without a store the places last as long as this object. */
  constructor(store: BoxStore = observable.map<number, BoxPlace>()) {
    this.store = store
    makeAutoObservable<MarkingBoxPlaces, 'dragged' | 'store'>(
      this,
      { size: observableRef, dragged: observableRef, store: false },
      { autoBind: true },
    )
  }

  setSize(size: ViewSize): void {
    this.size = size
  }

  placeOf(index: number): BoxPlace {
    if (this.dragged?.index === index) return this.dragged.place
    const kept = this.store.get(index)
    return kept ? this.within(kept) : this.gridPlace(index)
  }

  drag(index: number, place: BoxPlace): void {
    this.dragged = { index, place: this.within(place) }
  }

  drop(): void {
    if (this.dragged) this.store.set(this.dragged.index, this.dragged.place)
    this.dragged = undefined
  }

  /** Puts so many boxes back into their rows. */
  reset(count: number): void {
    for (let index = 0; index < count; index++) this.store.set(index, this.gridPlace(index))
  }

  private gridPlace(index: number): BoxPlace {
    const [stepX, stepY] = [boxWidth + margin, boxHeight + margin]
    const columns = Math.max(1, Math.floor((this.size.width - boardTools) / stepX))
    return {
      x: margin + (index % columns) * stepX,
      y: margin + Math.floor(index / columns) * stepY,
    }
  }

  private within({ x, y }: BoxPlace): BoxPlace {
    const { width, height } = this.size
    return {
      x: Math.max(0, Math.min(x, width - boxWidth)),
      y: Math.max(0, Math.min(y, height - boxHeight)),
    }
  }
}
