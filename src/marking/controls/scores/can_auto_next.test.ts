import { expect, test } from 'vitest'
import { canAutoNext } from './can_auto_next'

test.for([
  ['', '1', '10', false],
  ['0', '1', '10', true],
  ['10', '1', '10', true],
  ['5', '1', '8', true],
  ['1', '1', '15', false],
  ['2', '1', '15', true],
  ['12', '1', '15', true],
  ['2', '1', '20', false],
  ['10', '1', '100', false],
  ['11', '1', '100', true],
  ['1', '1', '10.5', false],
  ['3', '0.5', '5', false],
  ['3.5', '0.5', '5', true],
  ['5.0', '0.5', '5', true],
] as const)('typed %j with step %s of %s', ([typed, step, fullScore, isComplete]) => {
  expect(canAutoNext(typed, step, fullScore)).toBe(isComplete)
})

test('a typed score that begins another appointed one is not complete', () => {
  const complete = ['1', '1.5', '2', '3', '10'].filter((typed) =>
    canAutoNext(typed, '1', '12', ['1', '1.5', '2.0', '10']),
  )
  expect(complete).toEqual(['1.5', '2', '3', '10'])
})
