/*
 * Loads the classes of one homework, then the detail of one class at a time, and hands students on
 * to the correcting pages. A single load keyed by the class's place drives it: open() starts place
 * 0, selectClass() another, and a refresh event repeats the current one. request() fetches the
 * class list when it has none and then the detail; labels, lists and routes are derived from what
 * those two calls left behind. open() comes first, since it ties the load, the event listener and
 * the dialog to the screen's signal.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { AHStopPlayAudioEvent } from '../../audio_homework/audio_homework_events'
import { RefreshScheduleListEvent } from '../../audio_homework/correcting/correcting_events'
import { QorLoad } from '../../common/load/qor_load'
import { DictionaryUtils } from '../../global/dictionary_utils'
import { host } from '../../host/current_host'
import { QorJson } from '../../json/qor_json'
import { kind } from '../../json/qor_model'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { onEnd } from '../../kit/life/lifetime'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { RouteArguments } from '../../kit/navigation/qor_routes'
import { ClassInfoModel, displayNameWithFallback } from '../../model/class_info_model'
import { QorUser } from '../../model/qor_user'
import { ask, done, type QorAnswer } from '../../net/ask'
import { HMNet } from '../../net/hm_net'
import {
  ScheduleOrReadingDetailModel,
  type ScheduleOrReadingStuInfo,
} from './schedule_or_reading_detail_model'

/** Who has handed in a punch-in or a reading, and who is corrected, in one class at a time. */
export class ScheduleDetailState {
  /** By the class's place in the list. */
  readonly detail = new QorLoad(this.request.bind(this))
  /**
   * Empty until the first successful class answer; its order gives the places that selectClass()
   * and classLabels share.
   */
  private classes: readonly ClassInfoModel[] = []
  private signal: AbortSignal | undefined
  private readonly args: RouteArguments['/ScheduleDetailPage']

  constructor(args: RouteArguments['/ScheduleDetailPage']) {
    this.args = args
    // The class list is only ever replaced whole, so tracking the reference is enough.
    makeAutoObservable<ScheduleDetailState, 'classes' | 'args'>(this, {
      detail: false,
      classes: observableRef,
      args: false,
    })
  }

  /**
   * Before the first start the load has no query, and place 0 stands in.
   */
  get classIndex(): number {
    return this.detail.query ?? 0
  }

  get classLabels(): string[] {
    return this.classes.map((one) =>
      displayNameWithFallback(one, DictionaryUtils.getNameByGradeCode(one.gradeCode), nextTerm()),
    )
  }

  get instructionsTitle(): string {
    return this.args.isPunch === 1 ? '打卡说明' : '朗读要求'
  }

  /**
   * Whatever is not 'MARKINGED' waits, an empty status included, so this list and markedStudents
   * split the submitted ones without gap or overlap.
   */
  get waitingStudents(): ScheduleOrReadingStuInfo[] {
    return this.submitted.filter(({ status }) => status !== 'MARKINGED')
  }

  get markedStudents(): ScheduleOrReadingStuInfo[] {
    return this.submitted.filter(({ status }) => status === 'MARKINGED')
  }

  private get submitted(): ScheduleOrReadingStuInfo[] {
    return this.detail.value?.submittedStuInfos ?? []
  }

  /**
   * The listener goes with the signal, and the signal's end also stops audio that may still be
   * playing.
   */
  open(signal: AbortSignal): void {
    this.signal = signal
    ZVEventBus.on(RefreshScheduleListEvent, () => this.refresh(), signal)
    onEnd(signal, () => ZVEventBus.fire(new AHStopPlayAudioEvent()))
    void this.detail.endWith(signal).start(0)
  }

  selectClass(index: number): void {
    void this.detail.start(index)
  }

  /**
   * An empty comment falls back to the "no content" text as well as an absent one, hence || and
   * not ??.
   */
  showInstructions(): void {
    void ZVConfirm.tell({
      look: 'wide',
      title: this.instructionsTitle,
      message: this.detail.value?.comment || '暂无内容',
      right: '我知道了',
      signal: this.signal,
    })
  }

  /**
   * The index is passed on as it is, so it must be a place in the very list given. Until a detail
   * has arrived the type is unknown, and '/PIHCorrectPage' is taken.
   */
  jumpToCorrectPage(stuInfos: readonly ScheduleOrReadingStuInfo[], currentIndex: number): void {
    const { homework_id: homeworkId, marking_type } = this.args
    const isReading = this.detail.value?.homeworkType === 'READING'
    void QorRouter.jumpToPageWithNavigator(isReading ? '/AHCorrectPage' : '/PIHCorrectPage', {
      arguments: { stuInfos, currentIndex, homeworkId, marking_type },
    })
  }

  /**
   * The class id is 0 while no class stands at the current place, as before the list has come.
   */
  jumpToAiCheckPage(): void {
    const { homework_id: homeworkId, isHoliday = false } = this.args
    const classId = this.classes[this.classIndex]?.classId ?? 0
    void QorRouter.jumpToPageWithNavigator('/TchAiCheckListPage', {
      arguments: { homeworkId, classId, isHoliday },
    })
  }

  /**
   * The host is told as well as this screen. With the classes already held, the reload asks for
   * the detail alone.
   */
  private refresh(): void {
    void host().commonChannel.invoke('refreshPage')
    void this.detail.reload()
  }

  private async request(
    index: number,
    signal: AbortSignal,
  ): Promise<QorAnswer<ScheduleOrReadingDetailModel>> {
    const [homeworkId, type] = [QorJson.id(this.args.homework_id), this.args.marking_type]
    // The list is kept across class changes. A failed or empty answer leaves it empty, so the next
    // request asks for it again.
    if (this.classes.length === 0) {
      const list = await ask(
        HMNet.getClassInfo(homeworkId, type),
        kind.list(ClassInfoModel),
        signal,
      )
      if (list.status !== 'done') return list
      this.takeClasses(list.value)
    }
    // Without a class at this place, as with an empty list, the result is an empty detail and not
    // a failure.
    const chosen = this.classes[index]
    if (!chosen) return done(ScheduleOrReadingDetailModel({}))
    const sender = HMNet.getScheduleOrReadingDetail(chosen.classId, homeworkId, type)
    return ask(sender, ScheduleOrReadingDetailModel, signal)
  }

  /**
   * A method of its own because request() continues outside its MobX action after an await; the
   * assignment has to happen inside one.
   */
  private takeClasses(classes: ClassInfoModel[]): void {
    this.classes = classes
  }
}

/**
 * Gives the term after the current one, for the class labels. In year 2025, 'FIRST' leads to 2025
 * 'SECOND'; another semester, or none known, leads to 2026 'FIRST'.
 */
function nextTerm(): { year: string; semester: string } {
  const user = QorUser.instance
  return user.getCurrentSemester()?.semester === 'FIRST'
    ? { year: user.getCurrentYear(), semester: 'SECOND' }
    : { year: String(user.getCurrentYearInt() + 1), semester: 'FIRST' }
}
