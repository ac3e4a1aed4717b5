/*
 * Checks that isUnionExam trims its input, ignores case and takes blank, NONE and NOT_UNION as no
 * union.
 */
import { expect, test } from 'vitest'
import { ScorePublishPolicy } from './score_publish_policy'

test.each([
  [' 区联考 ', '', true],
  ['union', 'NONE', true],
  ['', 'REGION', true],
  ['', ' not_union ', false],
  ['MIDTERM', 'none', false],
  [' ', ' ', false],
])('exam type "%s" with union type "%s": %s', (examType, unionType, isUnion) => {
  expect(ScorePublishPolicy.isUnionExam(examType, unionType)).toBe(isUnion)
})
