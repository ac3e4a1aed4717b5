import { observer } from 'mobx-react-lite'
import type { MarkingPageState } from './marking_page_state'
import './marking_page_wait.css'

/**
 * Takes every touch while results are on their way or the next answer is: none of them may land on
 * another student. Only the top bar stays free.
 */
export const MarkingPageWait = observer(function MarkingPageWait(props: {
  page: MarkingPageState
}) {
  const { page } = props
  if (!page.isWaiting) return null
  const { questionManager, missionManager } = page
  const isSubmitting = missionManager.activity.status === 'submitting'
  return (
    <div className="marking-page-wait" role="status">
      {isSubmitting && !questionManager.isBatchMode() ? (
        <p className="marking-page-wait__score">{missionManager.getAllItemScore()}分</p>
      ) : (
        <div className="marking-page-wait__ring" aria-label="加载中" />
      )}
    </div>
  )
})
