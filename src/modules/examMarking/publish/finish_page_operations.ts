/*
 * Supplies the rules, questions and guards for a page that treats the exam as a whole: each loaded
 * class counts, whether or not the user may operate it. Whether marking is online and how the work
 * is distributed shape the rules and the wording. Before a batch is reopened the server is asked
 * for bound exams, and publishing stops while the finished classes are not published to teachers.
 */
import { kind } from '../../../json/qor_model'
import { QorExamcenterNet as Net } from '../../../net/qor_examcenter_net'
import { BindExamModel } from '../models/bind_exam_model'
import type { ClassProgressModel } from '../models/class_progress_model'
import { type Confirmation, decline } from '../../../common/load/screen_writer'
import { ScorePublishPolicy } from '../utils/score_publish_policy'
import { classCounts } from './class_counts'
import { type BatchRules, ExamOperations, type OperationsNeeds } from './exam_operations'

interface Marking {
  scanMarking: boolean
  distributeWay: string
}

/** The operations as the page 结束考试/公布成绩 offers them. */
export class FinishPageOperations extends ExamOperations {
  private readonly marking: Marking

  constructor(needs: OperationsNeeds, marking: Marking) {
    super(needs)
    this.marking = marking
  }

  protected get counted(): readonly ClassProgressModel[] {
    return this.all
  }

  protected get batchRules(): BatchRules {
    const { isUnion } = this.needs
    const { overCount, finishedCount, publishedCount } = this.counts
    const isByQuestion = this.marking.distributeWay === 'BY_QUESTION'
    // An empty list shows no button: `every` holds for it, but 0 over equals its length of 0. With
    // one class finished and one published, reopening responds when distributed by class but not
    // by question, where a single published class blocks it.
    return {
      finish: { isShown: !isUnion && overCount !== this.all.length && this.all.every(isMarked) },
      reopen: {
        isShown: !isUnion && overCount > 0,
        isEnabled: isByQuestion ? publishedCount === 0 : finishedCount > 0,
      },
      publish: { isShown: overCount > 0, isEnabled: this.offersBatchAudience(true) },
    }
  }

  protected finishQuestion(one?: ClassProgressModel): Confirmation {
    if (this.marking.scanMarking) {
      if (one) return ['结束考试后，将无法继续批阅', '再想想', '结束考试']
      return ['结束后，将无法继续批阅，确定所有班级结束考试？', '不结束', '结束']
    }
    if (one) return [`确定${one.className}结束考试？`, '不结束', '结束']
    // Classes without cards are left out of the number in the question, yet they stay in the
    // batch.
    const uploaded = this.toFinish.filter(({ uploadStudentCount }) => uploadStudentCount > 0)
    return [`${uploaded.length}个班已上传答题卡，确定结束考试？`, '不结束', '结束']
  }

  protected async reopenMessage(one?: ClassProgressModel): Promise<string | false> {
    if (one) return `确定${one.className}回退考试？`
    const { examPaperId, writer } = this.needs
    const sender = Net.get_examcenter_teacher_markingset_get_paper_bind_exam_info(examPaperId)
    const bindExams = await writer.read(sender, kind.list(BindExamModel))
    // A failed read stops here, whereas an empty list goes on and means that nothing is bound.
    if (!bindExams) return false
    const [bound] = bindExams
    if (bound) {
      const message = `本场考试科目已被组合${bound.name}使用，请先至【考试组合管理】删除本科目`
      return writer.refuse(message, '确定')
    }
    if (this.counts.finishedCount === 0) return decline('当前无班级需结束作业')
    return `现有${classCounts(this.toReopen).finishedCount}个班级已结束考试，确定回退考试？`
  }

  protected override offersBatchAudience(withParent: boolean): boolean {
    // Both audiences are open without online marking or in a combined exam. Otherwise some class
    // must still be a publish target for the audience.
    if (!this.marking.scanMarking || this.needs.isUnion) return true
    return this.all.some((one) => ScorePublishPolicy.isPublishTarget(one, withParent))
  }

  protected override isHeldByBureau(one?: ClassProgressModel): boolean {
    // One finished class published to teachers is enough to let a batch through, and without any
    // finished class nothing is held.
    const finished = (one ? [one] : this.all).filter(({ status }) => status === 'FINISHED')
    return finished.length > 0 && !finished.some(({ publishedToTeacher }) => publishedToTeacher)
  }
}

/** An undecided problem paper counts among the marked tasks. */
function isMarked(one: ClassProgressModel): boolean {
  // Undecided papers are taken off first: with 10 tasks, 10 marked and 1 of them undecided, 9 is
  // not 10 and the class is not done. An open arbitration also keeps it unmarked.
  const { markedTaskCount, unDealMarkExceptionCount, totalTaskCount, unDealArbitrationCount } = one
  return (
    markedTaskCount - unDealMarkExceptionCount === totalTaskCount && unDealArbitrationCount <= 0
  )
}
