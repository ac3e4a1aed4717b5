import { observer } from 'mobx-react-lite'
import { type ReactNode, useDeferredValue } from 'react'
import { FloatingCornerContext } from '../../../board/floating_corner'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { ZVAppBar } from '../../../kit/frame/zv_app_bar'
import { ZVScaffold } from '../../../kit/frame/zv_scaffold'
import { OwnPicture } from '../../../kit/frame/own_picture'
import type { MarkingGate } from '../marking_gate'
import { MarkingGateButton } from '../marking_gate_button'
import type { MarkingUINotify } from '../marking_ui_notify'
import { MarkingWait } from './marking_wait'
import { useFloatingCorner } from './use_floating_corner'
import './marking_frame.css'

interface MarkingFrameProps {
  notify: MarkingUINotify
  bar: ReactNode
  /** Above the board: what others have said about the answer. */
  notes?: ReactNode
  /**
   * The board, and what lies on it. It stays in place, with its zoom, while something covers it.
   * Score boxes have their rows above the paper, and beside them lie the arrows.
   */
  board: ReactNode
  /** Several students, in place of the board, its tools and its arrows. */
  list?: ReactNode
  tools: ReactNode
  arrows?: ReactNode
  /** The notifier says which is shown: the keypad, or the columns with the submit button. */
  keypad: ReactNode
  columns: ReactNode
  /** The end of an answer comes out from under this, as from under the keypad. */
  submit: ReactNode
  /** Over keypad and columns: what can be dragged. `submit` is then as large, and empty. */
  floating?: ReactNode
  /** In place of all that, when there is nothing to mark. */
  cover?: ReactNode
  /** Over the cover: what leads past an answer that can't be loaded. */
  coverArrows?: ReactNode
  wait: ReactNode
}

/** Where everything stands on a marking screen, within reach of the thumbs. */
export const MarkingFrame = observer(function MarkingFrame(props: MarkingFrameProps) {
  const { notify, bar, cover, coverArrows, wait } = props
  // on a slow tablet, board and keys would hold up the frame that answers the tap
  const isFramed = useDeferredValue(true, false)
  return (
    <ZVScaffold
      appBar={<ZVAppBar backgroundColor="var(--main-color)" toolbarHeight={0} elevation={0} />}
      backgroundColor="white"
      body={
        <div className="marking-frame">
          {bar}
          <main className="marking-frame__area">
            {isFramed && (
              <div
                className={`marking-frame__answers ${notify.isOpening ? 'marking-frame__answers--unknown' : ''}`}
                hidden={Boolean(cover)}
              >
                <Answers {...props} hasKeypad={notify.scoreBoardShow} />
              </div>
            )}
            {cover && <div className="marking-frame__cover">{cover}</div>}
            {cover && coverArrows}
            {/* one ring, however many requests lead to the first answer */}
            {notify.isOpening ? <MarkingWait status="loading" submittedScore="" /> : wait}
          </main>
        </div>
      }
    />
  )
})

function Answers(props: MarkingFrameProps & { hasKeypad: boolean }) {
  const { notes, board, list, tools, arrows, keypad, columns, submit, hasKeypad } = props
  const views = useFloatingCorner()
  return (
    <FloatingCornerContext value={views.corner}>
      <div className={`marking-frame__content ${hasKeypad ? 'marking-frame__content--wide' : ''}`}>
        <div className="marking-frame__single" hidden={Boolean(list)}>
          {notes}
          <div ref={views.board} className="marking-frame__board">
            {board}
            {arrows}
          </div>
        </div>
        {list}
      </div>
      {!list && <div className="marking-frame__tools">{tools}</div>}
      {!hasKeypad && <div className="marking-frame__columns">{columns}</div>}
      <div
        ref={views.floating}
        className={hasKeypad ? 'marking-frame__keypad' : 'marking-frame__submit'}
      >
        {hasKeypad ? keypad : submit}
      </div>
      {props.floating}
    </FloatingCornerContext>
  )
}

type Tap = (() => void) | undefined

/** To the students before and after this one. An arrow without an action is dimmed. */
export function MarkingArrows({ last, next }: { last: Tap; next: Tap }) {
  return (
    <div className="marking-arrows">
      <Arrow to="last" label="上一份" tap={last} />
      <Arrow to="next" label="下一份" tap={next} />
    </div>
  )
}

function Arrow({ to, label, tap }: { to: 'last' | 'next'; label: string; tap: Tap }) {
  return (
    <ZVSingleBtn callBack={tap} clickGap={0} label={label} className="marking-arrows__arrow">
      <OwnPicture src={`images/icon_appeal_${to}stu.svg`} alt="" width={34} height={34} />
    </ZVSingleBtn>
  )
}

/** The button that submits, with the total that is to be seen beside it. */
export function MarkingSubmit(props: {
  gate: MarkingGate
  total?: string | undefined
  title?: string
  tap: Tap
}) {
  const { gate, total, title = '提交', tap } = props
  return (
    <>
      {total && <output className="marking-frame__total">{total}分</output>}
      <MarkingGateButton gate={gate} submits callBack={tap} className="marking-frame__pill">
        {title}
      </MarkingGateButton>
    </>
  )
}
