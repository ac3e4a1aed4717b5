/*
 * Plays a video and sends the auditor's decision on it. A tap on a decision opens a dialog for the
 * note, whose callback hands both to the state; once the review went out, the screen closes with
 * 'refresh', on which the video list reloads. While a save runs the buttons have no callback and a
 * ring shows.
 */
import { observer } from 'mobx-react-lite'
import { ZVBarBtn } from '../../../kit/buttons/zv_bar_btn'
import { ZVRing } from '../../../kit/feedback/zv_ring'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { VideoPlaylistFrame } from '../../video/playlist/video_playlist_frame'
import { decisionNames, type ReviewDecision } from './review_decision'
import { showReviewPassDialog } from './review_pass_dialog'
import { VideoReviewPageState } from './video_review_page_state'
import './video_review_page.css'

/** An auditor watches a video, and passes it, fails it or adds a note. */
export const VideoReviewPage = observer(function VideoReviewPage({
  args,
}: PageProps<'/VideoReviewPage'>) {
  const layer = useLayer<'/VideoReviewPage'>()
  const state = useScreenState(() => new VideoReviewPageState(args.holidayvideoId, args.resultDic))
  // A video that has passed can only be given a note; any other status, 'FAILURE' included, gets
  // both decisions.
  const offered: ReviewDecision[] =
    args.reviewStatus === 'SUCCESS' ? ['APPEND'] : ['SUCCESS', 'FAILURE']
  const save = async (decision: ReviewDecision, note: string) => {
    // true says that the review went out, not that the server took it, so the list has to be
    // loaded again either way. On false the screen stays open.
    if (await state.saveAction(decision, note)) layer.close('refresh')
  }
  const decide = (decision: ReviewDecision) =>
    showReviewPassDialog(decision, (note) => void save(decision, note))
  const isSaving = state.saving.isRunning
  // Someone who leaves during a save can't know its outcome yet, so the list is told to reload in
  // that case too.
  return (
    <VideoPlaylistFrame
      state={state.playlist}
      title={args.navTitle}
      onLeave={() => layer.close(isSaving ? 'refresh' : undefined)}
    >
      <div className="video-review">
        <h2>{args.videoTitle}</h2>
        <div className="video-review__actions">
          {offered.map((decision) => (
            <ZVBarBtn
              key={decision}
              title={decisionNames[decision]}
              callBack={isSaving ? undefined : () => decide(decision)}
              borderColor="var(--main-color)"
              textColor="var(--main-color)"
            />
          ))}
        </div>
        {isSaving && <ZVRing />}
      </div>
    </VideoPlaylistFrame>
  )
})
