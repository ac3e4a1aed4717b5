/*
 * Moves the classes of one exam between MARKINGSETTING, MARKINGPROCESS, FINISHED and
 * SCOREPUBLISHED and keeps the readers of their scores in step. The right is checked once, when
 * the leader is made. Each operation then brings its own objection, lets one shared method pick
 * the classes that fit, and only afterwards writes into the class objects of the plan. A refusal
 * is therefore thrown before the first write and leaves the classes as they were.
 */
import type { QorId } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import { Refusal } from '../server/refusal'
import type { ExamPaper } from './exam_paper'
import type { ClassStatus, ExamClass } from './exam_plan'
import { isStaff } from './task_record'

/** Why an operation does not apply to a class; false when it does. */
type Objection = (one: ExamClass) => string | false

/** Takes the classes of an exam from the start of marking to published scores, and back. */
export class ExamLeader {
  readonly paper: ExamPaper

  constructor(paper: ExamPaper, user: Account) {
    if (paper.plan.subjectLeader !== user && !isStaff(user)) {
      throw new Refusal('NO_PERMISSION', '只有学科组长可以这样做')
    }
    this.paper = paper
  }

  open(classId: QorId): void {
    for (const one of this.chosen([classId], cannotOpen)) one.status = 'MARKINGPROCESS'
  }

  reset(classId: QorId): void {
    for (const one of this.chosen([classId], isNotMarking)) {
      one.status = 'MARKINGSETTING'
      // The class gets new scripts, so the ids of its earlier missions are no longer found.
      this.paper.resetClass(one)
    }
  }

  /** Without classes the whole paper ends, however far its marking is. */
  finish(classIds: readonly QorId[] | undefined): void {
    // Waiting work is an objection only where classes are named; the wrong status is one in both
    // cases.
    const objection: Objection = (one) =>
      isNotMarking(one) || (classIds !== undefined && this.hasWork(one) && '批阅进度未到100%')
    for (const one of this.chosen(classIds, objection)) {
      one.status = 'FINISHED'
      // the education bureau releases the scores of an exam of several schools
      one.publishedTo = this.paper.plan.isUnion ? [] : ['TEACHER']
    }
  }

  reopen(classIds: readonly QorId[]): void {
    // This holds for the whole paper and comes before any class is looked at: a single combined
    // exam blocks the way back for all classes.
    const [combined] = this.paper.plan.combinedExams
    if (combined) throw new Refusal('FAILURE', `本场考试科目已被组合${combined}使用，无法回退`)
    for (const one of this.chosen(classIds, cannotReopen)) {
      one.status = 'MARKINGPROCESS'
      one.publishedTo = []
    }
  }

  publish(classIds: readonly QorId[] | undefined, withParent: boolean): void {
    const objection: Objection = (one) => {
      // A published class fits only when parents are to be added and do not see the scores yet.
      if (one.status === 'SCOREPUBLISHED')
        return (!withParent || seenByParents(one)) && '成绩已公布'
      // Finishing a union exam leaves publishedTo empty, and such a class is held back here until
      // TEACHER stands in it.
      const isHeld = !one.publishedTo.includes('TEACHER')
      return unless(one, 'FINISHED', '考试未结束') || (isHeld && '的成绩教育局尚未发布')
    }
    for (const one of this.chosen(classIds, objection)) {
      one.status = 'SCOREPUBLISHED'
      one.publishedTo = withParent ? ['TEACHER', 'STUDENT', 'PARENT'] : ['TEACHER', 'STUDENT']
    }
  }

  unpublish(classIds: readonly QorId[], withParent: boolean): void {
    // The range must match the present one: a class whose scores parents can see fits only with
    // withParent true.
    const objection: Objection = (one) =>
      unless(one, 'SCOREPUBLISHED', '成绩未公布') ||
      (seenByParents(one) !== withParent && '的公布范围已改变')
    for (const one of this.chosen(classIds, objection)) {
      one.status = 'FINISHED'
      one.publishedTo = ['TEACHER']
    }
  }

  private hasWork({ classorg }: ExamClass): boolean {
    return (['exam', 'arbitration', 'exception'] as const).some((mode) =>
      this.paper.missions(mode, { classId: classorg.id }).some(({ isWaiting }) => isWaiting),
    )
  }

  /** A batch passes over the classes to which it does not apply, and is refused when none is left. */
  private chosen(classIds: readonly QorId[] | undefined, objection: Objection): ExamClass[] {
    // Undefined means all classes, while an empty list stays empty and ends in the refusal below.
    // An unknown id throws in classOf and so refuses the whole batch, unlike a class that merely
    // does not fit.
    const named = classIds?.map((id) => this.paper.classOf(id)) ?? this.paper.plan.classes
    const fit = named.filter((one) => !objection(one))
    if (fit.length > 0) return fit
    const [first] = named
    // Only the first class named gives the reason, even if the others failed for another one. The
    // reason follows directly on the class name, which is why some begin with 的.
    throw new Refusal('FAILURE', first ? `${first.classorg.name}${objection(first)}` : '请选择班级')
  }
}

/**
 * False means that the status is the required one, so further objections can be chained with ||.
 */
function unless(one: ExamClass, status: ClassStatus, reason: string): string | false {
  return one.status !== status && reason
}

function cannotOpen(one: ExamClass): string | false {
  return one.students.length === 0 ? '未上传答题卡' : unless(one, 'MARKINGSETTING', '已开启网阅')
}

function cannotReopen(one: ExamClass): string | false {
  return one.status === 'SCOREPUBLISHED'
    ? '请先取消公布成绩'
    : unless(one, 'FINISHED', '考试未结束')
}

function isNotMarking(one: ExamClass): string | false {
  return unless(one, 'MARKINGPROCESS', '不在批阅中')
}

function seenByParents({ publishedTo }: ExamClass): boolean {
  return publishedTo.includes('PARENT')
}
