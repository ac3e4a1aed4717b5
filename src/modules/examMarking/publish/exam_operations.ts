/*
 * Runs finishing, reopening, publishing and cancelling for one class or a batch, and derives the
 * batch buttons and the summary from the loaded classes. `operate` hands a step to the writer; the
 * step picks its classes, asks the user, and results in a `Change`, or in false when nothing is to
 * be sent. A `Change` pairs the request with a check that reloads the classes and looks at those
 * meant. Subclasses supply the classes that count, the batch rules and the questions, so both
 * pages share one flow.
 */
import type { QorLoad } from '../../../common/load/qor_load'
import type { QorId } from '../../../json/qor_json'
import { QorExamcenterNet as Net } from '../../../net/qor_examcenter_net'
import { shows } from '../../../net/write'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import { classesBecome, type ClassProgressModel, hasStarted } from '../models/class_progress_model'
import { isFinished } from '../models/exam_marking_task_model'
import {
  type Confirmation,
  decline,
  type Change,
  type ScreenWriter,
} from '../../../common/load/screen_writer'
import { ScorePublishPolicy } from '../utils/score_publish_policy'
import { cancelTargets, classCounts } from './class_counts'
import { ScorePublishAlert } from './score_publish_alert'

export type ExamOperation = '结束考试' | '回退未结束' | '公布成绩' | '取消公布'

export interface OperationsNeeds {
  examPaperId: QorId
  isUnion: boolean
  /**
   * Just these two members are used, so a plain object with a list and a function will do, as in
   * the tests.
   */
  classes: Pick<QorLoad<ClassProgressModel[], QorId>, 'value' | 'reload'>
  writer: ScreenWriter
}

/** Whether a button of the batch row is there, and whether it responds. */
export type BatchRules = Record<'finish' | 'reopen' | 'publish', Offer>
/**
 * An absent `isEnabled` means enabled; readers have to default it to true, as `meant` does.
 */
interface Offer {
  isShown: boolean
  isEnabled?: boolean
}

/**
 * False ends the operation without a request.
 */
type Prepared = Promise<Change | false>

const nothingToCancel = '当前无班级需取消公布成绩'
const nothingFinished = '当前暂无结束批阅的班级'

/** The buttons of one class that both pages have. */
export function rowButtons(one: ClassProgressModel): (Offer & { name: ExamOperation })[] {
  // `meant` finds an operation by these names, so they must match those that `operate` knows.
  return [
    { name: '结束考试', isShown: one.showFinish, isEnabled: one.finishEnabled },
    { name: '回退未结束', isShown: one.showReOpen, isEnabled: one.reOpenEnabled },
    { name: '公布成绩', isShown: one.showPublish },
    { name: '取消公布', isShown: one.showUnPublish },
  ]
}

/**
 * Finishing, reopening and publishing, for one class or for all. Two pages offer them, each with
 * its own words and guards. Where a method takes `one`, its absence means the batch.
 */
export abstract class ExamOperations {
  protected readonly needs: OperationsNeeds

  constructor(needs: OperationsNeeds) {
    this.needs = needs
  }

  /** Of all classes, also of those that the user may not operate. */
  get summary(): string {
    // The first figure already contains the two published ones: one finished class, one published
    // to students, one to parents and one untouched give 3/1/1/4.
    const { overCount, publishedToStudentOnlyCount, publishedToParentCount } = classCounts(this.all)
    const counts = [overCount, publishedToStudentOnlyCount, publishedToParentCount, this.all.length]
    return `已结束/仅学生已公布/学生及家长已公布/全部：${counts.join('/')}`
  }

  get batchButtons() {
    const { finish, reopen, publish } = this.batchRules
    // Cancelling appears together with publishing but responds only once a counted class is
    // published.
    const cancel = { isShown: publish.isShown, isEnabled: this.counts.publishedCount > 0 }
    return [
      { name: '结束考试', ...finish },
      { name: '回退未结束', ...reopen },
      { name: '公布成绩', ...publish },
      { name: '取消公布', ...cancel, disabledTip: nothingToCancel },
    ] as const
  }

