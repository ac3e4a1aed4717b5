import { QorLoad } from '../../../common/load/qor_load'
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { MarkingPageBackEvent } from '../../../marking/marking_events'
import { ask } from '../../../net/ask'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { ClassProgressModel } from '../models/class_progress_model'

type ExamMarkingClassListArguments = RouteArguments['/ExamMarkingClassListPage']

/** The classes of one exam paper, and how far their marking has come. */
export class ExamMarkingClassListPageState implements ScreenState {
  readonly classes = new QorLoad(requestClasses)
  readonly examPaperId
  private readonly classIds

  constructor({ exam_paper_id, class_ids = [] }: ExamMarkingClassListArguments) {
    this.examPaperId = exam_paper_id
    this.classIds = new Set(class_ids)
  }

  open(signal: AbortSignal): void {
    ZVEventBus.on(MarkingPageBackEvent, () => void this.classes.reload(), signal)
    void this.classes.endWith(signal).start(this.examPaperId)
  }

  /** Whether a class that the user could finish is not marked yet. */
  get hasUnmarkedClass(): boolean {
    return (this.classes.value ?? []).some(
      ({ unMarkedTaskCount, canOperation }) => unMarkedTaskCount > 0 && canOperation,
    )
  }

  isOwnClass({ classId }: ClassProgressModel): boolean {
    return this.classIds.has(classId)
  }
}

function requestClasses(examPaperId: QorId, signal: AbortSignal) {
  const sender =
    QorExamcenterNet.post_examcenter_teacher_markingProgress_my_class_progress(examPaperId)
  return ZVLoading.during(ask(sender, kind.list(ClassProgressModel), signal), { signal })
}
