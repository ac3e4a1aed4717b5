/*
 * Turns marked answers into the body of a submit request. `markingEntry` gives the result of one
 * answer, and `submissionBody` wraps these results in the form that the paper type calls for,
 * adding the reported answers for an exam.
 */
import { Decimal } from 'decimal.js'
import type { QorId, QorJsonMap } from '../../json/qor_json'
import type { ZVNetParams } from '../../net/zv_net_sender'
import type { StuAnswers, StuQuestionInfo } from '../models/stu_question_info'
import type { PaperType } from '../models/paper_type'

export type MarkingEntry = QorJsonMap & { markingMissionDetailId: QorId }

/** The result of one answer, as the server takes it. */
export function markingEntry(answer: StuQuestionInfo): MarkingEntry {
  const total = new Decimal(answer.totalScore)
  // At least one decimal is written and none is rounded away: 5 becomes '5.0', 2.25 stays '2.25'.
  const stuScore = total.toFixed(Math.max(1, total.decimalPlaces()))
  const itemScores = answer.itemInfoList.map(({ score }) => score)
  return {
    markingMissionDetailId: answer.markingMissionDetailId,
    correctFlag: correctFlag(total, answer.record.questionScore),
    stuScore,
    itemScores: itemScores.length === 1 ? [stuScore] : itemScores,
  }
}

/** Wholly right, wrong, or partly right. */
function correctFlag(total: Decimal, fullScore: string): string {
  // This check comes first, so 0 of 0 gives '1' and not '0'. An empty full score counts as 0.
  if (total.equals(fullScore || 0)) return '1'
  return total.isZero() ? '0' : '2'
}

/** `answers` are all that are submitted, `entries` the results of those that are not reported. */
export function submissionBody(
  paperType: PaperType,
  answers: StuAnswers,
  entries: MarkingEntry[],
): ZVNetParams {
  const questionIds = answers.map(({ record }) => record.questionId)
  if (paperType === 'arbitration') {
    const missionInfos = entries.map((entry) => {
      return { ...entry, arbitrationMissionDetailId: entry.markingMissionDetailId }
    })
    return { missionInfos, questionIds }
  }
  const body = { markingInfos: entries }
  if (paperType === 'exam') return { ...body, exceptionInfos: answers.flatMap(exceptionEntries) }
  // The last answer with a replacement id decides; with none the field is undefined.
  const replaced = answers.findLast((answer) => answer.replacementMarkingMissionDetailId)
  return {
    ...body,
    groupQuestionIds: questionIds,
    replacementMarkingMissionDetailId: replaced?.replacementMarkingMissionDetailId,
  }
}

function exceptionEntries(answer: StuQuestionInfo): QorJsonMap[] {
  const { markingMissionDetailId, messageLabel, exceptionComment } = answer
  // An answer without a label gives an empty list, which `flatMap` drops.
  return messageLabel ? [{ markingMissionDetailId, messageLabel, comment: exceptionComment }] : []
}
