/*
 * Splits the question list into groups that are marked together and picks a group by its index.
 * The order of the questions is kept, so only neighbours can share a group. Both searches for an
 * index return -1 when there is nothing to point at.
 */
import type { PaperType } from '../models/paper_type'
import type { QuestionInfo } from '../models/question_info'

export type QuestionGroup = readonly QuestionInfo[]

/** Puts neighbouring questions together that are marked together. In arbitration each is alone. */
export function groupQuestions(
  questions: readonly QuestionInfo[],
  paperType: PaperType,
): QuestionGroup[] {
  const groups: QuestionInfo[][] = []
  for (const question of questions) {
    const group = groups.at(-1)
    // The last question of the open group stands for the whole group, since all its members share
    // one id and type.
    const belongs = paperType !== 'arbitration' && isSameGroup(group?.at(-1), question)
    if (group && belongs) group.push(question)
    else groups.push([question])
  }
  return groups
}

function isSameGroup(before: QuestionInfo | undefined, question: QuestionInfo): boolean {
  // The check for undefined keeps questions without a group apart, as two missing ids would
  // compare equal. An id of 0 does form a group.
  return (
    question.record.groupId !== undefined &&
    before?.record.groupId === question.record.groupId &&
    before.questionTypeCode === question.questionTypeCode
  )
}

/** Where marking begins: at the first answers to mark. Without any, from the second group on. */
export function groupToStartWith(groups: readonly QuestionGroup[], paperType: PaperType): number {
  const unmarked = groups.findIndex((group) =>
    group.some(({ canAppeal, unMarkedCount }) => canAppeal && unMarkedCount > 0),
  )
  if (unmarked >= 0) return unmarked
  // With three groups that can be marked but hold nothing unmarked, an exam starts at 1. If only
  // the first can be marked, the search finds none and the fallback gives 0; an empty list gives
  // -1.
  const first = paperType === 'arbitration' ? 0 : 1
  const open = groups.findIndex(
    (group, index) => index >= first && group.some(({ canAppeal }) => canAppeal),
  )
  return open >= 0 ? open : Math.min(0, groups.length - 1)
}

export function findGroupBySeqNames(
  groups: readonly QuestionGroup[],
  seqNames: readonly string[],
): number {
  // The whole group has to match, in the same order: "3" alone does not find the group of 3 and 4.
  return groups.findIndex((group) => group.map(({ seqName }) => seqName).join() === seqNames.join())
}

/** "12", or "3~5" for several questions. */
export function groupName(group: QuestionGroup): string {
  const names = group.map(({ seqName }) => seqName)
  return names.length > 1 ? `${names[0]}~${names.at(-1)}` : names.join('')
}
