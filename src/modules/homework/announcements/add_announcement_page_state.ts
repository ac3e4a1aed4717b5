/*
 * Holds the draft of an announcement and sends it, as a new one or as a change when the arguments
 * bring a notice. publish guards against a second sending and reports success; send uploads the
 * pictures first and then writes the notice with their addresses. If the outcome of the write is
 * in doubt, the teacher's list is consulted to see whether the announcement has arrived. open must
 * come before publish, as it supplies the screen's signal and the reading of that list.
 */
import { areSamePictures } from '../../../common/media/unsigned_address'
import { kind } from '../../../json/qor_model'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { after, onEnd } from '../../../kit/life/lifetime'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ask } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { silent } from '../../../net/qor_sender'
import { compareWithNow, oneMore, write } from '../../../net/write'
import { PictureDraft } from '../media/picture_draft'
import { NoticeAddSuccessEvent } from './announcement_events'
import { noticesSender } from './announcement_list_page_state'
import { VideoNoticeModel } from './video_notice_model'

type Arguments = RouteArguments['/AddAnnouncementPage']

const rules = { maxPictures: 9, ossPrefixType: 'HOLIDAY_TASK' } as const

export class AddAnnouncementPageState implements ScreenState {
  readonly draft: PictureDraft
  /**
   * Goes from 'writing' to 'publishing', then on to 'published' for good, or back to 'writing'
   * after a failure so that the user can try again.
   */
  private status: 'writing' | 'publishing' | 'published' = 'writing'
  private signal = new AbortController().signal
  private notices = compareWithNow<VideoNoticeModel[]>(async () => ({ status: 'dropped' }))
  private readonly args: Arguments

  constructor(args: Arguments) {
    this.args = args
    this.draft = new PictureDraft(
      rules,
      args.notice_model?.noticeContent,
      args.notice_model?.imageUrls,
    )
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.draft.open(signal)
    const notices = silent(noticesSender(this.args))
    // The reading gets no signal, so the end of the screen does not cut it off.
    this.notices = compareWithNow(() => ask(notices, kind.list(VideoNoticeModel)))
  }

  get canPublish(): boolean {
    return this.draft.text.trim() !== '' || this.draft.pictures.length > 0
  }

  async publish(close: () => void): Promise<void> {
    if (this.status !== 'writing') return
    const { signal } = this
    this.status = 'publishing'
    this.status = (await ZVLoading.during(this.send(), { signal })) ? 'published' : 'writing'
    if (this.status !== 'published') return
    // the list hears of it also when the user leaves first
    onEnd(signal, () => ZVEventBus.fire(new NoticeAddSuccessEvent()))
    // Tied to the signal, so a screen that has already ended is not closed again.
    after(300, close, signal)
  }

  private async send(): Promise<boolean> {
    const { args, draft } = this
    const imageUrls = await draft.upload()
    // Without the uploaded addresses nothing is written, and publish goes back to 'writing'.
    if (!imageUrls) return false
    const sender = QorHolidayvideoNet.post_or_put_teacher_holidayvideo_notice({
      holidayvideoId: args.holiday_video_id,
      homeworkId: args.homework_id,
      noticeContent: draft.text,
      noticeId: args.notice_model?.id,
      imageUrls,
    })
    // Both texts are trimmed because the draft goes out untrimmed: ' 答疑' sent and '答疑' listed
    // count as the same.
    const isThis = (notice: VideoNoticeModel) =>
      notice.noticeContent.trim() === draft.text.trim() &&
      areSamePictures(notice.imageUrls, imageUrls)
    const isDone = () => this.notices(oneMore(isThis))
    // A change names its notice, so sending it twice leaves one; a repeated new announcement could
    // appear twice.
    const isRepeatable = args.notice_model !== undefined
    return (await write(sender, kind.nothing, { isRepeatable, isDone })).status === 'done'
  }
}
