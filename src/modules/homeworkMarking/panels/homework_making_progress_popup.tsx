/*
 * Shows how far each teacher has come with one shared question and the average score they gave.
 * Opening the sheet starts a load for that question; the answer is a list, and each entry is
 * turned into display texts while it is read, so the sheet gets rows that need no further
 * formatting.
 */
import { ZVFormatterUtils } from '../../../common/format/zv_formatter_utils'
import { QorLoad } from '../../../common/load/qor_load'
import type { QorId } from '../../../json/qor_json'
import { kind, qorModel } from '../../../json/qor_model'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { readScore } from '../../../marking/controls/scores/score_text'
import { shortScore } from '../../../marking/controls/scores/score_values'
import { MarkingProgressSheet } from '../../../marking/panels/progress/marking_schedule_list'
import { ask } from '../../../net/ask'
import { QorHomeworkNet } from '../../../net/qor_homework_net'

/**
 * The marked count goes first and the total second. An average that shortens to an empty text is
 * shown as '-'.
 */
const HomeworkMarkingProgressModel = kind.into(
  qorModel({
    tchName: kind.text,
    missionCount: kind.int,
    markedCount: kind.int,
    averageScore: readScore,
  }),
  ({ tchName, missionCount, markedCount, averageScore }) => ({
    tchName,
    progress: ZVFormatterUtils.progress(markedCount, missionCount),
    average: shortScore(averageScore) || '-',
  }),
)

interface Question {
  homeworkId: QorId
  questionSeq: number
}

/** The sheet with the progress of all teachers who share a question. */
export function HomeworkMakingProgressPopup(question: Question) {
  const { teachers } = useScreenState(() => progressState(question))
  return <MarkingProgressSheet title="批改进度" who="批改老师" teachers={teachers} />
}

function progressState(question: Question) {
  const teachers = new QorLoad(({ homeworkId, questionSeq }: Question, signal) => {
    const sender = QorHomeworkNet.post_homework_teacher_marking_unified_question_marking_progress(
      homeworkId,
      questionSeq,
    )
    return ask(sender, kind.list(HomeworkMarkingProgressModel), signal)
  })
  // The question given to `start` is the one that the loader above receives as its argument.
  return { teachers, open: (signal: AbortSignal) => void teachers.endWith(signal).start(question) }
}
