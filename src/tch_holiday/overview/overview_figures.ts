/*
 * Turns the figures of a question or a student into what the overview shows: a whole percentage or
 * a score text.
 */
import { percentOf } from '../../common/format/exact_numbers'
import { ZVFormatterUtils } from '../../common/format/zv_formatter_utils'
import { QorCommonDefine } from '../../common/qor_common_define'
import type {
  QuestionModel,
  StuInfoModel,
} from '../../modules/homeworkMarking/models/homework_detail_model'

/** Cut, not rounded: 100 means that nothing is left. Who assists marks more than their tasks. */
export function markedPercent({ markedRatio, markedCount, totalCount }: QuestionModel): number {
  // Without this line the counts would be divided by zero.
  if (markedRatio === undefined && totalCount === 0) return 0
  // A sent ratio wins; the counts serve only where there is none.
  const share =
    markedRatio === undefined ? percentOf(markedCount, totalCount) : percentOf(markedRatio)
  // 12 marked of 10 gives 120, held at 100.
  return Math.min(100, Math.floor(share))
}

/**
 * An online score is a share of one: 0.6667 reads 66.6%. Any other is a plain number: '7.456'
 * reads 7.46, and null reads 0.
 */
export function scoreBadgeText({ stuScore }: StuInfoModel, isOnline: boolean): string {
  return isOnline
    ? ZVFormatterUtils.calculatePercentage(stuScore, 1, { decimalLength: 1, roundOff: false })
    : QorCommonDefine.decimal(stuScore)
}
