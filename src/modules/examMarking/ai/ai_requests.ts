import type { QorId } from '../../../json/qor_json'
import { ask, type QorAnswer } from '../../../net/ask'
import { QorExamcenterNet as Net } from '../../../net/qor_examcenter_net'
import { shows, type Truth } from '../../../net/write'
import { decline, type ScreenWriter } from '../../../common/load/screen_writer'
import {
  AiClassProgressData,
  type AiClassProgressModel,
  type AiQuestionProgressModel,
} from './ai_models'
import { aiTypeLabel } from './ai_rules'

/** The paper whose machine marking is meant, and in whose name it is asked for. */
export interface AiPaper {
  examPaperId: QorId
  subjectName: string
  classAuth: boolean | undefined
}

export function requestAiClasses({ examPaperId, classAuth }: AiPaper, signal: AbortSignal) {
  const sender = Net.get_examcenter_teacher_markingprogress_ai_class_progress(
    examPaperId,
    classAuth,
  )
  return ask(sender, AiClassProgressData, signal)
}

interface Reloading {
  reload(): Promise<QorAnswer<{ aiClassProgresses: AiClassProgressModel[] }>>
}

/** Whether a new load shows the machine's work on one question type of a class so. */
export function showsJob(
  load: Reloading,
  classId: QorId,
  type: string,
  isSo: (job: AiQuestionProgressModel) => Truth,
): Promise<QorAnswer<Truth>> {
  return shows(load.reload(), ({ aiClassProgresses }) => {
    const job = aiClassProgresses
      .find((one) => one.classId === classId)
      ?.questionInfoList.find(({ questionType }) => questionType === type)
    return job && isSo(job)
  })
}

/** Takes back what the machine has marked of one question type in one class. */
export function resetAiMarking(
  writer: ScreenWriter,
  load: Reloading,
  examPaperId: QorId,
  { classId, className }: { classId: QorId; className: string },
  { questionType, status, aiMarkingSettingIds: ids }: AiQuestionProgressModel,
): Promise<unknown> {
  const label = aiTypeLabel(questionType)
  return writer.run(async () => {
    if (status !== 'FINISHED') return decline(`${className}${label}智能阅卷未结束前，不可操作回退`)
    const message = `${className}回退智能网阅，将清空本班${label}智能批阅结果`
    if (!(await writer.confirm([message, '再想想', '确认回退']))) return false
    return {
      sender: Net.post_examcenter_ai_marking_task_reset(examPaperId, classId, questionType, ids),
      isDone: () => showsJob(load, classId, questionType, ({ startButton }) => startButton.show),
    }
  })
}
