import type { ClassworkMarkingAnswer } from '../../models/classwork_marking_answer'
import type { ClassworkQuestionProgress } from '../../models/classwork_question_section'

/** What both orders of marking know of a question. */
export type ClassworkQuestion = Omit<ClassworkQuestionProgress, 'markedCount' | 'totalCount'>

/** One thing to score. */
export interface ClassworkMarkingItemRef {
  readonly question: ClassworkQuestion
  /** Absent: it is right, half right or wrong. */
  readonly fullScore: string | undefined
  /** Its place among the items of its question, and their number. */
  readonly itemIndex: number
  readonly itemCount: number
  readonly answer: ClassworkMarkingAnswer | undefined
}

export function itemsOf(
  question: ClassworkQuestion,
  answer: ClassworkMarkingAnswer | undefined,
): ClassworkMarkingItemRef[] {
  const itemCount =
    question.itemScores.length ||
    Math.max(1, answer?.itemAnswerImages.length ?? 0, answer?.itemScores.length ?? 0)
  return Array.from({ length: itemCount }, (_, itemIndex) => ({
    question,
    fullScore: question.itemScores[itemIndex],
    itemIndex,
    itemCount,
    answer,
  }))
}

export function imagesOf({ answer, itemIndex }: ClassworkMarkingItemRef): readonly string[] {
  return answer?.itemAnswerImages[itemIndex] ?? answer?.answerImageUrls ?? []
}
