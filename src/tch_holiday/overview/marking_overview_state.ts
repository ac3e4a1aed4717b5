/*
 * Loads how far a homework's marking has come and opens the marking page from there. The query of
 * the detail load holds the chosen class and way; the getters derive everything shown from that
 * query, the class list and the loaded detail. A request reads the classes first when they are
 * needed, settles which class counts and then asks for its detail. Coming back from marking has
 * the classes and the detail read again. The state has to be opened before a class or a way is
 * chosen.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { TimeUtils } from '../../common/format/time_utils'
import { QorLoad } from '../../common/load/qor_load'
import { DictionaryUtils } from '../../global/dictionary_utils'
import { type QorId, QorJson } from '../../json/qor_json'
import { kind } from '../../json/qor_model'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { RouteArguments } from '../../kit/navigation/qor_routes'
import { ClassInfoModel, displayNameWithFallback } from '../../model/class_info_model'
import { HomeworkMarkingPageBackEvent } from '../../modules/homeworkMarking/homework_marking_events'
import {
  HomeworkDetailModel,
  type StuInfoModel,
} from '../../modules/homeworkMarking/models/homework_detail_model'
import { ask, done, type QorAnswer } from '../../net/ask'
import { QorHomeworkNet } from '../../net/qor_homework_net'
import type { HolidayMarkingOverviewArguments } from '../homework_arguments'

export type MarkingWay = 'byQuestion' | 'byPerson'

/**
 * The query of the detail load: changing class or way means starting the load with a new Choice.
 */
interface Choice {
  /** Absent: the first class. */
  classId?: QorId
  way: MarkingWay
}

/** A detail knows its class, so that neither is shown or handed on without the other. */
type Detail = HomeworkDetailModel & { classId: QorId | undefined }

/** How far the marking of a homework has come: in one class, or in the user's quota. */
export class MarkingOverviewState implements ScreenState {
  /**
   * Bound because the load calls the function on its own, without the state before the dot.
   */
  readonly detail = new QorLoad(this.request.bind(this))
  readonly isByClass: boolean
  readonly isUnified: boolean
  readonly isOnline: boolean
  private classes: readonly ClassInfoModel[] = []
  /**
   * Whether the next request has to read the classes first. A successful read clears it, so after
   * a failure the next request tries again.
   */
  private needsClasses: boolean
  private readonly args: HolidayMarkingOverviewArguments

  constructor(args: HolidayMarkingOverviewArguments) {
    this.args = args
    // These two flags are not opposites. With another marking_mode both are false: no classes are
    // read, so there is no class to ask for and the detail stays empty.
    this.isByClass = args.marking_mode === 'IMMEDIATELY'
    this.isUnified = args.marking_mode === 'UNIFIED'
    this.isOnline = args.is_online_homework ?? false
    this.needsClasses = this.isByClass
    // The class list is replaced whole and not changed in place, so watching the reference is
    // enough. needsClasses just steers requests and is not watched.
    makeAutoObservable<MarkingOverviewState, 'classes' | 'needsClasses' | 'args'>(this, {
      detail: false,
      classes: observableRef,
      needsClasses: false,
      args: false,
    })
  }

  get way(): MarkingWay {
    return this.detail.query?.way ?? 'byQuestion'
  }

  get classLabels(): string[] {
    return this.classes.map((one) =>
      displayNameWithFallback(one, DictionaryUtils.getNameByGradeCode(one.gradeCode)),
    )
  }

  /** The first class stands in for one that is gone. */
  get classIndex(): number {
    // With no class chosen, or one that is no longer listed, findIndex gives -1 and the maximum
    // turns it into 0.
    const chosen = this.detail.query?.classId
    return Math.max(
      0,
      this.classes.findIndex(({ classId }) => classId === chosen),
    )
  }

  /**
   * A unified quota ends at a timestamp, written in digits, which is formatted here; other texts
   * pass through unchanged. A timestamp of 0 becomes undefined and so is not shown as a date in
   * 1970.
   */
  get deadline(): string {
    const endTime = this.detail.value?.endTime ?? ''
    if (!this.isUnified || !/^\d+$/.test(endTime)) return endTime
    return TimeUtils.formatDateTimeStamp(Number(endTime) || undefined, 'yyyy.MM.dd HH:mm')
  }

  /**
   * Counts as true while no detail is loaded.
   */
  get needMark(): boolean {
    return this.detail.value?.needMark ?? true
  }

  /**
   * A student without a marked flag is waiting, so this list and markedStudents together hold each
   * student once.
   */
  get waitingStudents(): StuInfoModel[] {
    return this.students.filter(({ marked }) => !marked)
  }

  get markedStudents(): StuInfoModel[] {
    return this.students.filter(({ marked }) => marked)
  }

  /**
   * Looks at the part that the current way fills: sections by question, students by person.
   */
  get hasCanMarkData(): boolean {
    const sections = this.detail.value?.questionSections ?? []
    return (this.way === 'byQuestion' ? sections : this.students).length > 0
  }

  private get students(): readonly StuInfoModel[] {
    return this.detail.value?.stuDetailInfos ?? []
  }

