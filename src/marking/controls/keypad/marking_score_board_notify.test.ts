/*
 * Drives the keypad's notifier key by key, without rendering it, and checks two results that can
 * differ: `typed`, what stands on the keypad, and the return value of `tapKey`, what the screen
 * gets. Each case opens a fresh notifier.
 */
import { expect, test } from 'vitest'
import { toasts } from '../../../testing/toasts'
import type { MarkingScoreItem } from '../scores/marking_score_item'
import { type MarkingScoreBoardKey, MarkingScoreBoardNotify } from './marking_score_board_notify'

function open(full: number, more: Partial<MarkingScoreItem> = {}) {
  const keypad = new MarkingScoreBoardNotify()
  // The step decides whether ".5" has a use: with 10 the key leaves 3 as it is, with 4.5 it makes
  // 3.5.
  const step = Number.isInteger(full) ? '1' : '0.5'
  keypad.updateDataSource({ fullScore: String(full), score: '', step, ...more })
  return keypad
}

test.for<[number, MarkingScoreBoardKey[], string, string?]>([
  [8, ['0', '5'], '5'],
  [8, ['9'], '', '当前最大分值为8分'],
  [55, ['5', '5'], '55'],
  [10, ['1', '0', '0'], '10', '当前最大分值为10分'],
  [10, ['3', '.5'], '3'],
  [4.5, ['.5'], '0.5'],
  [4.5, ['3', '.5', '.5', '1'], '3.5'],
  [4.5, ['3', 'maxScore'], '4.5'],
  [4.5, ['3', 'clear', '2'], '2'],
])('of %s, %j types %j', ([fullScore, keys, typed, toast]) => {
  const keypad = open(fullScore)
  for (const key of keys) keypad.tapKey(key)
  expect(keypad.typed).toBe(typed)
  if (toast) expect(toasts()).toContain(toast)
})

test.for<[MarkingScoreBoardKey[], string]>([
  [['2'], '2'],
  [['1', '2'], '12'],
  [['.5'], '1.5'],
  [['clear'], ''],
])('after a saved 1, %j gives %j', ([keys, typed]) => {
  // A saved score counts as not typed, so the first digit replaces it: 2 gives 2, not 12, while
  // ".5" goes on with it to 1.5.
  const keypad = open(15.5, { score: '1' })
  expect(keys.map((key) => keypad.tapKey(key)).at(-1)).toBe(typed)
})

test('only appointed scores reach the screen, and by themselves only to be submitted', () => {
  const appointScores = ['2', '10']
  const keypad = open(12, { appointScores })
  expect([keypad.tapKey('2'), keypad.tapSubmit('')]).toEqual([undefined, '2'])
  expect(keypad.tapKey('clear')).toBe('')
  expect([keypad.tapKey('3'), keypad.tapSubmit('')]).toEqual([undefined, undefined])
  expect(toasts()).toContain('仅可提交2,10')

  // With `autoSubmit` the 1 is still held back, being no appointed score, and 10 goes out without
  // "提交".
  const auto = open(12, { appointScores, autoSubmit: true })
  expect([auto.tapKey('1'), auto.tapKey('0')]).toEqual([undefined, '10'])
})
