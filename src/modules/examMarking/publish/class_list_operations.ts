/*
 * Decides which batch buttons the class list shows, words their questions, and adds two operations
 * for a single class: opening its online marking and resetting it. Both run through the same
 * writer as the inherited operations and end in the inherited `change`, which pairs the request
 * with a check on the reloaded classes. The batch rules go by the classes that the user may
 * operate, yet compare their number with that of all classes.
 */
import { kind, qorModel } from '../../../json/qor_model'
import { QorExamcenterNet as Net } from '../../../net/qor_examcenter_net'
import type { BindExamModel } from '../models/bind_exam_model'
import { type ClassProgressModel, hasStarted, isAllScanned } from '../models/class_progress_model'
import { isFinished } from '../models/exam_marking_task_model'
import { type Confirmation, decline } from '../../../common/load/screen_writer'
import { classCounts } from './class_counts'
import {
  type BatchRules,
  type ExamOperation,
  ExamOperations,
  type OperationsNeeds,
} from './exam_operations'

const AiState = qorModel({ aimark: kind.flag, aistatus: kind.text, existUnStart: kind.flag })

/**
 * Read through `value` at each use, so the rules follow what is loaded by then. Undefined counts
 * as no bound exam.
 */
interface BindExams {
  readonly value: readonly BindExamModel[] | undefined
}

/** The operations as the class list offers them. It also starts and resets a class's marking. */
export class ClassListOperations extends ExamOperations {
  private readonly bindExams: BindExams

  constructor(needs: OperationsNeeds, bindExams: BindExams) {
    super(needs)
    this.bindExams = bindExams
  }

  operateOn(one: ClassProgressModel, operation: ExamOperation | '开启网阅' | '回退至未开启') {
    const { writer } = this.needs
    if (operation === '开启网阅') return writer.run(() => this.openMarking(one), { about: [one] })
    if (operation === '回退至未开启') return writer.run(() => this.reset(one), { about: [one] })
    return this.operate(operation, one)
  }

  protected get counted(): ClassProgressModel[] {
    return this.all.filter(({ canOperation }) => canOperation)
  }

  /**
   * With one class published and one untouched, both operable, `overCount` is 1 of 2: finishing is
   * shown, and reopening is shown but disabled, as `finishedCount` is 0. If all are over,
   * finishing stays only while an exam is bound, and the binding also disables reopening.
   */
  protected get batchRules(): BatchRules {
    const { overCount, finishedCount } = this.counts
    const isBound = (this.bindExams.value ?? []).length > 0
    const isOneReady = this.counted.some(
      (one) => one.status === 'MARKINGPROCESS' && one.myClassTypeMarkRadio === 1,
    )
    const isOneOver = overCount > 0
    return {
      finish: { isShown: isOneReady || (isOneOver && (overCount !== this.all.length || isBound)) },
      reopen: { isShown: isOneOver || isBound, isEnabled: !isBound && finishedCount > 0 },
      publish: { isShown: isOneOver },
    }
  }

  /** It has answer cards, and nothing of it waits to be marked online. */
  protected override needsFinishing(one: ClassProgressModel): boolean {
    if (isFinished(one.status) || one.uploadStudentCount === 0) return false
    const { scanMarking, unMarkedTaskCount, totalTaskCount, unDealMarkExceptionCount } = one
    // The total must be above 0, or a class without tasks yet (0 unmarked of 0) would pass as
    // marked.
    const isMarked = unMarkedTaskCount === 0 && totalTaskCount > 0 && unDealMarkExceptionCount === 0
    return !scanMarking || isMarked
  }

  protected finishQuestion(one?: ClassProgressModel): Confirmation | undefined {
    // Undefined makes `finish` decline before anything is asked or sent.
    if (!one && !this.counted.some((each) => this.needsFinishing(each))) return undefined
    return ['确定结束考试？', '不结束', '结束']
  }

  protected async reopenMessage(one?: ClassProgressModel): Promise<string | false> {
    if (one) return `确定${one.className}回退考试`
    // Goes by the same rule as the button, so a bound exam or the lack of a finished class stops a
    // batch here too.
    if (!this.batchRules.reopen.isEnabled) return decline('需回退的班级，请取消公布成绩')
    return `现有${classCounts(this.toReopen).finishedCount}个班级已结束考试，确定回退考试?`
  }

  private async openMarking(one: ClassProgressModel) {
    const { examPaperId, writer } = this.needs
    const { classId, className, unUploadStudentCount } = one
    // Read before any question, since the answer decides which questions are asked. Without an
    // answer the opening ends here.
    const state = Net.get_examcenter_teacher_markingset_validateAIStat(examPaperId, classId)
    const ai = await writer.read(state, AiState)
    if (!ai) return false
    if (ai.aimark && ai.aistatus !== 'FINISHED') return decline('智能阅卷未完成')
    const questions: Confirmation[] = []
    if (ai.aimark && ai.existUnStart) {
      const message = `${className}暂未启动智能阅卷，一旦开启网阅，将无法再使用智能阅卷`
      questions.push([message, '再想想', '开启网阅'])
    }
    if (!isAllScanned(one)) {
      const message = `本班还有${unUploadStudentCount}个学生未扫描，开启后，后续上传学生无法参与网阅？`
      questions.push([message, '暂不开启', '开启'])
    }
    // The plain question stands in when no warning applies, so at least one confirmation comes
    // before the request.
    if (questions.length === 0) {
      questions.push([`确定${className}试卷已上传完成，开启网阅？`, '暂不开启', '开启'])
    }
    // Asked one after another, the AI warning first. The first refusal ends it with nothing sent.
    for (const question of questions) if (!(await writer.confirm(question))) return false
    // what is finished here is the setting up
    return this.change(
      Net.put_examcenter_teacher_markingset_finishByClass(examPaperId, classId),
      [one],
      hasStarted,
    )
  }

  private async reset(one: ClassProgressModel) {
    const { examPaperId, writer } = this.needs
    const { classId, className } = one
    const message = `回退至未开启状态后，本班已批阅记录将被重置。确认${className}回退至未开启网阅状态？`
    if (!(await writer.confirm([message, '暂不回退', '回退']))) return false
    // The reverse of the check after opening: the reloaded class must no longer count as started.
    return this.change(
      Net.post_examcenter_teacher_markingset_resetByClass(examPaperId, classId),
      [one],
      (each) => !hasStarted(each),
    )
  }
}
