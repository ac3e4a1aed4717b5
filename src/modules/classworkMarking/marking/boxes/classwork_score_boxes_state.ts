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
  readonly places = new MarkingBoxPlaces(
    {
      get: (index) => this.needs.local.boxOffsets.get(this.boxKey(index)),
      set: (index, offset) => {
        this.needs.local.boxOffsets.set(this.boxKey(index), offset)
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

  /** The height of all rows, if it is more than the board's. */
  get overflow(): number | undefined {
    const { height } = this.places.size
    const last = this.flow.at(-1)
    const bottom = last ? last.y + last.height + boxGap : 0
    return height > 0 && bottom > height ? bottom : undefined
  }

  scrollTo(top: number): void {
    this.scrollTop = top
  }

  private get flow(): BoxRect[] {
    const { place, measure } = this.needs
    const widths = place.currentMarkingItems.map((item) => markingBoxWidth(item, measure))
    // a row ends with a gap
    const room = this.places.size.width - cornerWidth + boxGap
    return layoutClassworkMarkingBoxes(room, widths)
  }

  private homeOf(index: number): BoxRect {
    const rect = this.flow[index] ?? { x: 0, y: 0, width: 0, height: 0 }
    if (this.overflow === undefined) return rect
    const y = rect.y - this.scrollTop
    return { ...rect, y, isHidden: y + rect.height > this.places.size.height / 2 }
  }

  private boxKey(index: number): string {
    const item = this.needs.place.currentMarkingItems[index]
    return `${item?.question.totalSeq}_${item?.itemIndex}`
  }
}