  open(signal: AbortSignal): void {
    // The listener gets the screen's signal, so it ends together with the load.
    ZVEventBus.on(HomeworkMarkingPageBackEvent, () => this.reloadAll(), signal)
    void this.detail.endWith(signal).start({ way: 'byQuestion' })
  }

  /**
   * An index outside the list is ignored, and the way is kept when the class changes.
   */
  selectClass(index: number): void {
    const chosen = this.classes[index]
    if (chosen) void this.detail.start({ classId: chosen.classId, way: this.way })
  }

  /**
   * The current way again is a reload. Otherwise the old query is spread first, which keeps the
   * class while the new way replaces the old one.
   */
  selectWay(way: MarkingWay): void {
    if (way === this.way) void this.detail.reload()
    else void this.detail.start({ ...this.detail.query, way })
  }

  /** Begins with what is still to mark. */
  markNow(): void {
    // When nobody is waiting the first marked student is opened, and with no students at all
    // nothing happens.
    const first = this.waitingStudents[0] ?? this.markedStudents[0]
    if (this.way === 'byQuestion') this.markQuestion()
    else if (first) this.openStudent(first)
  }

  /**
   * question_seq is left out when it is not given, as spreading false adds no key.
   */
  markQuestion(question_seq?: number): void {
    const marking_mode = this.isUnified ? 'unified' : 'byQuestion'
    this.jumpMakingPage({ marking_mode, ...(question_seq !== undefined && { question_seq }) })
  }

  markStudent(student: StuInfoModel): void {
    if (student.marked && this.detail.value?.questionTotalCount === 0) ZVToast.show('暂无学生提交')
    else this.openStudent(student)
  }

  /**
   * The whole list goes along, marked students included, not just those who wait.
   */
  private openStudent({ stuId: stu_id, stuName: stu_name }: StuInfoModel): void {
    this.jumpMakingPage({ marking_mode: 'byPerson', stu_list: this.students, stu_id, stu_name })
  }

  private jumpMakingPage(start: Partial<RouteArguments['/HomeworkMarkingPage']>): void {
    const { homework_id, marking_type } = this.args
    // Taken from the loaded detail and not from the query, so the page opens with the class whose
    // numbers are on screen. The start values are spread last and win over the common ones.
    const class_id = this.detail.value?.classId
    void QorRouter.jumpToPageWithNavigator('/HomeworkMarkingPage', {
      arguments: {
        homework_id,
        marking_type,
        is_online_homework: this.isOnline,
        ...(class_id !== undefined && { class_id }),
        ...start,
      },
    })
  }

  /**
   * The flag must be set before the reload, or the request would use the old class list. The query
   * stays, and with it the chosen class and way.
   */
  private reloadAll(): void {
    this.needsClasses = this.isByClass
    void this.detail.reload()
  }

  /**
   * Just the way is taken from the Choice. The class comes through classIndex, which reads
   * detail.query, so the load must have set its query by the time this runs.
   */
  private async request({ way }: Choice, signal: AbortSignal): Promise<QorAnswer<Detail>> {
    const homeworkId = QorJson.id(this.args.homework_id)
    if (this.needsClasses) {
      const sender = QorHomeworkNet.get_teacher_homework_marking_class_info(
        homeworkId,
        this.args.marking_type,
      )
      const classes = await ask(sender, kind.list(ClassInfoModel), signal)
      // Without classes it is not clear whose detail to ask for, so the failure is returned as the
      // answer.
      if (classes.status !== 'done') return classes
      this.takeClasses(classes.value)
    }
    // Read after the classes have been taken, as a new list can move the chosen class or drop it.
    const classId = this.classes[this.classIndex]?.classId
    const sender = this.senderFor(homeworkId, classId, way)
    // The class that was asked for is written into the detail, which lets takeClasses and
    // jumpMakingPage tell later whose it is.
    const read = kind.into(HomeworkDetailModel, (detail) => ({ ...detail, classId }))
    // With nothing to ask, the answer is done at once, with a detail read from an empty object.
    return sender ? ask(sender, read, signal) : done(read({}))
  }

  /**
   * classIndex works on the new list, so the list is set before the comparison. With class 3
   * shown, a new list of 3 and 2 keeps the detail; a list of 2 alone drops it. All of it runs in
   * one action, so observers do not see the new names over the old detail.
   */
  private takeClasses(classes: ClassInfoModel[]): void {
    const shown = this.detail.value?.classId
    this.classes = classes
    this.needsClasses = false
    // what another class has done must not stand under this one's name
    if (shown !== classes[this.classIndex]?.classId) this.detail.value = undefined
  }

  /**
   * A unified quota depends on neither class nor way. Otherwise a class is required, and undefined
   * tells request that there is nothing to send.
   */
  private senderFor(homeworkId: QorId, classId: QorId | undefined, way: MarkingWay) {
    const type = this.args.marking_type
    if (this.isUnified)
      return QorHomeworkNet.get_teacher_homework_marking_unified_my_homework_question_mark_detail(
        homeworkId,
      )
    if (classId === undefined) return undefined
    return way === 'byQuestion'
      ? QorHomeworkNet.get_teacher_homework_marking_get(homeworkId, classId, type)
      : QorHomeworkNet.get_teacher_homework_marking_get_by_student(homeworkId, classId, type)
  }
}
