/*
 * Pins the two figures of the overview at values where binary fractions, cutting and empty input
 * matter.
 */
import { expect, test } from 'vitest'
import type { QorJsonMap } from '../../json/qor_json'
import {
  QuestionModel,
  StuInfoModel,
} from '../../modules/homeworkMarking/models/homework_detail_model'
import { markedPercent, scoreBadgeText } from './overview_figures'

// As a binary fraction 0.29 * 100 comes to 28.999999999999996, which a plain floor would cut to
// 28.
test.each<[QorJsonMap, number]>([
  [{ markedRatio: 0.29, markedCount: 1, totalCount: 2 }, 29],
  [{ markedRatio: 0.999 }, 99],
  [{ myMarkedCount: 57, myTaskCount: 100 }, 57],
  [{ myMarkedCount: 12, myTaskCount: 10 }, 100],
  [{ myMarkedCount: 2, myTaskCount: 0 }, 0],
])('%j is marked to %i percent', (sent, percent) => {
  expect(markedPercent(QuestionModel(sent))).toBe(percent)
})

// Online scores are shares of one and are cut, so 0.6667 does not read 66.7%; the others are
// rounded to two decimals.
test.each([
  [0.58, true, '58%'],
  [0.6667, true, '66.6%'],
  ['7.456', false, '7.46'],
  [null, false, '0'],
  ['', false, '0'],
])('the score %j, online %j, reads %s', (stuScore, isOnline, text) => {
  expect(scoreBadgeText(StuInfoModel({ stuScore }), isOnline)).toBe(text)
})
