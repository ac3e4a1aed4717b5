/*
 * Each row gives `ownStanding` a status, level and unSubmitStatus, then the expected tip and
 * stamp; in the last one a missing level still gets stamp -1.
 */
import { expect, test } from 'vitest'
import { ownStanding } from './own_standing'

test.each([
  ['SUBMITED', -1, undefined, '作业已提交，等待教师批改', undefined],
  ['UN_SUBMIT', -1, 'RESUBMIT', '作业需修正，请重新提交', -1],
  ['UN_SUBMIT', -1, 'OVERDUE', '', -1],
  ['UN_SUBMIT', -1, undefined, '', -1],
  ['MARKINGED', 2, undefined, '', 2],
  ['UN_SUBMIT', undefined, 'UN_SUBMIT', '', -1],
])('%s with level %s and %s', (status, level, unSubmitStatus, tip, stamp) => {
  expect(ownStanding({ status, level, unSubmitStatus })).toMatchObject({ tip, stamp })
})