  operate(operation: ExamOperation, one?: ClassProgressModel): Promise<unknown> {
    // Closures, so that building the table starts nothing and the writer decides when the chosen
    // step runs.
    const steps = {
      结束考试: () => this.finish(one),
      回退未结束: () => this.reopen(one),
      公布成绩: () => this.publish(one),
      取消公布: () => this.cancel(one),
    }
    return this.needs.writer.run(steps[operation], one && { about: [one] })
  }

  protected get all(): readonly ClassProgressModel[] {
    // Until the classes are loaded this is an empty list, so the summary shows zeros instead of
    // failing.
    return this.needs.classes.value ?? []
  }

  protected get counts() {
    return classCounts(this.counted)
  }

  /** The classes that the batch buttons and the batch cancellation go by. */
  protected abstract get counted(): readonly ClassProgressModel[]
  protected abstract get batchRules(): BatchRules
  /** Undefined: no class can be finished. */
  protected abstract finishQuestion(one?: ClassProgressModel): Confirmation | undefined
  /** False: the user has been told why not. */
  protected abstract reopenMessage(one?: ClassProgressModel): Promise<string | false>

  /**
   * Asked for a batch only; a single class may choose either audience.
   */
  protected offersBatchAudience(_withParent: boolean): boolean {
    return true
  }

  protected isHeldByBureau(_one?: ClassProgressModel): boolean {
    return false
  }

  /** `isSo`: how each class that is meant is after it. */
  protected change(
    sender: ZVNetSender,
    meant: readonly ClassProgressModel[],
    isSo: (one: ClassProgressModel) => boolean,
  ): Change {
    // The check is set up for the classes meant now, while the reload waits until `isDone` is
    // called.
    const areSo = classesBecome(meant, isSo)
    return { sender, isDone: () => shows(this.needs.classes.reload(), areSo) }
  }

  protected needsFinishing({ status }: ClassProgressModel): boolean {
    return !isFinished(status)
  }

  /** What a batch finishes. */
  protected get toFinish(): readonly ClassProgressModel[] {
    return this.offering('showFinish', (one) => hasStarted(one) && this.needsFinishing(one))
  }

  /** What a batch reopens. */
  protected get toReopen(): readonly ClassProgressModel[] {
    return this.offering('showReOpen', ({ status }) => status === 'FINISHED')
  }

  /** The classes whose own rows offer it. Some schools offer it for all together only: to those that need it. */
  private offering(
    flag: 'showFinish' | 'showReOpen',
    needsIt: (one: ClassProgressModel) => boolean,
  ): readonly ClassProgressModel[] {
    // The flag is looked for in all classes, the need only in the counted ones. If one of five
    // rows has the flag, the batch is that one class; if none has, it is each counted class that
    // passes `needsIt`.
    const offering = this.all.filter((one) => one[flag])
    return offering.length > 0 ? offering : this.counted.filter(needsIt)
  }

  /** Where some rows offer the same, a batch passes over the classes that don't. */
  private meant(
    operation: ExamOperation,
    named: readonly ClassProgressModel[],
  ): readonly ClassProgressModel[] {
    // Narrows the check, not the request. If 1 and 2 are sent but only the row of 2 has an enabled
    // button, both ids go out and only 2 has to show the change. If no row offers it, all the
    // named classes are checked.
    const offering = named.filter((each) =>
      rowButtons(each).some(
        ({ name, isShown, isEnabled = true }) => name === operation && isShown && isEnabled,
      ),
    )
    return offering.length > 0 ? offering : named
  }

  private async finish(one?: ClassProgressModel): Prepared {
    const { examPaperId, writer } = this.needs
    // Fixed before the question is asked, so a reload while the alert is open doesn't alter which
    // classes are sent.
    const named = one ? [one] : this.toFinish
    const question = this.finishQuestion(one)
    // a request without classes would finish the whole paper
    if (!question || named.length === 0) return decline(nothingFinished)
    if (!(await writer.confirm(question))) return false
    const ids = idsOf(named)
    return this.change(
      Net.put_examcenter_teacher_stuscorepublish_publish(examPaperId, 'TEACHER', false, ids),
      this.meant('结束考试', named),
      ({ status }) => isFinished(status),
    )
  }

