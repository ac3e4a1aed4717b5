/*
 * Turns a progress record of a question or of a teacher into the one row shape that the detail
 * tables show and sort. Both row functions take their totals from counts and their exception
 * figures from exceptions, and decide themselves when progress means anything. A figure that does
 * not apply becomes undefined here, so the tables need no rules of their own.
 */
import { ZVFormatterUtils } from '../../../../common/format/zv_formatter_utils'
import type {
  MarkingProgressByQuestionModel,
  MarkingProgressByTeacherModel,
} from '../models/monitor_records'

/** One teacher's work on one question. An absent figure reads "-" and sorts last. Rates are shares of 1. */
export interface DetailRow {
  name: string
  total: number | '无作答'
  markedCount: number | undefined
  progress: number | undefined
  /**
   * Kept beside progress because the text is for reading and the number for sorting.
   */
  progressText: string
  causeArbitrationCount: number | undefined
  causeArbitrationRate: number | undefined
  exception: number | undefined
  exceptionRate: number | undefined
}

/** A row of a teacher's questions. */
export function questionRow(record: MarkingProgressByQuestionModel): DetailRow {
  const { missionCount, markingedCount, doubleMarking, causeArbitrationCount } = record
  // Having no answers does not hide the counts by itself: with a missionCount of 5 the total is
  // still 5, though the progress reads "-". An arbitration count of 0 is shown under double
  // marking and left out otherwise.
  const hasAnswers = record.questionTotalCount !== 0
  return {
    name: record.seqName,
    ...counts(record, hasAnswers || missionCount !== 0),
    progress: hasAnswers && missionCount !== 0 ? markingedCount / missionCount : undefined,
    progressText: hasAnswers ? ZVFormatterUtils.progress(markingedCount, missionCount) : '-',
    causeArbitrationCount:
      doubleMarking || causeArbitrationCount !== 0 ? causeArbitrationCount : undefined,
    causeArbitrationRate: record.causeArbitrationRate,
    ...exceptions(doubleMarking ? record.doubleMarkedExceptionCount : undefined, markingedCount),
  }
}

/** A row of a question's teachers. */
export function teacherRow(record: MarkingProgressByTeacherModel, hasAnswers: boolean): DetailRow {
  const { missionCount, markingedCount } = record
  // Guards the division as well as the text, so a missionCount of 0 gives "-" and no NaN to sort
  // by.
  const hasProgress = hasAnswers && missionCount !== 0
  return {
    name: record.tchName,
    ...counts(record, hasAnswers),
    progress: hasProgress ? markingedCount / missionCount : undefined,
    progressText: hasProgress ? ZVFormatterUtils.progress(markingedCount, missionCount) : '-',
    causeArbitrationCount: record.causeArbitrationCount,
    causeArbitrationRate: record.causeArbitrationRate,
    ...exceptions(record.doubleMarkedExceptionCount, markingedCount),
  }
}

function counts(
  record: { missionCount: number; markingedCount: number },
  areKnown: boolean,
): Pick<DetailRow, 'total' | 'markedCount'> {
  if (!areKnown) return { total: '无作答', markedCount: undefined }
  return { total: record.missionCount, markedCount: record.markingedCount }
}

/**
 * Exceptions as a share of the marked papers: 3 of 60 give 0.05. With nothing marked the rate is
 * 0, which avoids dividing by zero, while an undefined count leaves the rate undefined too.
 */
function exceptions(exception: number | undefined, marked: number) {
  if (exception === undefined) return { exception, exceptionRate: undefined }
  return { exception, exceptionRate: marked === 0 ? 0 : exception / marked }
}
