/*
 * Loads the topics of one task page by page for the chosen tab, and opens a topic's detail page.
 * On opening, the task's basic info is asked for first and the list starts after it, unless a tap
 * has already started one. The list itself remembers the chosen tab as its query, so there is no
 * second field to keep in step.
 */
import { makeAutoObservable } from 'mobx'
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { AudioManager } from '../../../common/sound/audio_manager'
import { kind } from '../../../json/qor_model'
import { QorRouter } from '../../../kit/navigation/qor_router'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ask } from '../../../net/ask'
import { QorQACenterNet } from '../../../net/qor_qacenter_net'
import { HomeworkTopicBasicInfo } from '../../ask/model/homework_topic_basic_info'
import { QorAskModel } from '../../ask/model/qor_ask_model'

export type TopicTab = 'UN_DO' | 'DO' | 'CLOSED'

/** The students' questions on one holiday task, by what has become of them. */
export class AnswerQuesListPageState {
  /** As of the last time that their tab was loaded. */
  unansweredCount = 0
  readonly audio = new AudioManager()
  /**
   * The arrow looks up fetch only when called, because field initializers run before the
   * constructor has bound the methods. Topics are told apart by topicId.
   */
  readonly list = new QorRefreshListPages<QorAskModel, TopicTab>(
    (...page) => this.fetch(...page),
    ({ topicId }) => topicId,
  )
  /**
   * Stays undefined until the basic info has arrived, and is passed on that way. It is not
   * observable, as nothing is drawn from it.
   */
  private isFinished: boolean | undefined = undefined
  private readonly task: RouteArguments['/AnswerQuesListPage']

  constructor(task: RouteArguments['/AnswerQuesListPage']) {
    this.task = task
    makeAutoObservable<this, 'task' | 'isFinished'>(
      this,
      { audio: false, list: false, task: false, isFinished: false },
      { autoBind: true },
    )
  }

  get tab(): TopicTab {
    // Before the first load the list has no query, so the tab that open will start is shown as
    // chosen.
    return this.list.query ?? 'UN_DO'
  }

  async open(signal: AbortSignal): Promise<void> {
    this.audio.open(signal)
    this.list.endWith(signal)
    const { homework_id } = this.task
    const sender = QorQACenterNet.post_qacenter_teacher_homework_questiontopicBasicInfo(homework_id)
    const asked = ask(sender, kind.optional(HomeworkTopicBasicInfo), signal)
    await this.list.head.show(asked)
    const info = await asked
    // A failed request leaves the field undefined and does not keep the list from starting.
    if (info.status === 'done') this.isFinished = info.value?.finished
    // a tab that was tapped meanwhile has begun its own load
    if (!this.list.query) await this.list.start('UN_DO')
  }

  select(tab: TopicTab): Promise<void> {
    this.audio.stop()
    // A tap on the tab already chosen loads it again.
    return tab === this.list.query ? this.list.reload() : this.list.start(tab)
  }

  async openTopic(model: QorAskModel): Promise<void> {
    const { homework_id, study_type, is_holiday_task = true } = this.task
    this.audio.stop()
    await QorRouter.jumpToPageWithNavigator('/HolidayAskDetailPage', {
      arguments: {
        homeworkId: homework_id,
        topicId: model.topicId,
        studyType: study_type,
        isHolidayTask: is_holiday_task,
        isFinished: this.isFinished,
        model,
      },
    })
    // What happened on the detail page may have changed the topic's status, so the list is
    // refreshed afterwards.
    await this.list.reloadQuietly()
  }

  private async fetch(pageNum: number, status: TopicTab, signal: AbortSignal) {
    const { task_type, holiday_video_id, homework_id } = this.task
    const of =
      task_type === 'holidayvideo'
        ? { holidayVideoIds: [holiday_video_id] }
        : { homeworkIds: [homework_id] }
    const params = { pageNum, pageSize: 20, status, ...of }
    const sender = QorQACenterNet.post_qacenter_teacher_homework_question_topicList(params)
    const answer = await ask(sender, pageOf(QorAskModel), signal)
    // Just the first page of the unanswered tab sets the badge. If its total is 7 the badge
    // becomes 7, and a total of 30 from the answered tab leaves it at 7.
    if (answer.status === 'done' && status === 'UN_DO' && pageNum === 1) {
      this.countUnanswered(answer.value.totalCount)
    }
    return answer
  }

  /**
   * A method of its own so that MobX treats it as an action: after the await, fetch is no longer
   * inside one.
   */
  private countUnanswered(count: number): void {
    this.unansweredCount = count
  }
}
