/*
 * Reduces the progress rows of questions or classes to one pair of marked and total, and turns
 * such pairs into percentages and labels. A row goes through questionWorkload or classWorkload
 * first; overallProgress then adds up many pairs, while progressText shows a single one. The
 * labels for "all" questions and schools live here too.
 */
import { decimalText, percentOf } from '../../../../common/format/exact_numbers'
import { ZVFormatterUtils } from '../../../../common/format/zv_formatter_utils'
import type {
  MarkingProgressByClassModel,
  MarkingProgressByQuestionModel,
  MarkQuestionSeqModel,
  MonitorSchool,
} from './monitor_records'

/** Work of every kind: ordinary tasks, arbitrations and problem papers. */
export interface Workload {
  marked: number
  total: number
}

/**
 * arbitrationCount holds the arbitrations that still wait, so the finished ones are the
 * difference. With 1 of 5 tasks, 1 of 2 arbitrations and 1 of 3 problem papers done, the result is
 * 3 of 10.
 */
export function questionWorkload(row: MarkingProgressByQuestionModel): Workload {
  const arbitrated = row.allArbitrationCount - row.arbitrationCount
  return {
    marked: row.markingedCount + arbitrated + row.totalMarkedIssueCount,
    total: row.totalCount + row.allArbitrationCount + row.totalIssueCount,
  }
}

/**
 * A decided problem paper counts as marked. With 8 of 10 tasks done and 2 problem papers, both
 * undecided, this gives 8 of 12.
 */
export function classWorkload(row: MarkingProgressByClassModel): Workload {
  return {
    marked: row.markedTaskCount + row.exceptionCount - row.unDealMarkExceptionCount,
    total: row.totalTaskCount + row.exceptionCount,
  }
}

/** In per cent, rounded down, unlike the rows below it. */
export function overallProgress(workloads: readonly Workload[]): number {
  // Adds up the counts before dividing, so a large row weighs more than a small one: 5/10, 1/10
  // and 3/10 give 9/30, or 30.
  const sum = (key: keyof Workload) => workloads.reduce((before, one) => before + one[key], 0)
  if (sum('total') === 0) return 0
  // 8 of 12 gives 66.66, not 66.67, so unfinished work can't be rounded up to 100.
  return Number(decimalText(percentOf(sum('marked'), sum('total')), { roundOff: false }))
}

/**
 * Without work there is no progress to speak of, hence a dash, where overallProgress gives 0.
 */
export function progressText({ marked, total }: Workload): string {
  return total > 0 ? ZVFormatterUtils.progress(marked, total) : '-'
}

/** A share of 1 as a percentage. */
export function rateText(rate: number | undefined): string {
  // A rate of 0 is still shown as a percentage; the dash is for a rate that was not sent.
  return rate === undefined ? '-' : ZVFormatterUtils.calculatePercentage(rate, 1)
}

/**
 * The missing id is what marks it as "all": questionName tests the id, not the text, and swaps in
 * a longer label.
 */
export const allQuestions: MarkQuestionSeqModel = { questionId: undefined, seqName: '全部' }

export function questionName({ questionId, seqName }: MarkQuestionSeqModel): string {
  return questionId === undefined ? '全部题目' : seqName
}

/**
 * The added first entry shifts the list by one: index 0 means all schools, and index n is
 * schools[n - 1].
 */
export function schoolNames(schools: readonly MonitorSchool[]): string[] {
  return ['全部学校', ...schools.map(({ schoolName }) => schoolName)]
}