  private async reopen(one?: ClassProgressModel): Prepared {
    const { examPaperId, writer } = this.needs
    const message = await this.reopenMessage(one)
    // Taken after the message, which may have waited for the server, so the ids come from the
    // classes as they are by then.
    const named = one ? [one] : this.toReopen
    if (!message || !(await writer.confirm([message, '不回退', '回退']))) return false
    return this.change(
      Net.post_examcenter_teacher_markingset_reopenFinishedExamPaper(examPaperId, idsOf(named)),
      this.meant('回退未结束', named),
      ({ status }) => !isFinished(status),
    )
  }

  private async publish(one?: ClassProgressModel): Prepared {
    const { examPaperId, writer } = this.needs
    const withParent = await ScorePublishAlert.show({
      title: one ? '公布成绩' : '批量公布成绩',
      subTitle: one?.className,
      options: ['仅对学生公布', '对学生及家长端公布'],
      isEnabled: (parents) => one !== undefined || this.offersBatchAudience(parents),
    })
    if (withParent === undefined) return false
    const readers = audience(withParent)
    if (this.isHeldByBureau(one)) {
      return writer.refuse(`教育局未发布成绩，无法公布给${readers}`, '我知道了')
    }
    const message = `公布后${whose(one)}${readers}可查看本次考试成绩`
    if (!(await writer.confirm([message, '再想想', '公布']))) return false
    // A batch passes no ids, unlike finishing and reopening, so the classes expected to change are
    // worked out separately by `isTarget`.
    const ids = one && [one.classId]
    // A finished class that is not published to teachers is left out of the check, as is one that
    // is no publish target for this audience. A check that waited for them could fail though the
    // others had changed.
    const isTarget = (each: ClassProgressModel) =>
      ScorePublishPolicy.isPublishTarget(each, withParent) &&
      (each.status !== 'FINISHED' || each.publishedToTeacher)
    return this.change(
      Net.put_examcenter_teacher_stuscorepublish_publish(examPaperId, 'STUDENT', withParent, ids),
      this.meant('公布成绩', one ? [one] : this.all).filter(isTarget),
      (each) => ScorePublishPolicy.isCancelTarget(each, withParent),
    )
  }

  private async cancel(one?: ClassProgressModel): Prepared {
    const { examPaperId, isUnion, writer } = this.needs
    // One filter serves twice: the two counts decide which options respond, and the chosen
    // audience then gives the ids. Two classes published to parents and none to students only are
    // counted as 2 and 0.
    const targets = (parents: boolean) => cancelTargets(one ? [one] : this.counted, parents)
    const can = ScorePublishPolicy.resolveCancelOptions(targets(true).length, targets(false).length)
    const withParent = await ScorePublishAlert.show({
      title: one ? '取消公布' : '批量取消公布',
      subTitle: one?.className,
      redHintText: can.hintText,
      options: ['对学生取消公布', '对学生及家长端取消公布'],
      isEnabled: (parents) =>
        parents ? can.canCancelForStudentsAndParents : can.canCancelForStudents,
    })
    if (withParent === undefined) return false
    // Picked anew after the dialog, since the classes may have been reloaded while it was open. If
    // none is left, it ends without a request.
    const meant = targets(withParent)
    const ids = idsOf(meant)
    if (ids.length === 0) return decline(nothingToCancel)
    const readers = audience(withParent)
    const count = `现有 ${ids.length} 个班级已${withParent ? '对' : '仅对'}${readers}公布成绩`
    // The number of classes is told only for a batch outside a combined exam.
    const lead = one || isUnion ? '取消公布后' : `${count}，确定后`
    const message = `${lead}${whose(one)}${readers}不可查看本次考试成绩`
    if (!(await writer.confirm([message, '再想想', '取消公布']))) return false
    // A cancelled class goes back to finished, not to marking, so exactly that status is checked.
    return this.change(
      Net.put_examcenter_teacher_stuscorepublish_unpublish(examPaperId, withParent, ids),
      meant,
      ({ status }) => status === 'FINISHED',
    )
  }
}

function idsOf(classes: readonly ClassProgressModel[]): QorId[] {
  return classes.map(({ classId }) => classId)
}

function audience(withParent: boolean): string {
  return withParent ? '学生及家长' : '学生'
}

/**
 * Brings its own leading comma, because the confirmations put it right behind their opening words.
 */
function whose(one: ClassProgressModel | undefined): string {
  return one ? `,${one.className}` : '，对应班级'
}
