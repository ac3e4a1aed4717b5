/*
 * Turns an answer text into option labels and scores them against the answer key. Both steps use
 * `optionLabels`, so choices and key refer to the same list, cut to `itemCount`.
 */
import { Decimal } from 'decimal.js'
import { ZVFormatterUtils } from '../../common/format/zv_formatter_utils'
import type { EPQuestionRow } from './ep_question_row'

const soleAnswerTypes = ['JUDGE', 'CLOZE', 'READTHENANSWER']
const objectiveTypes = [...soleAnswerTypes, 'SCHOICE', 'MCHOICE', 'INFO_MATCHING', 'CHUNK_CHOICE']

export function isObjective({ questiontypeCode }: EPQuestionRow): boolean {
  return objectiveTypes.includes(questiontypeCode)
}

export function optionLabels({ questiontypeCode, itemCount }: EPQuestionRow): string[] {
  const { judgeList, characterList } = ZVFormatterUtils
  return (questiontypeCode === 'JUDGE' ? judgeList : characterList).slice(0, itemCount)
}

/** The options that a text names, each once and in their order: "ca" are A and C. */
export function normalizeStudentChoices(answer: string, row: EPQuestionRow): string[] {
  return optionLabels(row).filter((label) => answer.toUpperCase().includes(label))
}

/** What these options are worth by the answer key. */
export function scoreOfChoices(choices: readonly string[], row: EPQuestionRow): number {
  const { questiontypeCode: type, totalScore, singleScore, lessScore } = row
  // Key places count from 1: "1,3" gives A and C. Blank parts must go first, or each would add an
  // undefined label that no choice can match.
  const key = row.answers.filter(Boolean).map((place) => optionLabels(row)[Number(place) - 1])
  if (soleAnswerTypes.includes(type)) key.splice(1)
  if (choices.length === 0 || choices.length > key.length) return 0
  const right = choices.filter((label) => key.includes(label)).length
  // There are no more choices than key options here, so finding the whole key also rules out a
  // wrong choice.
  if (right === key.length) return totalScore
  // Decimal gives 3.3 for three times 1.1, where plain numbers give 3.3000000000000003.
  const byOption = Decimal.mul(singleScore ?? 0, right).toNumber()
  if (type === 'CHUNK_CHOICE') return byOption
  if (type === 'INFO_MATCHING' || right < choices.length) return 0
  return singleScore === undefined ? (lessScore ?? 0) : byOption
}
