/*
 * Binds the marking controls to the page state: the page goes in as the only prop, and taps come
 * back to it as moves, scores or board actions. Taps that go to another answer pass through
 * `page.leave`, while scoring and submitting pass through `page.run`. The observers redraw when
 * the answer, the mission list or the activity changes; `Tools` and `Columns` hand their notifiers
 * on and look up the rest when tapped.
 */
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { MarkingScoreColumns } from '../../../marking/controls/columns/marking_score_columns'
import { MarkingArrows, MarkingSubmit } from '../../../marking/controls/frame/marking_frame'
import { MarkingWait } from '../../../marking/controls/frame/marking_wait'
import { MarkingScoreBoard } from '../../../marking/controls/keypad/marking_score_board'
import type { MBCButtonName } from '../../../marking/controls/marking_ui_notify'
import { MarkingBoardController } from '../../../marking/controls/tools/marking_board_controller'
import type { HomeworkMarkingPageState } from '../flow/homework_marking_page_state'
import { showRotatePicSelectorPopup } from '../panels/homework_marking_rotate_pic_selector_popup'

// The shared controls, each with what it shows of a homework and what its taps do there

export interface ControlProps {
  page: HomeworkMarkingPageState
}

export function Tools({ page }: ControlProps) {
  const { boardController, board, missions } = page
  const strip = useRef<HTMLDivElement>(null)
  const rotate = (name: 'rotate_left' | 'rotate_right') => {
    // Read at the moment of the tap. While the page is not ready the count is 0, and neither
    // branch below does anything.
    const imageCount = page.isReady ? (missions.answer?.imageUrls.length ?? 0) : 0
    // Takes places in `imageUrls`. A single picture is turned at once as `[0]`; with several, the
    // popup supplies the chosen places.
    const onPicked = (indexes: number[]) =>
      board.rotateSelectedPics(indexes, name === 'rotate_right')
    // The popup is anchored to the tapped button, which is found by its `data-tool` within this
    // strip.
    const tool = strip.current?.querySelector(`[data-tool=${name}]`)
    if (imageCount === 1) onPicked([0])
    else if (imageCount > 1 && tool) showRotatePicSelectorPopup(tool, { imageCount, onPicked })
  }
  // Other button names are passed over here. `isOn` matters for the pen alone, as the eraser and
  // the turns are single actions.
  const tap = (name: MBCButtonName, isOn: boolean) => {
    if (name === 'pen') boardController.startDrawing(isOn)
    if (name === 'eraser') boardController.withdrawLastTrace()
    if (name === 'rotate_left' || name === 'rotate_right') rotate(name)
  }
  return (
    <div ref={strip}>
      <MarkingBoardController notify={page.ui} gate={page.gate} callBack={tap} />
    </div>
  )
}

export const Arrows = observer(function Arrows({ page }: ControlProps) {
  const { currentMissionIndex: index, current } = page.missions.list
  const last = () => void page.leave(() => page.moves.selectMission(index - 1))
  const next = () => void page.leave(() => page.moves.nextMission())
  // Without a mission on the screen there may still be a next one to go to, so the arrows vanish
  // only when that is ruled out too.
  if (!current && !page.canPassOver) return null
  return (
    <MarkingArrows last={index > 0 ? last : undefined} next={page.canPassOver ? next : undefined} />
  )
})

export const Keypad = observer(function Keypad({ page }: ControlProps) {
  const { missions, gate, scoring } = page
  // An empty text means that no score was given, which bars submitting; "0" is a score and allows
  // it.
  const score = missions.answer?.score ?? ''
  return (
    <MarkingScoreBoard
      notify={scoring.keypad}
      gate={gate}
      submitKey="submit"
      canSubmit={score !== ''}
      savedScore={score}
      callBack={(typed, key) => void page.run(() => scoring.keypadCallBack(typed, key))}
    />
  )
})

export function Columns({ page }: ControlProps) {
  const { gate, scoring } = page
  return (
    <MarkingScoreColumns
      notify={scoring.columns}
      gate={gate}
      callBack={(score) => void page.run(() => scoring.columnsCallBack(score))}
    />
  )
}

/** Beside it stand the points of a marked answer. */
export const Submit = observer(function Submit({ page }: ControlProps) {
  // A question without points has no `fullScore`, so its verdict code is never shown as a total.
  // Without permission to submit, `tap` is undefined.
  const { answer, list } = page.missions
  return (
    <MarkingSubmit
      gate={page.gate}
      total={list.current?.hasMarked && answer?.fullScore ? answer.score : undefined}
      tap={page.submit.canSubmit ? () => void page.run(() => 'submitWanted') : undefined}
    />
  )
})

export const Wait = observer(function Wait({ page: { missions, submit } }: ControlProps) {
  return <MarkingWait status={missions.activity.status} submittedScore={submit.submittedScore} />
})
