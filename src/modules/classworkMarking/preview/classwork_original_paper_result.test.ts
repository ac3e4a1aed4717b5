/*
 * Gives the reader one reply for three questions. Photos win only where an answer address, even
 * inside nested lists, contains "-question-".
 */
import { expect, test } from 'vitest'
import { originalPaperOf } from './classwork_original_paper_result'

const questions = [
  { totalSeq: '7', stuAnswerImgUrl: [['a', 'b-question-7']], originImgUrl: ['photo'] },
  { totalSeq: '8a', stuAnswerImgUrl: 'b-question-8', originImgUrl: 'other' },
  { totalSeq: 9, stuAnswerImgUrl: 'scan', originImgUrl: 'other' },
]

// Question 8 gets the whole paper: the sent "8a" does not match it.
test.each([
  [7, ['photo'], true],
  [8, ['one', 'two'], false],
  [9, ['one', 'two'], false],
])('behind question %i lies %j', (totalSeq, imageUrls, isPhotographed) => {
  const reply = { paperOriginUrl: 'one@##@@##@two', questionSections: [3, { questions }] }
  expect(originalPaperOf(totalSeq)(reply)).toEqual({ imageUrls, isPhotographed })
})
