/*
 * Supplies the topics of one task page by page, and sends taps on them to `TopicMedia`. `open`
 * gives the list and the media the same signal, so both end with the screen.
 */
import { pageOf, QorRefreshListPages } from '../../common/list/qor_refresh_list_pages'
import type { QorId } from '../../json/qor_json'
import { ask } from '../../net/ask'
import { QorHomeworkNet } from '../../net/qor_homework_net'
import type { Topics } from '../topic_list/topic_list_state'
import { TopicMedia } from '../topic_list/topic_media'
import { HomeworkStudentItemModel } from './homework_student_item_model'

/** All topics of a holiday task, for their videos and materials. */
export class ShelvedTopics implements Topics<HomeworkStudentItemModel> {
  readonly list: Topics<HomeworkStudentItemModel>['list']
  private readonly media = new TopicMedia()

  constructor(taskId: QorId) {
    // The task id stays fixed for the life of the list, while page number and filter come with
    // each request.
    this.list = new QorRefreshListPages(
      (pageNum, filter, signal) =>
        ask(
          QorHomeworkNet.get_homework_appoint_holidayTask_homework_list(taskId, pageNum, filter),
          pageOf(HomeworkStudentItemModel),
          signal,
        ),
      (topic) => topic.homeworkId,
    )
  }

  open(signal: AbortSignal): void {
    this.list.endWith(signal)
    this.media.endWith(signal)
  }

  onMenuItemClick(
    title: string,
    { homeworkId: id, name, videoInfo }: HomeworkStudentItemModel,
  ): void {
    // Without `videoInfo` the comparison is with undefined, so the topic goes to the web page.
    if (title === '下载资料') this.media.openResources({ id, name })
    else this.media.watch({ id, name }, { isOnWeb: videoInfo?.homeworkStudyType !== 'VIDEO' })
  }
}
