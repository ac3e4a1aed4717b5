/*
 * Loads the topics of one holiday task page by page and carries out what a tap on a topic's entry
 * asks for. Calling open ties the list, the media and the row refresh to the screen's signal and
 * starts the listening. After that, a return to the screen renews the whole list, while a
 * HomeworkMarkingPageBackEvent rereads one row. Taps arrive by title and lead to a page, a module
 * dialog or the media.
 */
import { pageOf, QorRefreshListPages } from '../../common/list/qor_refresh_list_pages'
import type { QorId } from '../../json/qor_json'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { Newest } from '../../kit/life/newest'
import { onReturn } from '../../kit/navigation/on_return'
import { HomeworkMarkingPageBackEvent } from '../../modules/homeworkMarking/homework_marking_events'
import { HomeworkMarkingTaskModel } from '../../modules/homeworkMarking/models/homework_marking_task_model'
import { ask, valueOf } from '../../net/ask'
import { type HolidayHomeworkFilter, QorHomeworkNet } from '../../net/qor_homework_net'
import type { Topics } from '../topic_list/topic_list_state'
import { TopicMedia } from '../topic_list/topic_media'
import {
  navigateToMarkingPage,
  navigateToMonitor,
  navigateToProblemPapers,
  navigateToReopenPage,
} from './topic_navigation'
import { showMarkingTypeSelectDialog, showReopenTypeSelectDialog } from './type_select_dialog'

type Topic = HomeworkMarkingTaskModel

const pageSize = 10

/** The topics of a holiday task that concern the user, for marking and following them. */
export class MarkingTopics implements Topics<Topic> {
  /**
   * The list calls requestPage detached from this object, so without bind it would lose `this`.
   * The id tells which row a replacement belongs to.
   */
  readonly list = new QorRefreshListPages(this.requestPage.bind(this), (topic) => topic.id)
  private readonly holidayTaskId: QorId
  private readonly media = new TopicMedia()
  private readonly rowRefresh = new Newest()

  constructor(holidayTaskId: QorId) {
    this.holidayTaskId = holidayTaskId
  }

  open(signal: AbortSignal): void {
    this.list.endWith(signal)
    this.media.endWith(signal)
    this.rowRefresh.endWith(signal)
    // correcting a punch-in and reopening change the counts too
    onReturn(() => void this.list.renew(), signal)
    ZVEventBus.on(
      HomeworkMarkingPageBackEvent,
      (back) => void this.refreshSingleItemById(back.homeworkId),
      signal,
    )
  }

  onMenuItemClick(title: string, topic: Topic): void {
    // reading has no modules to choose from
    const isReading = topic.type === 'READING'
    // For reading, type stays undefined. Otherwise the dialog calls this with the code of the
    // chosen module.
    const mark = (type?: string) => navigateToMarkingPage(topic, type)
    const reopen = (type?: string) => navigateToReopenPage(topic, this.holidayTaskId, type)
    const actions: Record<string, () => void> = {
      批改: () => (isReading ? mark() : showMarkingTypeSelectDialog(topic, mark)),
      重开练习: () => (isReading ? reopen() : showReopenTypeSelectDialog(topic, reopen)),
      作业监控: () => navigateToMonitor(topic, this.holidayTaskId),
      观看视频: () => this.media.watch(topic, { isOnWeb: topic.studyType === 'QUESTION_VIDEO' }),
      下载资料: () => this.media.openResources(topic),
      问题卷处理: () => navigateToProblemPapers(topic),
    }
    // A title without an action is ignored.
    actions[title]?.()
  }

  private requestPage(pageNum: number, filter: HolidayHomeworkFilter, signal: AbortSignal) {
    // Page 1 starts the list afresh. A row refresh still under way could otherwise put an older
    // answer over a row just loaded.
    if (pageNum === 1) this.rowRefresh.cancel()
    return this.request(pageNum, filter, signal)
  }

  private async refreshSingleItemById(homeworkId: QorId | undefined): Promise<void> {
    // An event without an id, or for a topic not loaded here, ends without a request.
    if (!this.list.rows.some(({ id }) => id === homeworkId)) return
    // Asks under the filter in force. If nothing comes back, for instance because the topic no
    // longer passes the filter, the old row stays.
    const page = await this.request(1, this.list.query ?? {}, this.rowRefresh.begin(), homeworkId)
    const [topic] = valueOf(page)?.rows ?? []
    if (topic) this.list.replace(topic.id, topic)
  }

  private request(
    pageNum: number,
    filter: HolidayHomeworkFilter,
    signal: AbortSignal,
    homeworkId?: QorId,
  ) {
    // With an id one row is enough, otherwise a page has 10. The task's id is set after the filter
    // is spread, so the filter cannot override it.
    const sender = QorHomeworkNet.get_homework_teacher_homework_marking_list(
      pageNum,
      homeworkId === undefined ? pageSize : 1,
      { ...filter, keyword: filter.nameLike, holidayTaskId: this.holidayTaskId, homeworkId },
    )
    return ask(sender, pageOf(HomeworkMarkingTaskModel), signal)
  }
}
