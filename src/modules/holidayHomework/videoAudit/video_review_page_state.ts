/*
 * Holds the playlist of the video under review and sends the decision on it. open sets up a
 * comparison of the video's log before and after, by which saveAction can tell whether a review
 * was stored. The save runs through saving, which the page watches, and an outcome that arrives
 * after the screen has closed is announced with a LateReviewEvent.
 */
import type { QorId, QorJsonMap } from '../../../json/qor_json'
import { kind, readIfPossible } from '../../../json/qor_model'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { Once } from '../../../kit/life/once'
import { ask } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { silent } from '../../../net/qor_sender'
import { compareWithNow, write } from '../../../net/write'
import { VHPlaylist } from '../../video/playlist/vh_video_info_item'
import { VideoPlaylistState } from '../../video/playlist/video_playlist_state'
import { LateReviewEvent } from './late_review_event'
import type { ReviewDecision } from './review_decision'
import { ReviewInfo } from './video_list_review_page_state'
import type { VideoReviewLog } from './video_plan_info_bo'

/** One video under review. It can be decided on also when it doesn't play. */
export class VideoReviewPageState {
  readonly playlist: VideoPlaylistState
  readonly saving = new Once()
  private readonly holidayvideoId: QorId
  /**
   * Until open replaces it, there is no log to read and the reading counts as dropped.
   */
  private logs = compareWithNow<VideoReviewLog[]>(async () => ({ status: 'dropped' }))
  /**
   * Nobody holds this controller, so before open the signal is never aborted and no save counts as
   * late.
   */
  private signal = new AbortController().signal

  constructor(holidayvideoId: QorId, resultDic: QorJsonMap[]) {
    // Unreadable records give an empty playlist without a current video, and saveAction then
    // returns false.
    const videos = readIfPossible(VHPlaylist, resultDic) ?? []
    this.playlist = new VideoPlaylistState({ videos, first: videos[0] })
    this.holidayvideoId = holidayvideoId
  }

  open(signal: AbortSignal): void {
    this.playlist.open(signal)
    this.signal = signal
    const sender = QorHolidayvideoNet.get_holidayvideo_teacher_holidayvideo_my_audit_detail(
      this.holidayvideoId,
    )
    const id = this.playlist.current?.videoId
    // The answer covers the whole plan, so the logs of the other videos are dropped. If the id
    // isn't found, the log is empty.
    const logs = kind.into(ReviewInfo, ({ videos }) =>
      videos.flatMap(({ videoId, reviewLogList }) => (videoId === id ? reviewLogList : [])),
    )
    this.logs = compareWithNow(() => ask(silent(sender), logs))
  }

  /** Whether it went out, whatever the server said. The user is told also after leaving. */
  async saveAction(reviewStatus: ReviewDecision, reviewMsg: string): Promise<boolean> {
    const { holidayvideoId, playlist } = this
    if (!playlist.current) return false
    const { videoId } = playlist.current
    // a colleague may have decided otherwise since, so only the newest counts
    const isDone = () =>
      this.logs(([newest, ...earlier], before) => {
        const isThis = newest?.reviewStatus === reviewStatus && newest.reviewMsg === reviewMsg
        // The length guards against an older, identical review. With 2 entries before, a stored
        // review makes 3, so earlier has 2 and the test holds; if nothing was added, earlier has 1
        // and it fails.
        return isThis && earlier.length >= before.length
      })
    const answer = await this.saving.run(async () => {
      // Without a played id the listed one is sent, so a video that doesn't play can still be
      // decided on.
      const videoIdList = [(await playlist.playedId()) ?? videoId]
      const review = { holidayvideoId, reviewStatus, reviewMsg, videoIdList }
      const sender = QorHolidayvideoNet.post_holidayvideo_teacher_holidayvideo_review_save(review)
      return write(sender, kind.nothing, { isDone })
    })
    if (answer?.status === 'done') ZVToast.show('提交成功')
    // The list may have reloaded on closing, before the server had stored the review, so it is
    // told again now.
    if (answer && this.signal.aborted) ZVEventBus.fire(new LateReviewEvent())
    return answer !== undefined
  }
}
