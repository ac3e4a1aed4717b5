/*
 * Draws a row of score boxes over the student's answer, one for each item in the current group.
 * The draft scores come from the page's scoring, and the positions from a state object that is
 * made once and kept while the component is mounted. An item with a full score shows its score,
 * and one without gets verdict buttons. Taps go back to the page as a selection or a new score,
 * and the changed observables draw the boxes again.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { MarkingScoreBoxes } from '../../../../marking/controls/boxes/marking_score_boxes'
import { MarkingGateButton } from '../../../../marking/controls/marking_gate_button'
import type { ClassworkMarkingItemRef } from '../flow/classwork_marking_item'
import type { ClassworkMarkingPageState } from '../flow/classwork_marking_page_state'
import { verdicts } from '../flow/classwork_markings'
import { markingBoxName, type MeasureText, verdictsOf } from './classwork_box_layout'
import { ClassworkScoreBoxesState } from './classwork_score_boxes_state'
import { OwnPicture } from '../../../../kit/frame/own_picture'
import './classwork_score_boxes.css'

interface Props {
  page: ClassworkMarkingPageState
}

/** A box for each item of the group, over the answer. */
export const ClassworkScoreBoxes = observer(function ClassworkScoreBoxes({ page }: Props) {
  const { place, local, scoring } = page
  // The initializer runs on the first render only, so a box that was moved or scrolled survives
  // later renders, and the font is read once. It also means that `place` and `local` are captured
  // here: a different `page` in the same mounted component would not reach this state.
  const [state] = useState(() => new ClassworkScoreBoxesState({ place, local, measure: ruler() }))
  const boxes = place.currentMarkingItems.map((item, index) => ({
    index,
    showName: markingBoxName(item),
    score: scoring.currentDraftScores[index] ?? '',
    questionScore: item.fullScore ?? '',
    isCurrent: index === place.itemIndex,
    choices: item.fullScore === undefined && <Verdicts page={page} item={item} index={index} />,
  }))
  const look = local.setting.scoreBoxTransparent ? '' : 'classwork-score-boxes--opaque'
  return (
    <div className={`classwork-score-boxes ${look}`}>
      {state.overflow !== undefined && (
        <div
          className="classwork-score-boxes__strip"
          onScroll={({ currentTarget }) => state.scrollTo(currentTarget.scrollTop)}
        >
          <div style={{ height: state.overflow }} />
        </div>
      )}
      <MarkingScoreBoxes
        boxes={boxes}
        places={state.places}
        gate={page.gate}
        select={({ index }) => scoring.selectItem(index)}
      />
    </div>
  )
})

const icons = {
  right: { label: '对', chosen: 'yes_select', normal: 'yes_normal' },
  half: { label: '半对', chosen: 'yesAndno_select', normal: 'yesAndno_no_select_' },
  wrong: { label: '错', chosen: 'no_select', normal: 'no_normal' },
}

const Verdicts = observer(function Verdicts(
  props: Props & { item: ClassworkMarkingItemRef; index: number },
) {
  const { page, item, index } = props
  return verdictsOf(item).map((verdict) => {
    const { label, chosen, normal } = icons[verdict]
    // The chosen verdict is kept nowhere else: a button is pressed when the draft score equals the
    // value its verdict stands for. An item without a draft therefore shows no choice.
    const isChosen = page.scoring.currentDraftScores[index] === verdicts[verdict]
    return (
      <MarkingGateButton
        key={verdict}
        gate={page.gate}
        callBack={() => void page.run(() => page.scoring.setItemScore(index, verdicts[verdict]))}
        label={markingBoxName(item) + label}
        pressed={isChosen}
        className="classwork-score-boxes__verdict"
      >
        <OwnPicture src={`images/${isChosen ? chosen : normal}.svg`} alt="" draggable={false} />
      </MarkingGateButton>
    )
  })
})

/** Measures texts as a box writes them. */
function ruler(): MeasureText {
  const pen = document.createElement('canvas').getContext('2d')
  // The font size must match that of the box text, or the widths computed from it would cut texts
  // off or leave gaps.
  if (pen) pen.font = `14px ${getComputedStyle(document.body).fontFamily}`
  // Rounding up keeps a text from being a fraction wider than its box. Without a canvas context
  // each character counts as 14 pixels, so "(1)." takes 56.
  return (text) => Math.ceil(pen?.measureText(text).width ?? 14 * text.length)
}
