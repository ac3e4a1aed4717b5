import { ZVRing } from '../../../kit/feedback/zv_ring'
import './marking_wait.css'

interface MarkingWaitProps {
  status: 'none' | 'loading' | 'submitting'
  /** What one student got last, for the teacher to see that it was meant: "4分". */
  submittedScore: string
}

/** Takes the touches while a request is under way. Bar and arrows stay free; scores have the gate. */
export function MarkingWait({ status, submittedScore }: MarkingWaitProps) {
  return (
    <>
      {status !== 'none' && (
        <div className="marking-wait" role="status" aria-label="加载中">
          <ZVRing />
        </div>
      )}
      <p
        className={`marking-wait__score ${status === 'submitting' ? 'marking-wait__score--sent' : ''}`}
      >
        {submittedScore}
      </p>
    </>
  )
}
