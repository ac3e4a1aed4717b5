import { useDrag } from '@use-gesture/react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { Size } from '../../../../board/board_geometry'
import { clamp } from '../../../../common/format/clamp'
import { ignoreClick } from '../../../../kit/buttons/ignore_click'
import { tapSlip } from '../../../../kit/buttons/tap_slip'
import { MarkingSubmit } from '../../../../marking/controls/frame/marking_frame'
import { MarkingGateButton } from '../../../../marking/controls/marking_gate_button'
import { useViewSize } from '../../../../marking/controls/use_view_size'
import { Keypad, type PageProps } from './classwork_controls'
import './classwork_submit_group.css'

/**
 * `flag` names the setting that shows a button. `verdict` goes to `quickSubmit` and is also the
 * end of a CSS class name, so the style sheet must change along with it.
 */
const quickButtons = [
  { title: '全对提交', verdict: 'right', flag: 'showAllCorrectButton' },
  { title: '全错提交', verdict: 'wrong', flag: 'showAllWrongButton' },
] as const

/** "提交" and the quick buttons, which can be dragged off the answer. */
export const ClassworkSubmitGroup = observer(function ClassworkSubmitGroup({ page }: PageProps) {
  const { uiNotify, activity, gate, scoring, submit } = page
  const { area, group, position, drag } = useDraggedCorner()
  // The group is hidden and not unmounted while the score board shows, so the place it was dragged
  // to, which is state of this component, is still there afterwards.
  return (
    <div ref={area} className="classwork-submit-group" hidden={uiNotify.scoreBoardShow}>
      <div ref={group} className="classwork-submit-group__row" style={position} {...drag}>
        <div className="classwork-submit-group__submit">
          <MarkingSubmit
            gate={gate}
            total={scoring.total}
            title={activity.status === 'submitting' ? '提交中' : '提交'}
            tap={submit.canSubmit ? () => void page.run(() => 'submitWanted') : undefined}
          />
        </div>
        <QuickButtons page={page} />
      </div>
    </div>
  )
})

/** The group's own place, wherever it has been dragged: as large, and empty. */
export function ClassworkSubmitPlace({ page }: PageProps) {
  // The real quick buttons are used here too, so the place grows and shrinks with the settings
  // just as the group does.
  return (
    <div className="classwork-submit-group__place">
      <div className="classwork-submit-group__submit" />
      <QuickButtons page={page} />
    </div>
  )
}

/** The keypad has a key that submits, and only the quick buttons at its side. */
export function KeypadAndQuickButtons({ page }: PageProps) {
  return (
    <div className="classwork-submit-group__keypad">
      <QuickButtons page={page} />
      <Keypad page={page} />
    </div>
  )
}

const QuickButtons = observer(function QuickButtons({ page }: PageProps) {
  const shown = quickButtons.filter(({ flag }) => page.local.setting[flag])
  // Without any button there is no column either, so it leaves no gap beside its neighbour.
  if (shown.length === 0) return null
  return (
    <div className="classwork-submit-group__column">
      {shown.map(({ title, verdict }) => (
        <MarkingGateButton
          key={verdict}
          gate={page.gate}
          callBack={() => void page.run(() => page.quickSubmit(verdict))}
          className={`classwork-submit-group__quick classwork-submit-group__quick--${verdict}`}
        >
          {title}
        </MarkingGateButton>
      ))}
    </div>
  )
})

const noSize: Size = { width: 0, height: 0 }

/** The distance of `group` from the lower right corner of `area`, which it never leaves. */
function useDraggedCorner() {
  // The offset as dragged, without limits. It is limited only when drawn, so a group pushed
  // inwards by a smaller area returns when the area grows again.
  const [wanted, setWanted] = useState({ right: 54, bottom: 12 })
  const [room, setRoom] = useState(noSize)
  const [size, setSize] = useState(noSize)
  // In an area 800 wide a group 200 wide can have a `right` from 0 to 600; a wanted 650 is drawn
  // at 600. Before anything is measured both limits are 0, which puts the group in the corner.
  const position = {
    right: clamp(wanted.right, 0, room.width - size.width),
    bottom: clamp(wanted.bottom, 0, room.height - size.height),
  }
  // `memo` is unset at the first event of a drag and then takes the drawn position, not the wanted
  // one. Otherwise a group held at the edge would first have to make up the surplus before it
  // moved.
  const bind = useDrag<PointerEvent>(
    ({ last, xy: [x, y], initial: [fromX, fromY], memo = position }) => {
      // The offsets count from the right and the bottom, so they grow as the pointer moves left or
      // up: from 54, a move from x 300 to x 260 gives 94.
      setWanted({ right: memo.right + fromX - x, bottom: memo.bottom + fromY - y })
      // Letting go over a button would otherwise count as a click on it and could submit.
      if (last) ignoreClick()
      return memo
    },
    { threshold: tapSlip, pointer: { keys: false } },
  )
  return { area: useViewSize(setRoom), group: useViewSize(setSize), position, drag: bind() }
}
