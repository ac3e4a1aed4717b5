/*
 * Decides which of four operations on a classwork are offered, and builds the question and the
 * class ids for the one chosen. For a single class, operationsOf takes the flags of its model and
 * stepFor makes the step. For all classes together, BatchOperations works out the same mostly from
 * counts. It takes those counts once, in its constructor, so a new one has to be built when the
 * classes change.
 */
import type { QorId } from '../../../json/qor_json'
import type { ClassProgressModel } from '../../examMarking/models/class_progress_model'

export type ClassOperation = '结束作业' | '回退未结束' | '公布成绩' | '取消公布'

interface OfferedOperation {
  name: ClassOperation
  isShown: boolean
  /**
   * Left out, it counts as enabled; offers relies on that for the two publishing operations.
   */
  isEnabled?: boolean
}

/** What the user is asked before an operation, and for whom it is sent. No ids: all classes. */
export interface OperationStep {
  message: string
  right: string
  classIds: QorId[]
}

export function operationsOf(one: ClassProgressModel): OfferedOperation[] {
  return [
    { name: '结束作业', isShown: one.showFinish, isEnabled: one.finishEnabled },
    { name: '回退未结束', isShown: one.showReOpen, isEnabled: one.reOpenEnabled },
    { name: '公布成绩', isShown: one.showPublish },
    { name: '取消公布', isShown: one.showUnPublish },
  ]
}

/** A batch passes over the classes that don't offer the same in their own rows. */
export function offers(one: ClassProgressModel, operation: ClassOperation): boolean {
  return operationsOf(one).some(
    ({ name, isShown, isEnabled = true }) => name === operation && isShown && isEnabled,
  )
}

export function stepFor(
  operation: ClassOperation,
  { classId, className }: ClassProgressModel,
  padSupport: boolean,
): OperationStep {
  const note = '结束作业后，可将已批改完毕的作业成绩公布给学生，已批改数据仍可继续修改\n'
  const questions = {
    结束作业: { message: `${padSupport ? note : ''}确定${className}结束作业？`, right: '结束' },
    回退未结束: { message: `确定${className}回退作业`, right: '回退' },
    公布成绩: { message: `公布后,${className}学生可查看本次作业成绩`, right: '公布' },
    取消公布: { message: `取消公布后,${className}学生不可查看本次作业成绩`, right: '取消公布' },
  }
  // The single id limits the step to this class; an empty list would mean all of them.
  return { ...questions[operation], classIds: [classId] }
}

/** The operations on all classes, or groups, of a classwork at once. */
export class BatchOperations {
  readonly total: number
  readonly finishedCount: number
  readonly operablePublishedCount: number
  private readonly operableFinishedCount: number
  private readonly classes: readonly ClassProgressModel[]
  private readonly isGroup: boolean

  constructor(classes: readonly ClassProgressModel[], isGroup: boolean) {
    this.classes = classes
    this.isGroup = isGroup
    this.total = classes.length
    this.finishedCount = this.count(isFinished)
    // Counts only the finished classes with canOperation, while finishedCount takes in the others
    // too.
    this.operableFinishedCount = this.count((one) => isFinished(one) && one.canOperation)
    this.operablePublishedCount = this.count((one) => one.publishedToStu && one.canOperation)
  }

  get operations(): OfferedOperation[] {
    const { total, operableFinishedCount: finished, operablePublishedCount: published } = this
    // The status PUBLISHED belongs to a class whose homework is still open. Whether its scores are
    // out is told by publishedToStu.
    const isAnyOpen = this.classes.some((one) => one.status === 'PUBLISHED' && one.canOperation)
    const hasResults = finished > 0 || published > 0
    // Take two classes with canOperation. If one is open and one finished but not published,
    // finished is 1 and published 0: the first three are enabled, and 取消公布 is shown but disabled.
    // If both are finished and published, 结束作业 is hidden, the next two are disabled, and 取消公布 is
    // enabled.
    return [
      { name: '结束作业', isShown: isAnyOpen || (finished > 0 && finished !== total) },
      { name: '回退未结束', isShown: finished > 0, isEnabled: finished !== published },
      { name: '公布成绩', isShown: hasResults, isEnabled: published !== total },
      { name: '取消公布', isShown: hasResults, isEnabled: published > 0 },
    ]
  }

  /** A text: there is nothing to do, and why. */
  stepFor(operation: ClassOperation): OperationStep | string {
    const unit = this.isGroup ? '分组' : '班级'
    if (operation === '结束作业') return this.finish(unit)
    if (operation === '回退未结束') return this.reopen(unit)
    return operation === '公布成绩' ? this.publish(unit) : this.withdraw(unit)
  }

  private finish(unit: string): OperationStep | string {
    if (!this.classes.some((one) => one.finishEnabled)) return `当前无${unit}需结束作业`
    return { message: `确定所有${unit}结束作业？`, right: '结束', classIds: [] }
  }

  private reopen(unit: string): OperationStep | string {
    const { finishedCount, operableFinishedCount, operablePublishedCount: published } = this
    const classIds = this.classes.filter((one) => one.showReOpen).map((one) => one.classId)
    // The other batches send no ids and so mean all classes; this one names its classes. It has to
    // end in a text when none can be reopened, because an empty list would reopen all. With 3
    // finished classes, 1 of them published, the question below speaks of 2.
    if (operableFinishedCount === published || classIds.length === 0) {
      return `需回退的${unit}，请取消公布成绩`
    }
    const message = `现有${finishedCount - published}个${unit}已结束作业，确定回退作业?`
    return { message, right: '回退', classIds }
  }

  private publish(unit: string): OperationStep | string {
    // A group has to be finished and have publishEnabled. A class must also show the operation in
    // its own row and have canOperation.
    const count = this.count(
      (one) =>
        isFinished(one) &&
        one.publishEnabled &&
        (this.isGroup || (one.showPublish && one.canOperation)),
    )
    if (count === 0) return `当前无${unit}需公布成绩`
    const message = `现有${count}个${unit}未公布成绩，公布后，对应${unit}学生可查看本次作业成绩`
    return { message, right: '公布成绩', classIds: [] }
  }

  private withdraw(unit: string): OperationStep | string {
    const count = this.operablePublishedCount
    if (count === 0) return `当前无${unit}需取消公布成绩`
    const message = `现有${count}个${unit}已公布成绩，确定后，对应${unit}学生不可查看本次作业成绩`
    return { message, right: '取消公布', classIds: [] }
  }

  private count(holds: (one: ClassProgressModel) => boolean): number {
    return this.classes.filter(holds).length
  }
}

export function isFinished({ status }: ClassProgressModel): boolean {
  return status === 'FINISHED'
}
