/*
 * Checks that a new step is stored with one decimal and drops unreachable scores: 4 % 1.5 leaves
 * 1, so 4 goes.
 */
import { expect, test } from 'vitest'
import { defaultHomeworkMarkingSetting, withStep } from './homework_marking_setting'

test.each([
  [2, '2.0', '0,4'],
  [1.5, '1.5', '0,3'],
  [0.5, '0.5', '0,1,3,4'],
])('the step %s keeps the common scores that it reaches', (chosen, step, pointsStr) => {
  const setting = { ...defaultHomeworkMarkingSetting, pointsStr: '0,1,3,4' }
  expect(withStep(setting, chosen)).toMatchObject({ step, pointsStr })
})
