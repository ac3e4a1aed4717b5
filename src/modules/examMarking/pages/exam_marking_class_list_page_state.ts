/*
 * Holds the classes of an exam paper together with everything that can change them: the class
 * operations, the AI tab and the return from marking. All of these share one `classes` load and
 * one `writer`, so that a change made in one place shows in the others. `open` ties the loads and
 * the writer to the life of the screen and starts them, and `refreshClassLists` is the common way
 * to bring fresh counts.
 */
import { QorLoad } from '../../../common/load/qor_load'
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { MarkingPageBackEvent } from '../../../marking/marking_events'
import { ask } from '../../../net/ask'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { AiTabState } from '../ai/ai_tab_state'
import { BindExamModel } from '../models/bind_exam_model'
import type { ClassProgressModel } from '../models/class_progress_model'
import { ClassListOperations } from '../publish/class_list_operations'
import { ScreenWriter } from '../../../common/load/screen_writer'
import { requestClassesBehindOverlay } from '../utils/request_classes'

type ExamMarkingClassListArguments = RouteArguments['/ExamMarkingClassListPage']

/** The classes of one exam paper, and how far their marking has come. */
export class ExamMarkingClassListPageState implements ScreenState {
  readonly classes = new QorLoad(requestClassesBehindOverlay)
  readonly examPaperId
  readonly operations
  readonly ai
  private readonly bindExams = new QorLoad(requestBindExams)
  /**
   * Both functions read `this.ai` only when called, which lets the writer exist before the
   * constructor has set `ai`. The load of the AI tab belongs to the list only while that tab is
   * selected.
   */
  private readonly writer = new ScreenWriter(
    () => (this.ai.isSelected ? [this.classes, this.ai.load] : [this.classes]),
    () => this.refreshClassLists(),
  )
  private readonly classIds

  constructor(args: ExamMarkingClassListArguments) {
    const { exam_paper_id: examPaperId, is_union: isUnion } = args
    const { classes, writer, bindExams } = this
    this.examPaperId = examPaperId
    // With no ids in the arguments the set is empty, and no class counts as the user's own.
    this.classIds = new Set(args.class_ids)
    // Gets the same `classes` and `writer` objects as the AI tab below; separate ones would let
    // the two views drift apart.
    this.operations = new ClassListOperations({ examPaperId, isUnion, classes, writer }, bindExams)
    const paper = { examPaperId, subjectName: args.subject_name, classAuth: args.class_auth }
    this.ai = new AiTabState({
      paper,
      classes,
      writer,
      refresh: () => void this.refreshClassLists(),
    })
  }

  open(signal: AbortSignal): void {
    // Marking changes the counts, so they are fetched again when its screen is left, until the
    // signal ends.
    ZVEventBus.on(MarkingPageBackEvent, () => void this.refreshClassLists(), signal)
    this.writer.endWith(signal)
    // The bound exams load beside the classes; neither waits for the other, and
    // `refreshClassLists` leaves them out.
    void this.bindExams.endWith(signal).start(this.examPaperId)
    void this.classes.endWith(signal).start(this.examPaperId)
    this.ai.open(signal)
  }

  /** Whether a class that the user could finish is not marked yet. */
  get hasUnmarkedClass(): boolean {
    // False before the first load. A class with 3 unmarked tasks counts only if `canOperation` is
    // set too.
    return (this.classes.value ?? []).some(
      ({ unMarkedTaskCount, canOperation }) => unMarkedTaskCount > 0 && canOperation,
    )
  }

  isOwnClass({ classId }: ClassProgressModel): boolean {
    return this.classIds.has(classId)
  }

  /**
   * Both reloads start at once, and the promise waits for the two of them.
   */
  private refreshClassLists(): Promise<unknown> {
    return Promise.all([this.classes.reload(), this.ai.reload()])
  }
}

/**
 * The signal reaches the request, so that it can end with its load.
 */
function requestBindExams(examPaperId: QorId, signal: AbortSignal) {
  const sender =
    QorExamcenterNet.get_examcenter_teacher_markingset_get_paper_bind_exam_info(examPaperId)
  return ask(sender, kind.list(BindExamModel), signal)
}
