/*
 * Carries out a tap on a card's row: it asks the server for what the row needs and then opens a
 * page, the video or the native live lesson. run is the entry, and fetchAndOpen picks the way by
 * action and homework type. Readings and punch-ins share fetchWork, which turns away work that the
 * reply calls overdue or not started. open has to come first, because the requests and the loading
 * sign depend on the screen's signal.
 */
import { host } from '../../../host/current_host'
import type { QorJsonMap } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { ask, valueOf } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { QorHomeworkNet } from '../../../net/qor_homework_net'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import type { HDCardAction } from './hd_card_rows'
import { type HDListItem, isToAnswer } from './hd_list_item'
import { LiveInfo, liveInputParams } from './live_input_params'
import { watchLesson } from './watch_lesson'

/** What the rows of a list's cards open, one at a time. */
export class HDCardActions {
  /**
   * Drops a tap that comes while an earlier one is still being answered, so a double tap opens one
   * page.
   */
  private readonly once = new Once()
  /**
   * Already aborted, so before open there is no live screen to work for.
   */
  private signal = AbortSignal.abort()

  open(signal: AbortSignal): void {
    this.signal = signal
  }

  async run(action: HDCardAction, item: HDListItem): Promise<void> {
    // Documents need no request here, so they go past the lock and the loading sign.
    if (action === 'documents') {
      void QorRouter.jumpToPageWithNavigator('/HolidayResourcePage', {
        arguments: { navTitle: item.name, homework_id: item.homeworkId, isTaskResource: true },
      })
      return
    }
    await this.once.run(() =>
      ZVLoading.whileReading(this.fetchAndOpen(action, item), { signal: this.signal }),
    )
  }

  private fetchAndOpen(action: HDCardAction, item: HDListItem): Promise<void> {
    if (action === 'video') return this.video(item)
    if (action === 'live') return this.live(item)
    // Any type other than SCHEDULING is treated as a reading.
    return item.homeworkType === 'SCHEDULING' ? this.schedule(item) : this.reading(item)
  }

  private async reading(item: HDListItem): Promise<void> {
    const fetched = await this.fetchWork(
      item,
      QorHomeworkNet.get_homework_student_holidaytask_homework_reading_get(item.homeworkId),
    )
    // The list's item chooses between answering and looking back, while the reply decides whether
    // the page opens at all.
    const route = isToAnswer(item) ? '/AudioHomeworkAnswerPage' : '/AHAnswerPreviewPage'
    if (fetched) void QorRouter.jumpToPageWithNavigator(route, { arguments: fetched })
  }

  /** A punch-in can be looked at here, but not answered. */
  private async schedule(item: HDListItem): Promise<void> {
    // Checked before the request, so without enrolment nothing is fetched.
    if (!item.active) {
      ZVToast.show('暂未报名，无法进入')
      return
    }
    const fetched = await this.fetchWork(
      item,
      QorHomeworkNet.get_homework_student_holidaytask_homework_schedule_get(item.homeworkId),
    )
    if (!fetched) return
    // This comes after fetchWork, so an overdue punch-in gets the refusal text instead of this
    // hint.
    if (isToAnswer(item)) ZVToast.show('请在学生端完成打卡')
    else void QorRouter.jumpToPageWithNavigator('/ScheduleHWPreviewPage', { arguments: fetched })
  }

  /** The list may be old: the reply says whether the homework is still open. */
  private async fetchWork({ homeworkId, name }: HDListItem, sender: ZVNetSender) {
    const resultDic = valueOf(await ask(sender, kind.map, this.signal))
    if (!resultDic) return undefined
    const refusal = refusalOf(resultDic)
    // An empty refusal leaves no toast behind.
    ZVToast.show(refusal)
    return refusal ? undefined : { homeworkId: String(homeworkId), navTitle: name, resultDic }
  }

  private async video({ homeworkId, name }: HDListItem): Promise<void> {
    const sender = QorHolidayvideoNet.get_holidayvideo_student_holidayvideo_info(homeworkId)
    const resultDic = valueOf(await ask(sender, kind.map, this.signal))
    if (resultDic) watchLesson(name, resultDic)
  }

  private async live({ homeworkId }: HDListItem): Promise<void> {
    const sender = QorHolidayvideoNet.get_holidayvideo_student_holidayvideo_info_live(homeworkId)
    const info = valueOf(await ask(sender, LiveInfo, this.signal))
    if (!info) return
    // The lesson runs outside these pages. If the call to the host is rejected, the user is told
    // that the device can't enter it.
    await host()
      .commonChannel.invoke('jumpToNativeLive', [liveInputParams(homeworkId, info)])
      .catch(() => ZVToast.show('当前设备无法进入直播课堂'))
  }
}

function refusalOf({ status, unSubmitStatus, started }: QorJsonMap): string {
  // Comes first, so overdue work gets this text even when started is true.
  if (status === 'UN_SUBMIT' && unSubmitStatus === 'OVERDUE')
    return '本次练习已截止，若需补交，请联系任课老师重开练习'
  // Only a literal true lets the user in; a reply without the field counts as not started.
  return started === true ? '' : '此任务开放时间已调整，请在开放时间完成作业'
}
