/*
 * Works out the hints for the settings sheet from the edited setting and its question. A fill
 * question of an exam outside batch mode gets a fixed pair; otherwise the table rows that apply
 * are kept in order.
 */
import { halfStepTip } from '../controls/scores/can_auto_next'
import type { MarkingSetting } from '../models/marking_setting'
import type { MarkingSettingQuestion } from './marking_setting_view_state'

/** A consequence to know of, not a limit. */
export const clickMarksGoTip = '通过分值批阅提交将清空点击打分痕迹'

/** Why some settings are not on offer, or don't go together. */
export function markingSettingTips(
  { batchMode, appealType }: MarkingSetting,
  question: MarkingSettingQuestion,
): string[] {
  const isExam = question.paperType === 'exam'
  const isBatch = batchMode === '1'
  if (isExam && question.isFill && !isBatch) {
    return ['填空题按组批阅不支持自动提交', '按组批阅的对错模式不支持默认分值']
  }
  const isTyped = appealType === 'score' && !question.hasMarked
  // At most five rows apply together: the third excludes the first two, and the fourth excludes
  // the second.
  const tips: [boolean, string][] = [
    [isTyped, halfStepTip],
    [isTyped && !isBatch && isExam, clickMarksGoTip],
    [!isTyped && isExam, '点击打分不支持自动提交'],
    [isBatch, '开启自动提交后，不可设置批量默认值'],
    [question.appointScores.length > 0, '指定分值题不支持点击打分、设置打分步长、常用分值'],
    [question.doubleMarking && isExam, '双评题不支持点击打分'],
    [!question.canClickMarking && isExam, '分步打分、多张图片的解答题及作文题不支持批量批阅'],
  ]
  return tips.flatMap(([applies, text]) => (applies ? [text] : []))
}
