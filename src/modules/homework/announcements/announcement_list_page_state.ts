/*
 * Loads the announcements of one homework, reloads them when one was published or changed, and
 * deletes them after a question. open starts the first load and ties the load, the writer and the
 * event listener to the screen's signal. Deleting runs through the writer, which gets the request
 * together with the ways to check and to show its result.
 */
import { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../../common/load/qor_load'
import { ScreenWriter } from '../../../common/load/screen_writer'
import { kind } from '../../../json/qor_model'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ask } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { shows } from '../../../net/write'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import { NoticeAddSuccessEvent } from './announcement_events'
import { type NoticeBoard, VideoNoticeModel } from './video_notice_model'

export class AnnouncementListPageState implements ScreenState {
  readonly notices = new QorLoad(requestNotices)
  readonly head = new QorRefreshListHead(this.notices)
  private signal = new AbortController().signal
  private readonly writer = new ScreenWriter(
    () => [this.notices],
    () => this.head.refresh(),
  )
  private readonly board: NoticeBoard

  constructor(board: NoticeBoard) {
    this.board = board
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.writer.endWith(signal)
    // If the new reading fails, the user is told that the announcement is out and a refresh will
    // show it.
    ZVEventBus.on(NoticeAddSuccessEvent, () => void this.head.showSent(), signal)
    void this.head.show(this.notices.endWith(signal).start(this.board))
  }

  async delete({ id }: VideoNoticeModel): Promise<void> {
    const { signal, notices } = this
    const question = { message: '确定删除该条公告？', left: '再想想', right: '确定删除', signal }
    const prepare = async () => {
      // A refusal ends the run before a request is built.
      if (!(await ZVConfirm.ask(question))) return false
      const sender = QorHolidayvideoNet.delete_teacher_holidayvideo_notice(id)
      // The deletion counts as done once a fresh list lacks the id; an empty list passes too.
      const isDone = () => shows(notices.reload(), (rows) => rows.every((one) => one.id !== id))
      // Takes the row out of the rows at hand without waiting for another reading.
      const onDone = () => notices.set(notices.value?.filter((one) => one.id !== id) ?? [])
      return { sender, isDone, onDone }
    }
    // the addresses of its pictures may be signed anew at each reading
    await this.writer.run(prepare, { about: [id] })
  }
}

function requestNotices(board: NoticeBoard, signal: AbortSignal) {
  return ask(noticesSender(board), kind.list(VideoNoticeModel), signal)
}

/**
 * Shared with the page for writing, which looks for its own announcement in this same list.
 */
export function noticesSender({ holiday_video_id, homework_id }: NoticeBoard): ZVNetSender {
  return QorHolidayvideoNet.get_holidayvideo_teacher_holidayvideo_notice_list(
    holiday_video_id,
    homework_id,
  )
}
