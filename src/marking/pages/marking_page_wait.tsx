import { observer } from 'mobx-react-lite'
import { ZVRing } from '../../kit/feedback/zv_ring'
import type { MarkingPageState } from './marking_page_state'
import './marking_page_wait.css'

interface PageProps {
  page: MarkingPageState
}

/**
 * Takes the touches while results are on their way or the next answer is: no score may land on
 * another student. The top bar stays free, and the way to the students before and after.
 */
export const MarkingPageWait = observer(function MarkingPageWait({ page }: PageProps) {
  const { status } = page.missionManager.activity
  const isSubmitting = status === 'submitting'
  return (
    <>
      {page.isWaiting && (
        <div className="marking-page-wait" role="status" aria-label="加载中">
          {/* the board has a ring of its own */}
          {status !== 'none' && <ZVRing />}
        </div>
      )}
      <p
        className={`marking-page-wait__score ${isSubmitting ? 'marking-page-wait__score--sent' : ''}`}
      >
        {page.submittedScore}
      </p>
    </>
  )
})
