import { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../../common/load/qor_load'
import { kind } from '../../../json/qor_model'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { Once } from '../../../kit/life/once'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ask } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { shows, write } from '../../../net/write'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import { NoticeAddSuccessEvent } from './announcement_events'
import { type NoticeBoard, VideoNoticeModel } from './video_notice_model'

export class AnnouncementListPageState implements ScreenState {
  readonly notices = new QorLoad(requestNotices)
  readonly head = new QorRefreshListHead(this.notices)
  private signal = new AbortController().signal
  private readonly deleting = new Once()
  private readonly board: NoticeBoard

  constructor(board: NoticeBoard) {
    this.board = board
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    ZVEventBus.on(NoticeAddSuccessEvent, () => void this.head.refresh(), signal)
    void this.head.show(this.notices.endWith(signal).start(this.board))
  }

  async delete({ id }: VideoNoticeModel): Promise<void> {
    const { signal, notices } = this
    const question = { message: '确定删除该条公告？', left: '再想想', right: '确定删除', signal }
    await this.deleting.run(async () => {
      if (!(await ZVConfirm.ask(question))) return
      const sender = QorHolidayvideoNet.delete_teacher_holidayvideo_notice(id)
      const isDone = () => shows(notices.reload(), (rows) => rows.every((one) => one.id !== id))
      const sent = write(sender, kind.nothing, { signal, isDone })
      const { status } = await ZVLoading.during(sent, { signal })
      if (status !== 'done') return
      // it is gone, even if the refresh fails
      notices.set(notices.value?.filter((one) => one.id !== id) ?? [])
      void this.head.refresh()
    })
  }
}

function requestNotices(board: NoticeBoard, signal: AbortSignal) {
  return ask(noticesSender(board), kind.readable(VideoNoticeModel), signal)
}

export function noticesSender({ holiday_video_id, homework_id }: NoticeBoard): ZVNetSender {
  return QorHolidayvideoNet.get_holidayvideo_teacher_holidayvideo_notice_list(
    holiday_video_id,
    homework_id,
  )
}
