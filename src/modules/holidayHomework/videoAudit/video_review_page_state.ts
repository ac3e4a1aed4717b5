import type { QorId, QorJsonMap } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import { ask } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { VHPlaylist } from '../../video/playlist/vh_video_info_item'
import { VideoPlaylistState } from '../../video/playlist/video_playlist_state'
import type { ReviewDecision } from './review_decision'

/** One video under review. It can be decided on also when it doesn't play. */
export class VideoReviewPageState {
  readonly playlist: VideoPlaylistState
  readonly saving = new Once()
  private readonly holidayvideoId: QorId

  constructor(holidayvideoId: QorId, resultDic: QorJsonMap[]) {
    const videos = VHPlaylist(resultDic)
    this.playlist = new VideoPlaylistState({ videos, first: videos[0] })
    this.holidayvideoId = holidayvideoId
  }

  open(signal: AbortSignal): void {
    this.playlist.open(signal)
  }

  /** Whether it went out, whatever the server said. The user is told also after leaving. */
  async saveAction(reviewStatus: ReviewDecision, reviewMsg: string): Promise<boolean> {
    const { holidayvideoId, playlist } = this
    if (!playlist.current) return false
    const videoIdList = [playlist.current.videoId]
    const review = { holidayvideoId, reviewStatus, reviewMsg, videoIdList }
    const sender = QorHolidayvideoNet.post_holidayvideo_teacher_holidayvideo_review_save(review)
    const answer = await this.saving.run(() => ask(sender, kind.nothing))
    if (answer?.status === 'done') ZVToast.show('提交成功')
    return answer !== undefined
  }
}
