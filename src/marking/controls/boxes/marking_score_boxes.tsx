import { useDrag } from '@use-gesture/react'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ignoreClick } from '../../../kit/buttons/ignore_click'
import { tapSlip } from '../../../kit/buttons/tap_slip'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { shortScore, spokenScore } from '../scores/score_values'
import type { MarkingGate } from '../marking_gate'
import { useViewSize } from '../use_view_size'
import type { MarkingBoxPlaces } from './marking_box_places'
import './marking_score_boxes.css'

/** One score of the answer on the board. */
export interface MarkingScoreBox {
  readonly showName: string
  /** Empty: not scored yet, and the full score stands there in grey. */
  readonly score: string
  readonly questionScore: string
  readonly isCurrent?: boolean
  /** Buttons that stand in place of the score. */
  readonly choices?: ReactNode
  /** The picture that stands in place of the score: right, or wrong. */
  readonly mark?: string | undefined
  /** What that picture says, where a tap does not change it. */
  readonly markName?: string | undefined
}

interface BoxActions<Box> {
  places: MarkingBoxPlaces
  gate: MarkingGate
  /** A tap on a box. */
  select?: (box: Box) => void
  /** A tap on its mark. */
  toggle?: (box: Box) => void
}

/** Lies over the answer board with a small box for each score. A drag moves one out of the way. */
export function MarkingScoreBoxes<Box extends MarkingScoreBox>(
  props: BoxActions<Box> & { boxes: readonly Box[] },
) {
  const { boxes, places, gate, select, toggle } = props
  const view = useViewSize((size) => places.setSize(size))
  return (
    <>
      <Rows places={places} count={boxes.length} />
      {/* a button with the focus would take the keys from the keypad */}
      <div
        ref={view}
        className="marking-group-view"
        onMouseDown={(event) => event.preventDefault()}
      >
        {boxes.map((box, index) => (
          <MarkingGroupItem
            key={index}
            box={box}
            index={index}
            places={places}
            select={select && (() => gate.choose(() => select(box)))}
            toggle={toggle && (() => gate.tap(() => toggle(box), { act: 'whole' }))}
          />
        ))}
      </div>
    </>
  )
}

/** Keeps the paper below the boxes. */
const Rows = observer(function Rows(props: { places: MarkingBoxPlaces; count: number }) {
  const height = props.places.rowsHeight(props.count)
  return <div className="marking-group-view__rows" style={{ height }} />
})

interface MarkingGroupItemProps {
  box: MarkingScoreBox
  index: number
  places: MarkingBoxPlaces
  select: (() => void) | undefined
  toggle: (() => void) | undefined
}

const MarkingGroupItem = observer(function MarkingGroupItem(props: MarkingGroupItemProps) {
  const { box, index, places, select, toggle } = props
  const { showName, score, questionScore, isCurrent, mark } = box
  const { x, y, width, height, isHidden } = places.rectOf(index)
  const showsScore = !mark && !box.choices
  return (
    <div
      className={`marking-group-item ${isCurrent ? 'marking-group-item--current' : ''}`}
      style={{ translate: `${x}px ${y}px`, width, height }}
      hidden={isHidden}
      {...useBoxDrag(index, places)}
    >
      <button
        type="button"
        className="marking-group-item__select"
        aria-label={showsScore ? `${showName} ${spokenScore(score, questionScore)}` : undefined}
        aria-current={isCurrent}
        onClick={select}
      >
        <span className="marking-group-item__name">{showName}</span>
        {showsScore && (
          <span
            className={`marking-group-item__score ${score ? 'marking-group-item__score--given' : ''}`}
          >
            {shortScore(score || questionScore)}
          </span>
        )}
      </button>
      {mark && !toggle && (
        <span className="marking-group-item__mark">
          <OwnPicture
            src={`images/${mark}.svg`}
            alt={box.markName}
            width={21}
            height={15}
            draggable={false}
          />
        </span>
      )}
      {mark && toggle && (
        <button
          type="button"
          className="marking-group-item__mark"
          aria-label={`${showName}${Number(score) === 0 ? '判对' : '判错'}`}
          onClick={toggle}
        >
          <OwnPicture src={`images/${mark}.svg`} alt="" width={21} height={15} />
        </button>
      )}
      {box.choices}
    </div>
  )
})

function useBoxDrag(index: number, places: MarkingBoxPlaces) {
  const bind = useDrag<PointerEvent>(
    ({ last, xy, initial, memo = places.placeOf(index) }) => {
      places.drag(index, { x: memo.x + xy[0] - initial[0], y: memo.y + xy[1] - initial[1] })
      if (last) {
        places.drop()
        ignoreClick()
      }
      return memo
    },
    { threshold: tapSlip, pointer: { keys: false } },
  )
  return bind()
}
