import type { Question } from '../sheets/paper'
import { letter, translation } from '../sheets/questions/english_questions'
import {
  blanks,
  calculations,
  equation,
  roadWorks,
  straightLine,
} from '../sheets/questions/math_questions'

/** A question of a homework that a teacher has to mark. */
export interface ExerciseQuestion {
  /** Within the whole exercise, from 1. */
  seq: number
  name: string
  section: string
  /** None: the question is right, half right or wrong. */
  fullScore: number | undefined
  /** Each is solved on a page of its own, and each page is photographed. */
  parts: readonly Question[]
}

type Row = [section: string, fullScore: number | undefined, parts: readonly Question[]]

function exercise(...rows: Row[]): ExerciseQuestion[] {
  return rows.map(([section, fullScore, parts], at) => ({
    seq: at + 1,
    name: `第${at + 1}题`,
    section,
    fullScore,
    parts,
  }))
}

const blank = (at: number) => blanks.slice(at, at + 1)

/** The sets of questions that the first homework is made of. */
export const exercises = {
  mixed: exercise(
    ['一、填空题', 2, blank(0)],
    ['一、填空题', undefined, blank(1)],
    ['二、解答题', 10, [equation]],
    ['二、解答题', 8, calculations],
    ['三、综合题', 30, [...calculations, equation, straightLine, roadWorks]],
  ),
  short: exercise(
    ['一、填空题', 2, blank(2)],
    ['二、解答题', 10, [equation]],
    ['二、解答题', 30, [roadWorks]],
  ),
  /** One picture for each answer. */
  plain: exercise(
    ['一、计算题', 5, [equation]],
    ['一、计算题', 4, calculations.slice(0, 1)],
    ['一、计算题', 4, calculations.slice(1)],
    ['二、解答题', 9, [straightLine]],
    ['二、解答题', 8, [roadWorks]],
  ),
  /** With several pictures for the second answer. */
  upright: exercise(
    ['一、解答题', 9, [straightLine]],
    ['二、综合题', 16, [...calculations, roadWorks]],
    ['三、计算题', 5, [equation]],
  ),
  verdicts: exercise(
    ['一、解答题', undefined, [equation]],
    ['一、解答题', undefined, [straightLine]],
    ['一、解答题', undefined, [roadWorks]],
  ),
  english: exercise(['一、翻译', 6, [translation]], ['二、书面表达', 10, [letter]]),
}
