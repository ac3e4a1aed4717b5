import { useEffect, useState } from 'react'
import { ZVRing } from '../../../kit/feedback/zv_ring'
import './marking_wait.css'

interface MarkingWaitProps {
  status: 'none' | 'loading' | 'submitting'
  /** What one student got last, for the teacher to see that it was meant: "4分". */
  submittedScore: string
}

/** Takes the touches while a request is under way. Bar and arrows stay free; scores have the gate. */
export function MarkingWait({ status, submittedScore }: MarkingWaitProps) {
  const isAfterSubmit = useIsAfterSubmit(status)
  if (status === 'none') return null
  return (
    <div className="marking-wait" role="status" aria-label="加载中">
      {isAfterSubmit && submittedScore && <p className="marking-wait__score">{submittedScore}</p>}
      <ZVRing />
    </div>
  )
}

/** Until the next answer is there: the score lies on the one that got it, and on no other. */
function useIsAfterSubmit(status: MarkingWaitProps['status']): boolean {
  const [isAfterSubmit, setAfterSubmit] = useState(false)
  if (status === 'submitting' && !isAfterSubmit) setAfterSubmit(true)
  useEffect(() => {
    if (status !== 'none') return undefined
    // between the reply and the request for the next answer nothing is under way
    const timer = setTimeout(() => setAfterSubmit(false))
    return () => clearTimeout(timer)
  }, [status])
  return isAfterSubmit
}
