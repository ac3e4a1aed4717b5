import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ZVSingleBtn, type ZVSingleBtnProps } from '../../kit/buttons/zv_single_btn'
import type { MarkingGate } from './marking_gate'

interface MarkingGateButtonProps extends ZVSingleBtnProps {
  gate: MarkingGate
  /** For one that can submit without a score being entered: its name on the screen. */
  submits?: string
}

/** A button that scores or submits. It is dimmed while it rests. */
export const MarkingGateButton = observer(function MarkingGateButton(
  props: MarkingGateButtonProps,
) {
  const { gate, submits, callBack, ...button } = props
  const isTaken = callBack && (submits === undefined ? gate.isOpen : gate.accepts(submits))
  const tap = () => {
    if (!callBack) return
    if (submits === undefined) gate.tap(callBack)
    else gate.tapSubmit(submits, callBack)
  }
  const touch = () => {
    if (submits === undefined || isTaken) gate.touch()
    else gate.refuse(submits)
  }
  return (
    <IdleTouch hear={touch}>
      <ZVSingleBtn {...button} callBack={isTaken ? tap : undefined} clickGap={0} />
    </IdleTouch>
  )
})

/** The gate has to hear of a touch before its click comes, and a disabled button has none. */
export function IdleTouch(props: { hear: (() => void) | undefined; children: ReactNode }) {
  return (
    <span style={{ display: 'contents' }} onPointerDownCapture={props.hear}>
      {props.children}
    </span>
  )
}
