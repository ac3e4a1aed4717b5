import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ZVSingleBtn, type ZVSingleBtnProps } from '../../kit/buttons/zv_single_btn'
import type { MarkingGate } from './marking_gate'

interface MarkingGateButtonProps extends ZVSingleBtnProps {
  gate: MarkingGate
  /** Its name among the controls of the screen. */
  control: string
}

/** A button that scores or submits. It is dimmed while it rests. */
export const MarkingGateButton = observer(function MarkingGateButton(
  props: MarkingGateButtonProps,
) {
  const { gate, control, callBack, ...button } = props
  const tap = callBack && !gate.isResting(control) ? () => gate.tap(control, callBack) : undefined
  return (
    <EarlyTouch gate={gate} control={control} isEarly={() => !callBack || !gate.isOpen}>
      <ZVSingleBtn {...button} callBack={tap} clickGap={0} />
    </EarlyTouch>
  )
})

interface EarlyTouchProps {
  gate: MarkingGate
  control: string
  isEarly: () => boolean
  children: ReactNode
}

/** A disabled button has no clicks, but the gate has to hear of the touch. */
export function EarlyTouch({ gate, control, isEarly, children }: EarlyTouchProps) {
  const touch = () => isEarly() && gate.cameTooEarly(control)
  return (
    <span style={{ display: 'contents' }} onPointerDownCapture={touch}>
      {children}
    </span>
  )
}
