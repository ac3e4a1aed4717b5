/*
 * Works out where each score box lies, from the paper size, the item widths and what the user has
 * moved. `MarkingBoxPlaces` asks for a stored offset and a home position by index. The home comes
 * from a row layout that is computed anew when size or items change, and shifts with the scroll
 * position if the rows overflow.
 */
import { makeAutoObservable } from 'mobx'
import {
  type BoxRect,
  cornerWidth,
  MarkingBoxPlaces,
} from '../../../../marking/controls/boxes/marking_box_places'
import type { ClassworkLocalState } from '../flow/classwork_local_state'
import type { ClassworkPlace } from '../flow/classwork_place'
import {
  boxGap,
  layoutClassworkMarkingBoxes,
  markingBoxWidth,
  type MeasureText,
} from './classwork_box_layout'

interface Needs {
  place: Pick<ClassworkPlace, 'currentMarkingItems'>
  local: Pick<ClassworkLocalState, 'boxOffsets' | 'persistLocalState'>
  measure: MeasureText
}

/** Where the boxes of the current group lie. Rows that don't fit scroll in the upper half. */
export class ClassworkScoreBoxesState {
  /**
   * These callbacks look up `needs` when they are called, because field initializers run before
   * the constructor body assigns it.
   */
  readonly places = new MarkingBoxPlaces(
    {
      get: (index) => this.needs.local.boxOffsets.get(this.boxKey(index)),
      set: (index, offset) => {
        this.needs.local.boxOffsets.set(this.boxKey(index), offset)
        // Must follow the write to the map, since the whole map is what gets stored.
        this.needs.local.persistLocalState()
      },
    },
    (index) => this.homeOf(index),
  )
  private scrollTop = 0
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
    makeAutoObservable<ClassworkScoreBoxesState, 'needs'>(this, { needs: false, places: false })
  }

  /** The height of all rows, if the paper would begin below the middle. */
  get overflow(): number | undefined {
    const bottom = bottomOf(this.flow)
    return this.fits(bottom) ? undefined : bottom
  }

  scrollTo(top: number): void {
    this.scrollTop = top
  }

  /**
   * The first try lets only the first row avoid the corner. If that is too tall, rows are laid out
   * again in a narrower room, because scrolling can bring any of them up beside the corner.
   */
  private get flow(): BoxRect[] {
    const { place, measure } = this.needs
    const { width } = this.places.size
    const widths = place.currentMarkingItems.map((item) => markingBoxWidth(item, measure))
    const rows = layoutClassworkMarkingBoxes(width, widths, cornerWidth)
    if (this.fits(bottomOf(rows))) return rows
    // each row passes the corner when they scroll; it ends with a gap
    return layoutClassworkMarkingBoxes(width - cornerWidth + boxGap, widths)
  }

  private fits(bottom: number): boolean {
    const { height } = this.places.size
    // Before the paper is measured its height is 0. Everything counts as fitting then, so no
    // scroll strip appears for a moment.
    return height === 0 || bottom <= height / 2
  }

  private homeOf(index: number): BoxRect {
    // An index without an item gets an empty rectangle instead of failing.
    const rect = this.flow[index] ?? { x: 0, y: 0, width: 0, height: 0 }
    if (this.overflow === undefined) return rect
    const y = rect.y - this.scrollTop
    // A box is hidden as soon as its lower edge passes the middle, even if part of it would still
    // show.
    return { ...rect, y, isHidden: y + rect.height > this.places.size.height / 2 }
  }

  /**
   * The student is not part of the key, so a moved box stays put for the next student.
   */
  private boxKey(index: number): string {
    const item = this.needs.place.currentMarkingItems[index]
    return `${item?.question.totalSeq}_${item?.itemIndex}`
  }
}

function bottomOf(rows: readonly BoxRect[]): number {
  const last = rows.at(-1)
  // Rows run downwards, so the last box is the lowest. One row gives 12 + 34 + 6 = 52, and no
  // boxes give 0, which fits.
  return last ? last.y + last.height + boxGap / 2 : 0
}
