/*
 * Draws one movable score box over the answer and turns gestures into calls on the shared view
 * state. With the appeal type 'right', the box has a second button that switches between full
 * marks and none; otherwise it shows the score itself. Selection and score changes are reported to
 * the screen through the two callbacks.
 */
import { useDrag } from '@use-gesture/react'
import { observer } from 'mobx-react-lite'
import { ignoreClick } from '../../../kit/buttons/ignore_click'
import type { QuestionIndexPath } from '../../manager/question_manager'
import { isSameScore } from '../../manager/score_text'
import { useMarking } from '../../pages/marking_context'
import { shortScore } from '../../models/score_values'
import type { MarkingGroupItemModel } from './marking_group_item_model'
import type { MarkingGroupViewState } from './marking_group_view_state'

interface MarkingGroupItemProps {
  box: MarkingGroupItemModel
  state: MarkingGroupViewState
  selectItemCallBack: (path: QuestionIndexPath) => void
  scoreChangeCallBack: () => void
}

/** A score box. A tap selects its scoring item, a drag moves it out of the way. */
export const MarkingGroupItem = observer(function MarkingGroupItem(props: MarkingGroupItemProps) {
  const { box, state, selectItemCallBack, scoreChangeCallBack } = props
  const { questionManager } = useMarking()
  const { section, row } = questionManager.currentIndexPath
  // Both parts of the path must match, because the same row number occurs in different sections.
  const isCurrent = section === box.path.section && row === box.path.row
  const isRightOrWrong = questionManager.getCurrentSetting()?.appealType === 'right'
  const score = state.scoreOf(box)
  // Tapping the current box does not ask the screen to select it again.
  const select = () => {
    if (!isCurrent) selectItemCallBack(box.path)
  }
  // The score callback also runs for the current box, where select does nothing, because its score
  // has changed all the same.
  const toggle = () => {
    // scored first: the screen does not leave an unscored item for another one
    state.toggleScore(box)
    select()
    scoreChangeCallBack()
  }
  return (
    <div
      className={`marking-group-item ${isCurrent ? 'marking-group-item--current' : ''}`}
      style={{ translate: `${box.x}px ${box.y}px` }}
      {...useBoxDrag(box, state)}
    >
      <button
        type="button"
        className="marking-group-item__select"
        aria-current={isCurrent}
        onClick={select}
      >
        <span className="marking-group-item__name">{box.showName}</span>
        {!isRightOrWrong && <Score score={score} questionScore={box.questionScore} />}
      </button>
      {isRightOrWrong && (
        <button
          type="button"
          className="marking-group-item__mark"
          aria-label={`${box.showName}${Number(score) === 0 ? '判对' : '判错'}`}
          onClick={toggle}
        >
          <img src={markImage(score, box.questionScore)} alt="" width={21} height={15} />
        </button>
      )}
    </div>
  )
})

/**
 * An unscored item shows its full marks in the light colour as a hint. A given score is red, and
 * that includes '0', which as a non-empty string is truthy.
 */
function Score({ score, questionScore }: { score: string; questionScore: string }) {
  const color = score ? '#f0384f' : 'var(--light-text-color)'
  return (
    <span className="marking-group-item__score" style={{ color }}>
      {shortScore(score || questionScore)}
    </span>
  )
}

/**
 * An item worth '2' shows the plain tick while unscored, the red tick at '2', and the cross for
 * anything else, so partial marks such as '1' count as wrong here.
 */
function markImage(score: string, questionScore: string): string {
  if (score === '') return 'images/score_right.svg'
  return isSameScore(score, questionScore) ? 'images/score_right_red.svg' : 'images/score_wrong.svg'
}

function useBoxDrag(box: MarkingGroupItemModel, state: MarkingGroupViewState) {
  // The memo holds the box's place when the drag began. Without it, the total distance would be
  // added again to a box that has already moved.
  const bind = useDrag<PointerEvent>(
    ({ last, xy, initial, memo = { x: box.x, y: box.y } }) => {
      // For example, a box at x 12 that is grabbed at 100 and pulled to 130 goes to 12 + 130 - 100
      // = 42.
      state.drag(box, memo.x + xy[0] - initial[0], memo.y + xy[1] - initial[1])
      if (last) {
        state.drop()
        // Releasing the pointer can still produce a click on the button beneath, which would
        // select or score the box that was merely moved.
        ignoreClick()
      }
      // Whatever is returned comes back as memo in the next call of the same drag.
      return memo
    },
    { threshold: 4, pointer: { keys: false } },
  )
  return bind()
}
