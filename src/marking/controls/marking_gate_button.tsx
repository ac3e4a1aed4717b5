import { observer } from 'mobx-react-lite'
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
  // a disabled button has no clicks
  const touch = () => {
    if (!callBack || !gate.isOpen) gate.cameTooEarly(control)
  }
  return (
    <span style={{ display: 'contents' }} onPointerDownCapture={touch}>
      <ZVSingleBtn {...button} callBack={tap} clickGap={0} />
    </span>
  )
})
