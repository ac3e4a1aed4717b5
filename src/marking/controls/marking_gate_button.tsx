import { observer } from 'mobx-react-lite'
import { ZVSingleBtn, type ZVSingleBtnProps } from '../../kit/buttons/zv_single_btn'
import type { MarkingGate } from './marking_gate'
import './marking_gate_button.css'

interface MarkingGateButtonProps extends ZVSingleBtnProps {
  gate: MarkingGate
  /** It submits what is there. Otherwise it gives a score of its own. */
  submits?: boolean
}

/** A button that scores or submits. */
export const MarkingGateButton = observer(function MarkingGateButton(
  props: MarkingGateButtonProps,
) {
  const { gate, submits, callBack, className = '', ...button } = props
  const isFaint = submits ? gate.isRefusingSubmit : gate.isRefusing
  const tap = () => {
    if (!callBack) return
    if (submits) gate.tapSubmit(callBack)
    else gate.tap(callBack, { act: 'whole' })
  }
  return (
    // a disabled button doesn't hear a touch
    <span
      style={{ display: 'contents' }}
      onPointerDownCapture={callBack ? undefined : () => gate.miss()}
    >
      <ZVSingleBtn
        {...button}
        callBack={callBack && tap}
        hasOwnJudge
        isResting={submits ? !gate.takesSubmit : gate.isResting}
        className={`marking-gate-button ${isFaint ? 'marking-gate-button--refusing' : ''} ${className}`}
      />
    </span>
  )
})
