/*
 * Tables of inputs and expected texts for durations, Chinese numerals, rounding, percentages and
 * scores. Many of the numbers are chosen because binary fractions miss them slightly, so a change
 * to plain arithmetic on doubles would show here.
 */
import { expect, test } from 'vitest'
import { readScore } from '../../marking/controls/scores/score_text'
import { scoreSteps, scoreWithUnit, shortScore } from '../../marking/controls/scores/score_values'
import { QorCommonDefine } from '../qor_common_define'
import { sumScores } from './exact_numbers'
import { ZVFormatter } from './zv_formatter'
import { ZVFormatterUtils } from './zv_formatter_utils'

// Minutes never roll over into hours: 90,000 s are 25 hours, or 1500 minutes. Negative and
// infinite lengths count as 0.
test.for([
  [-3, '00:00'],
  [59.9, '00:59'],
  [600, '10:00'],
  [3700, '61:40'],
  [90_000, '1500:00'],
  [Infinity, '00:00'],
] as const)('%d s read %s', ([seconds, text]) => {
  expect(ZVFormatter.formatterMMSSBySec(seconds)).toBe(text)
})

// 360,000,000 ms are 100 hours, or 4 days and 4 hours. Parts of a second are cut.
test.for([
  [999, '00:00:00', '00:00:00'],
  [86_399_999, '23:59:59', '23:59:59'],
  [86_400_000, '24:00:00', '1天00:00:00'],
  [360_000_000, '100:00:00', '4天04:00:00'],
] as const)('%d ms read %s, and with days %s', ([milliseconds, hours, days]) => {
  expect(ZVFormatter.formatterHHMMSSByMSec(milliseconds)).toBe(hours)
  expect(ZVFormatter.formatterDDHHMMSSByMSec(milliseconds)).toBe(days)
})

test('Chinese numerals', () => {
  // Ten alone is 十, but after a hundred it is 一十. 零 stands in for missing tens only when units
  // follow. The expected text begins with a space because 0 gives nothing.
  const numbers = [0, 1, 10, 11, 20, 21, 100, 101, 110, 111, 999]
  expect(numbers.map((number) => ZVFormatter.formatterChineseByNum(number)).join(' ')).toBe(
    ' 一 十 十一 二十 二十一 一百 一百零一 一百一十 一百一十一 九百九十九',
  )
})

// Without `roundOff` the value goes down, not towards zero: -1.234 becomes -1.24. As a double,
// 0.29 * 100 is 28.999999999999996 and must still read 29.
test.for([
  [12.5, {}, '12.5'],
  [100, {}, '100'],
  [0.125, {}, '0.13'],
  [1.005, {}, '1.01'],
  [-0.001, {}, '0'],
  [0.29 * 100, { roundOff: false }, '29'],
  [0.07 * 100, { decimalLength: 1, keepZeros: true }, '7.0'],
  [0.001, {}, '0'],
  [0.05, { decimalLength: 1 }, '0.1'],
  [100, { decimalLength: 0 }, '100'],
  [2.345, { roundOff: false }, '2.34'],
  [-1.234, { roundOff: false }, '-1.24'],
  [100, { roundOff: false }, '100'],
  [0.1 + 0.2, { roundOff: false }, '0.3'],
] as const)('%d with %o reads %s', ([value, rounding, text]) => {
  expect(QorCommonDefine.decimal(value, rounding)).toBe(text)
})

// 201 of 20,000 is 1.005%, which rounds up to 1.01%. A total of 0 can't be divided by, so the two
// numbers are written as they are.
test.for([
  [1, 3, true, '33.33%'],
  [2, 4, true, '50%'],
  [2, 3, false, '66.66%'],
  [29, 100, false, '29%'],
  [0.07, 1, true, '7%'],
  [0.57, 1, false, '57%'],
  [201, 20_000, true, '1.01%'],
  [3, 0, true, '3/0'],
] as const)('%d of %d with roundOff %s is %s', ([part, total, roundOff, text]) => {
  expect(ZVFormatterUtils.calculatePercentage(part, total, { roundOff })).toBe(text)
})

test('what is no number has no text, and a full score of a million no column', () => {
  expect([shortScore('缺考'), scoreWithUnit('缺考'), scoreWithUnit('3.0')]).toEqual(['', '', '3分'])
  expect(['null', null, 2.5].map(readScore)).toEqual(['', '', '2.5'])
  expect(ZVFormatterUtils.calculatePercentage('缺考', 1)).toBe('')
  // Steps of 0.5 up to 1 include both ends; a total that is too large or no number gives an empty
  // list.
  const steps = [scoreSteps('0.5', '1'), scoreSteps('1', '1000000'), scoreSteps('1', '缺考')]
  expect(steps).toEqual([['0', '0.5', '1'], [], []])
})

test('scores add up exactly, and those not given count nothing', () => {
  // 0.1, 0.2 and 1.50 make 1.8. The empty list gives "0" because the sum starts from 0.
  expect([sumScores([0.1, '0.2', '', undefined, '1.50']), sumScores([])]).toEqual(['1.8', '0'])
})
