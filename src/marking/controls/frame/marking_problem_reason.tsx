/*
 * Renders one row with an icon, the reason, the submitter and, when `swap` is given, a button that
 * hands its tap on. It holds no state, so what it shows changes only with its props.
 */
import type { ReactNode } from 'react'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../../kit/frame/own_picture'
import './marking_notes.css'

interface MarkingProblemReasonProps {
  /**
   * May be markup, whereas `submitUser` is plain text.
   */
  reason: ReactNode
  submitUser: string
  /** Absent: other pictures would not help. */
  swap: (() => void) | undefined
}

/** Above a problem paper: why it was reported, and by whom. */
export function MarkingProblemReason({ reason, submitUser, swap }: MarkingProblemReasonProps) {
  return (
    <div className="marking-page-notes__row">
      <OwnPicture src="images/ic_exception_message.svg" alt="" width={14} height={14} />
      <p className="marking-page-notes__text">
        <i>问题卷原因：</i>
        {reason}
        <span className="marking-page-notes__divider" />
        <i>提交人：</i>
        {submitUser}
      </p>
      {swap && (
        <ZVSingleBtn callBack={swap} className="marking-page-notes__swap">
          置换图片
        </ZVSingleBtn>
      )}
    </div>
  )
}
