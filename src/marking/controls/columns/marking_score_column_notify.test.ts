/*
 * Checks which scores are offered for an item, what stays chosen after marking all wrong, and
 * which places in the list count as changed.
 */
import { expect, test } from 'vitest'
import type { MarkingScoreItem } from '../scores/marking_score_item'
import { MarkingScoreColumnNotify } from './marking_score_column_notify'

function columns(fullScore: string | undefined, more: Partial<MarkingScoreItem>) {
  const notify = new MarkingScoreColumnNotify()
  notify.updateDataSource({ fullScore, score: '2.0', step: '1', ...more })
  return notify
}

// Points come first and aren't repeated among the steps: '3,5' gives 3 5, then 0 1 2 4. The full
// score ends the steps even when they miss it, as 5 does after 0 2 4.
test.for([
  ['5', { step: '1' }, '0 1 2 3 4 5'],
  ['5', { step: '2.0' }, '0 2 4 5'],
  ['3.0', { step: '0.5' }, '0 0.5 1 1.5 2 2.5 3'],
  ['2.5', { step: '1' }, '0 1 2 2.5'],
  ['5', { step: '1', pointsStr: '3,5' }, '3 5 0 1 2 4'],
  ['5', { step: '0' }, ''],
  [undefined, {}, ''],
  ['5', { values: ['+1', '+2'] }, '+1 +2'],
] as const)('of %s with %o', ([fullScore, values, scores]) => {
  expect(columns(fullScore, values).scores.join(' ')).toBe(scores)
})

test('appointed scores leave no others', () => {
  expect(columns('4', { pointsStr: '1', appointScores: ['2.0', '4'] }).scores).toEqual(['2', '4'])
})

// Click values such as '+1' on offer keep the chosen value, even an empty one.
test.for([
  ['score', '', '0'],
  ['click', '+2', '+2'],
  ['click', '', ''],
] as const)('all wrong, in %s marking with %j chosen', ([appealType, chosen, current]) => {
  const notify = columns('5', appealType === 'click' ? { values: ['+1', '+2'] } : {})
  notify.setCurrentScore(chosen)
  notify.allWrong()
  expect(notify.currentScore).toBe(current)
})

test('knows since when a score stands in the place of another one', () => {
  const notify = new MarkingScoreColumnNotify()
  const offer = (fullScore: string, pointsStr = '') =>
    notify.updateDataSource({ fullScore, score: '', step: '1', pointsStr })
  offer('2')
  // The scores 0 1 2 keep their places and 3 4 fill empty ones, so nothing is displaced.
  offer('4')
  const isNew = () => notify.scores.map((score) => notify.sinceOf(score) > 0)
  expect(isNew()).toEqual([false, false, false, false, false])
  // The point 3 moves to the front and shifts 0 1 2; only 4 stays where it was.
  offer('4', '3')
  expect([notify.scores, isNew()]).toEqual([
    ['3', '0', '1', '2', '4'],
    [true, true, true, true, false],
  ])
})
