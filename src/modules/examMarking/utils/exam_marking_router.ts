import { kind, qorModel } from '../../../json/qor_model'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { QorRouter } from '../../../kit/navigation/qor_router'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import type { QorId } from '../../../json/qor_json'
import { zvNavigator } from '../../../kit/navigation/zv_navigator'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { QorUser } from '../../../model/qor_user'
import { ask, valueOf } from '../../../net/ask'
import { QorExamcenterNet } from '../../../net/qor_examcenter_net'
import { type ExamMarkingTaskModel, isFinished } from '../models/exam_marking_task_model'
import { resolveAiClassAuth } from './resolve_ai_class_auth'
import { ScorePublishPolicy } from './score_publish_policy'

const PaperStatus = qorModel({ examPaperStatus: kind.required(kind.text) })

/** What is to be marked: a whole paper, or what one class has written. */
interface Part {
  examPaperId: QorId
  classId?: QorId
}

/** The ways from the lists of papers and classes to what can be done with them. */
export class ExamMarkingRouter {
  /** Asks the server first: the exam may have ended since the list was loaded, which is then `outdated`. */
  static async openMarking(part: Part, outdated: () => void): Promise<void> {
    const { examPaperId, classId } = part
    const origin = zvNavigator.top
    const sender = QorExamcenterNet.get_examcenter_teacher_marking_paper_marking_status(
      examPaperId,
      { classId },
    )
    const paper = valueOf(
      await ZVLoading.whileReading(ask(sender, PaperStatus), { signal: origin?.signal }),
    )
    // an alert may have opened meanwhile
    if (!paper || zvNavigator.top !== origin) return
    if (isFinished(paper.examPaperStatus)) {
      ZVToast.show('这场考试未开启协助批阅')
      outdated()
    } else void QorRouter.jumpToPageWithNavigator('/MarkingPage', { arguments: markingOf(part) })
  }

  /** Problem papers, or answers whose markers disagree. `count` of them wait in the list. */
  static openDecisions(part: Part, type: 'exception' | 'arbitration', count: number): void {
    void QorRouter.jumpToPageWithNavigator('/MarkingPage', {
      arguments: { ...markingOf(part), paper_type: type, entry_pending_count: count },
    })
  }

  static openMonitor(task: ExamMarkingTaskModel): void {
    const isByClass = task.distributeWay === 'BY_CLASS'
    void QorRouter.jumpToPageWithNavigator(
      isByClass ? '/ExamMarkingMonitorByClassPage' : '/ExamMarkingMonitorPage',
      { arguments: { exam_marking_task_model: task } },
    )
  }

  static openFinishAndPublish(task: ExamMarkingTaskModel): void {
    void QorRouter.jumpToPageWithNavigator('/ExamMarkingFinishAndPublishPage', {
      arguments: {
        ...paperOf(task),
        distribute_way: task.distributeWay,
        scan_marking: task.scanMarking,
      },
    })
  }

  static openClassList(task: ExamMarkingTaskModel): void {
    const { subjectName, examPaperRole } = task
    void QorRouter.jumpToPageWithNavigator('/ExamMarkingClassListPage', {
      arguments: {
        ...paperOf(task),
        subject_name: subjectName,
        class_auth: resolveAiClassAuth(QorUser.instance.isManager(), examPaperRole?.roleType),
        class_ids: examPaperRole?.classIds,
      },
    })
  }
}

function markingOf({ examPaperId, classId }: Part): RouteArguments['/MarkingPage'] {
  return { exam_paper_id: examPaperId, class_id: classId }
}

function paperOf({ examPaperId, examPaperTitle, examType, unionType }: ExamMarkingTaskModel) {
  return {
    exam_paper_id: examPaperId,
    exam_paper_title: examPaperTitle,
    is_union: ScorePublishPolicy.isUnionExam(examType, unionType),
  }
}
