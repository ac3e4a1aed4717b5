/*
 * Loads the progress of a classwork's classes or groups and runs operations on one or several of
 * them along a single path: a step is worked out, the user confirms it, and the writer gets the
 * request together with a check that reloads the list. The loaded list is the shared state; the
 * batch, the options for the overview page and that check are all derived from it. open has to
 * come first, because it hands over the signal that the load, the writer and the confirmation
 * depend on.
 */
import { QorLoad } from '../../../common/load/qor_load'
import { ScreenWriter } from '../../../common/load/screen_writer'
import { QorCommonDefine } from '../../../common/qor_common_define'
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ask } from '../../../net/ask'
import { shows } from '../../../net/write'
import { QorClassworkcenterNet } from '../../../net/qor_classworkcenter_net'
import { classesBecome, ClassProgressModel } from '../../examMarking/models/class_progress_model'
import {
  BatchOperations,
  type ClassOperation,
  isFinished,
  offers,
  type OperationStep,
  stepFor,
} from './class_operations'

type Classwork = RouteArguments['/ClassworkMarkingClassListPage']

/** The classes or groups of one classwork: how far each is, and finishing and publishing them. */
export class ClassworkMarkingClassListPageState implements ScreenState {
  readonly classes = new QorLoad(requestClasses)
  readonly isGroup: boolean
  readonly offersBatch: boolean
  private readonly classwork: Classwork
  private readonly writer = new ScreenWriter(
    () => [this.classes],
    () => this.classes.reload(),
  )
  private signal: AbortSignal | undefined

  constructor(classwork: Classwork) {
    this.classwork = classwork
    this.isGroup = classwork.scopeType === 'GROUP'
    // Classes can be operated on together in any case, groups only with groupOperation: 'GROUP'
    // with false gives false, any other scopeType gives true.
    this.offersBatch = !this.isGroup || classwork.groupOperation
  }

  /** Always of the classes that are shown. */
  get batch(): BatchOperations {
    // Built anew at each read, so it can't lag behind a reload. Before the first load it is a
    // batch of no classes.
    return new BatchOperations(this.classes.value ?? [], this.isGroup)
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.writer.endWith(signal)
    void this.classes.endWith(signal).start(this.classwork.classwork_id)
  }

  operateOn(one: ClassProgressModel, operation: ClassOperation): Promise<void> {
    return this.operate(operation, stepFor(operation, one, this.classwork.pad_support))
  }

  async operateOnAll(operation: ClassOperation): Promise<void> {
    // A text in place of a step is the reason why nothing can be done, and is shown instead of the
    // question.
    const step = this.batch.stepFor(operation)
    if (typeof step === 'string') ZVToast.show(step)
    else await this.operate(operation, step)
  }

  async openOverview({ classId, className }: ClassProgressModel): Promise<void> {
    const { classwork_id: classworkId, classwork_name: classworkName } = this.classwork
    // Classes that can't be marked go along too, only flagged as not enabled.
    const classOptions = (this.classes.value ?? []).map((one) => ({
      classId: one.classId,
      name: QorCommonDefine.getNameByGradeCode(one.gradeCode) + one.className,
      enabled: canMark(one),
    }))
    const hasChanged = await QorRouter.jumpToPageWithNavigator('/ClassworkMarkingOverviewPage', {
      arguments: { classworkId, classId, classworkName, className, classOptions },
    })
    if (hasChanged) await this.classes.reload()
  }

  private async operate(operation: ClassOperation, step: OperationStep): Promise<void> {
    const { signal } = this
    const { message, right, classIds } = step
    await this.writer.run(async () => {
      // Declining ends here, before a request is built.
      if (!(await ZVConfirm.ask({ message, left: '再想想', right, signal }))) return false
      const sender = senderOf(operation, this.classwork.classwork_id, classIds)
      // Empty classIds stand for the whole classwork, so the check then covers the classes that
      // offer the operation. They are picked now because the operation itself changes what a class
      // offers: if two of three classes can be finished, those two are awaited, and the third
      // doesn't count.
      const meant = (this.classes.value ?? []).filter((one) =>
        classIds.length === 0 ? offers(one, operation) : classIds.includes(one.classId),
      )
      const areSo = classesBecome(meant, outcomes[operation])
      // The check reads the list again, so the same reload that proves the outcome also refreshes
      // the screen.
      return { sender, isDone: () => shows(this.classes.reload(), areSo) }
    })
  }
}

/**
 * Both conditions are needed: with showPadMark set but 0 uploads there is nothing to mark yet, and
 * the result is false.
 */
export function canMark({ showPadMark, uploadStudentCount }: ClassProgressModel): boolean {
  return showPadMark && uploadStudentCount > 0
}

function requestClasses(id: QorId, signal: AbortSignal) {
  const sender =
    QorClassworkcenterNet.post_classworkcenter_teacher_markingProgress_myClassProgress(id)
  return ZVLoading.whileReading(ask(sender, kind.whole(ClassProgressModel), signal), { signal })
}

/** How a class is afterwards. */
const outcomes: Record<ClassOperation, (one: ClassProgressModel) => boolean> = {
  结束作业: isFinished,
  回退未结束: (one) => !isFinished(one),
  公布成绩: ({ publishedToStu }) => publishedToStu,
  取消公布: ({ publishedToStu }) => !publishedToStu,
}

/**
 * Finishing and reopening have requests of their own. The two publishing operations share one and
 * differ in its last argument: 公布成绩 sends true, 取消公布 sends false. A further ClassOperation would
 * fall through to that last request with false, so it needs its own branch here as well as an
 * entry in outcomes.
 */
function senderOf(operation: ClassOperation, id: QorId, classIds: QorId[]) {
  const net = QorClassworkcenterNet
  if (operation === '结束作业') {
    return net.post_classworkcenter_teacher_markingProgress_finish(id, classIds)
  }
  if (operation === '回退未结束') {
    return net.post_classworkcenter_teacher_markingSetting_reopenFinishedClasswork(id, classIds)
  }
  const publish = operation === '公布成绩'
  return net.post_classworkcenter_teacher_markingProgress_publish(id, classIds, publish)
}
