import type { Locator } from '@playwright/test'
import type { Teacher } from './teacher'

/** Finds a key or a column by what stands on it. */
type Keys = (name: string) => Locator

/** In a list, one row for each answer. */
type Meant = readonly (readonly number[])[]

/** Types the score on a keypad on which a complete one submits itself. */
export async function typeScore(teacher: Teacher, key: Keys, full: number): Promise<void> {
  if (teacher.view.scores[0]) await teacher.tap(key('清空'))
  const score = teacher.judge(full)
  const [typed, meant] = slip(teacher, score, full)
  // after "2" of 50 the same key would make 22 of it
  const isComplete = score === 0 || score * 10 > full
  const taps = isComplete ? [...typed, ...rushOf(teacher, typed)] : typed
  await teacher.give(taps.map(key), [meant])
}

/** Taps the score's column, and often another one before the screen has followed. */
export async function tapColumn(teacher: Teacher, column: Keys, full: number): Promise<void> {
  const score = teacher.judge(full)
  const second = Math.floor(teacher.chance.between(0, full + 1))
  const isCorrected = teacher.chance.next() < 0.3
  const scores = isCorrected ? [score, second] : [score]
  const taps = [...scores, ...rushOf(teacher, [score])]
  await teacher.give(taps.map(String).map(column), [scores])
}

/** One column for each answer in the list, and at once as many for the next list. */
export async function tapList(teacher: Teacher, column: Keys, full: number): Promise<void> {
  const scores = teacher.pictures.map((picture) => teacher.judge(full, picture))
  const next = scores.map(() => Math.floor(teacher.chance.between(0, full + 1)))
  const taps = teacher.chance.next() < 0.4 ? [...scores, ...next] : scores
  const meant: Meant = scores.map((score) => [score])
  await teacher.give(taps.map(String).map(column), meant)
}

/** What is typed for a score, and what of it may be stored. */
function slip(teacher: Teacher, score: number, full: number): [string[], number[]] {
  const digits = Array.from(String(score))
  const [first = '', last] = digits
  if (teacher.chance.next() > 0.4) return [digits, [score]]
  // the first digit submits a small score already
  if (last === undefined) return score * 10 > full ? [[first, '0'], [score]] : [digits, [score]]
  const wrong = [first, last === '4' ? '3' : '4']
  const slipped = Number(wrong.join(''))
  return slipped > full
    ? [digits, [score]]
    : [
        [...wrong, ...digits],
        [slipped, score],
      ]
}

/** A burst of taps that follows now and then. */
function rushOf<Tap>(teacher: Teacher, taps: readonly Tap[]): Tap[] {
  if (teacher.chance.next() > 0.15) return []
  return Array.from({ length: 4 }).flatMap(() => taps.slice(-1))
}
