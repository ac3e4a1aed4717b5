/*
 * Models a student's scanned card, from the first reading to its correction by hand. The
 * constructor takes the answers from the sheets and spoils those listed as unread, which makes a
 * card abnormal. Corrections then replace the list of answers as a whole, and whether the card is
 * still abnormal is worked out anew from that list at each access.
 */
import { sumScores } from '../../../src/common/format/exact_numbers'
import type { QorId } from '../../../src/json/qor_json'
import type { Student } from '../../school/school'
import { Refusal } from '../../server/refusal'
import type { Sheets } from '../../sheets/sheets'
import type { ExamPaper } from '../exam_paper'
import type { ExamClass } from '../exam_plan'
import type { IdSource } from '../id_source'
import { type CardQuestion, cardQuestions, type Objective } from './card_questions'

/** What is stored of one question. An item without a score has -1. */
export interface CardAnswer {
  readonly id: QorId
  readonly question: CardQuestion
  letters: string
  isChose: boolean
  score: number | null
  itemScores: number[]
}

/**
 * What is left undefined keeps the stored choice or letters. A null score is worked out from the
 * letters for an objective question and stays missing for any other.
 */
export interface Correction {
  id: QorId
  isChose: boolean | undefined
  updatedAnswer: string | undefined
  updatedStuScore: number | null
  itemScores: string | undefined
}

/** One student's scanned card of an exam that was marked on paper. */
export class AnswerCard {
  readonly id: QorId
  readonly paper: ExamPaper
  readonly examClass: ExamClass
  readonly student: Student
  answers: CardAnswer[]

  /** `unread`: the numbers of the questions that the scanner could not make out. */
  constructor(
    { paper, examClass, student }: Pick<AnswerCard, 'paper' | 'examClass' | 'student'>,
    unread: readonly number[],
    sheets: Sheets,
    ids: IdSource,
  ) {
    this.id = ids.next()
    this.paper = paper
    this.examClass = examClass
    this.student = student
    this.answers = cardQuestions.map((question, at) => {
      const { lines, scores } = sheets.answer(student, question.onSheet)
      const { objective, optional } = question
      // Question numbers start at 1, indexes at 0. An unread question gets no score, and its last
      // item score becomes -1.
      const isRead = !unread.includes(at + 1)
      // The place within the optional group. For other questions it has no effect, since they are
      // never chosen.
      const place = cardQuestions
        .filter((one) => one.optional?.group === optional?.group)
        .indexOf(question)
      // The first members up to the count are chosen, and unread ones as well. In a group of three
      // of which one counts, an unread second member makes two chosen, which is one too many.
      const isChose = optional !== undefined && (place < optional.count || !isRead)
      return {
        id: ids.next(),
        question,
        letters: objective ? (lines[0] ?? '') : '',
        isChose,
        score: isRead && (isChose || !optional) ? Number(sumScores(scores)) : null,
        itemScores: isRead ? scores : scores.with(scores.length - 1, -1),
      }
    })
  }

  /** A score is missing, or too many or too few members of an optional question are chosen. */
  get isAbnormal(): boolean {
    // An optional question that is not chosen may lack a score; a chosen one may not.
    return this.answers.some(({ question: { optional }, isChose, score }) => {
      if (!optional) return score === null
      const chosen = this.answers.filter(
        (one) => one.isChose && one.question.optional?.group === optional.group,
      )
      return chosen.length !== optional.count || (isChose && score === null)
    })
  }

  /** All corrections are stored, or none. */
  correct(corrections: readonly Correction[]): void {
    if (corrections.some(({ id }) => !this.answers.some((answer) => answer.id === id))) {
      throw new Refusal('FAILURE', '题目不属于这份答题卡')
    }
    // The new list is assigned only after every correction has been applied, so a score refused
    // halfway leaves the old answers in place. If an id occurs twice, the first correction counts.
    this.answers = this.answers.map((answer) => {
      const correction = corrections.find(({ id }) => id === answer.id)
      return correction ? corrected(answer, correction) : answer
    })
  }
}

export function fullScore({ onSheet }: CardQuestion): number {
  return Number(sumScores(onSheet.itemScores))
}

function corrected(answer: CardAnswer, correction: Correction): CardAnswer {
  const { isChose = answer.isChose, updatedAnswer: letters = answer.letters } = correction
  const { objective } = answer.question
  const full = fullScore(answer.question)
  // A score given by hand goes before one worked out from the letters.
  const score = correction.updatedStuScore ?? (objective ? scoreOf(letters, objective, full) : null)
  if (score !== null && (score < 0 || score > full)) throw new Refusal('FAILURE', '分数有误')
  // Without item scores the whole score stands as a single item, or -1 if it is missing.
  const itemScores = correction.itemScores?.split(',').map(Number) ?? [score ?? -1]
  return { ...answer, isChose, letters, score, itemScores }
}

/**
 * With key ACD, full score 4 and lessScore 2, "AC" earns 2, but "AB" earns 0 because one letter is
 * wrong. With key AB and singleScore 2, "A" earns 2. No right letter, or more letters than the key
 * has, earns 0.
 */
function scoreOf(
  letters: string,
  { key, singleScore, lessScore = 0 }: Objective,
  full: number,
): number {
  if (letters === key) return full
  const right = letters.split('').filter((letter) => key.includes(letter)).length
  if (right === 0 || letters.length > key.length) return 0
  if (singleScore !== undefined) return singleScore * right
  return right === letters.length ? lessScore : 0
}
