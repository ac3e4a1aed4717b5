/*
 * Describes what is submitted to the school as a complaint or suggestion, and makes the three
 * entries that exist at the start.
 */
import type { Account } from './account'

/** A complaint or suggestion to the school. */
export interface Suggestion {
  submitter: Account
  comment: string
  fileUrls: string[]
  phoneNumber: string
  submitDatetime: number
  isSolved: boolean
  remarks: string
  remarkFileUrls: string[]
}

const day = 24 * 3600_000

export function firstSuggestions(submitter: Account): Suggestion[] {
  // An entry with remarks counts as solved, one without is still open. Dates count back from the
  // present, so the entries keep their age at every start.
  const entry = (days: number, comment: string, remarks: string): Suggestion => ({
    submitter,
    comment,
    fileUrls: [],
    phoneNumber: submitter.phoneNumber,
    submitDatetime: Date.now() - days * day,
    isSolved: remarks !== '',
    remarks,
    remarkFileUrls: [],
  })
  return [
    entry(1, '初二年级数学周测的答题卡扫描后有些偏淡，阅卷时不易辨认，希望能调整扫描设置。', ''),
    entry(
      12,
      '建议在学情分析中增加近三次考试的对比，方便家长会使用。',
      '感谢您的建议，该功能已列入下学期的改进计划。',
    ),
    entry(40, '班级名单中缺少一名转学来的学生。', '名单已更新，请刷新后查看。'),
  ]
}
