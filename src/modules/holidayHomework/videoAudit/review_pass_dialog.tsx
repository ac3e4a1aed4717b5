/*
 * Shows a sheet in which an auditor writes an opinion on a decision, and passes the text to the
 * caller's callback. The decision sets the title and whether the opinion is required. Sending it
 * is left to the caller.
 */
import { useState } from 'react'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import { ZVConfirmBar } from '../../../kit/sheets/zv_confirm_bar'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import { decisionNames, type ReviewDecision } from './review_decision'
import './review_pass_dialog.css'

/** Asks for the opinion that goes with a decision. `onConfirm` gets it as it was typed. */
export function showReviewPassDialog(decision: ReviewDecision, onConfirm: (note: string) => void) {
  ZVSheet.sheet(() => <ReviewPassDialog decision={decision} onConfirm={onConfirm} />, {
    enableDrag: false,
    foldsKeyboardFirst: true,
  })
}

function ReviewPassDialog(props: { decision: ReviewDecision; onConfirm: (note: string) => void }) {
  const layer = useLayer()
  const [note, setNote] = useState('')
  // A rejection needs a reason; the other two decisions may go with an empty note.
  const needsNote = props.decision === 'FAILURE'
  const hint = needsNote ? '请输入审核意见' : '请输入审核意见（非必填）'
  const confirm = () => {
    // A sheet that is already closing ignores further taps, so one decision isn't confirmed twice.
    if (!layer.isLive) return
    // Closing comes first, so the callback doesn't act with this sheet still on top.
    layer.close()
    props.onConfirm(note)
  }
  // Without a handler the bar can't confirm. Blanks alone don't count as a reason, but trimming is
  // just for this check: " ok " reaches the callback with its blanks.
  return (
    <ZVCommonSheet title={decisionNames[props.decision]} height="min(486px, 100dvh - 40px)">
      <div className="review-pass-dialog">
        <textarea
          aria-label={hint}
          placeholder={hint}
          value={note}
          onChange={(event) => setNote(event.target.value)}
        />
        <ZVConfirmBar
          onConfirm={needsNote && note.trim() === '' ? undefined : confirm}
          topLine={false}
          btnMargin={14}
        />
      </div>
    </ZVCommonSheet>
  )
}
