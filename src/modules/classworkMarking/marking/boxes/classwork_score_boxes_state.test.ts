import { observable } from 'mobx'
import { describe, expect, it } from 'vitest'
import type { BoxPlace } from '../../../../marking/controls/boxes/marking_box_places'
import { itemsOf } from '../flow/classwork_marking_item'
import { layoutClassworkMarkingBoxes, markingBoxName } from './classwork_box_layout'
import { ClassworkScoreBoxesState } from './classwork_score_boxes_state'

/**
 * Each item gets a full score, so widths follow the score branch and not the verdicts. `totalSeq`
 * 9 is the first half of the offset key '9_4' below.
 */
function items(name: string, questionType: string, count: number) {
  const itemScores = Array.from({ length: count }, () => '3')
  return itemsOf({ name, questionType, totalSeq: 9, hasScore: true, itemScores }, undefined)
}

describe('the score boxes of classwork', () => {
  it.each([
    ['7', 'ANSWER', ['7']],
    ['7', 'ANSWER', ['(1).', '(2).']],
    ['9~10', 'FILLBLANK', ['9', '10']],
    ['3.1 ~3.2', 'TEXT_COMPLETION', ['3.1', '3.2']],
    ['a1~a2', 'FILLBLANK', ['a1', 'a1']],
    ['填空', 'FILLBLANK', ['填空-1', '填空-2']],
  ])('names the items of %s', (name, type, names) => {
    expect(items(name, type, names.length).map(markingBoxName)).toEqual(names)
  })

  // In 300 the margin is 12 and rows end at 288: the third box would reach 336, so it wraps to y
  // 12 + 34 + 12 = 58. In 40 the margin shrinks to 10 and each box is cut to 20.
  it.each([
    [300, '12,12,100 124,12,100 12,58,100'],
    [40, '10,12,20 10,58,20 10,104,20'],
  ])('lays them out in %i', (room, places) => {
    const rects = layoutClassworkMarkingBoxes(room, [100, 100, 100])
    expect(rects.map(({ x, y, width }) => [x, y, width]).join(' ')).toBe(places)
  })

  it('leave the corner free in the first row only', () => {
    // The first row ends at 318 - 132 = 186, so the second box, reaching 212, wraps. Later rows
    // end at 306 and hold two.
    const rects = layoutClassworkMarkingBoxes(318, [94, 94, 94, 94], 132)
    expect(rects.map(({ x, y }) => [x, y].join()).join(' ')).toBe('12,12 12,58 118,58 12,104')
  })

  it('scrolls the rows that do not fit, and keeps a moved box in view', () => {
    const state = new ClassworkScoreBoxesState({
      place: { currentMarkingItems: items('7', 'ANSWER', 6) },
      local: {
        boxOffsets: observable.map<string, BoxPlace>({ '9_4': { x: 900, y: 150 } }),
        persistLocalState: () => {},
      },
      // Each box is then 94 wide: the minimum of 90 and the frame of 4.
      measure: () => 10,
    })
    state.places.setSize({ width: 274, height: 200, isLandscape: true })
    expect(state.places.rectOf(5).isHidden).toBe(true)
    state.scrollTo((state.overflow ?? 0) - 100)
    // The last row starts 40 above the overflow height, so scrolling to 100 before that height
    // puts it at 60.
    expect(state.places.rectOf(5)).toMatchObject({ y: 60, isHidden: false })
    // A moved box ignores the scrolling. Its x of 900 is held to 274 - 94 = 180.
    expect(state.places.rectOf(4)).toMatchObject({ x: 180, y: 150, isHidden: false })
  })
})
