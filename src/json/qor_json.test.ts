/*
 * Checks that long integers survive reading and writing, and that ids have one form.
 */
import { expect, test } from 'vitest'
import { QorJson } from './qor_json'

test('integers above 2^53 come back digit for digit, everything else as usual', () => {
  // `share` has a long run of digits but is no whole number, so it stays a `number`. The text
  // "#int:5" forces a longer mark, "##int:".
  const text =
    '{"id":9007199254740993,"n":-9223372036854775808,"list":[1,12345678901234567890],"share":0.30000000000000004,"text":"id 9007199254740993 \\" 9007199254740993","mark":"#int:5"}'
  const value = QorJson.parse(text)
  expect(value).toEqual({
    id: 9007199254740993n,
    n: -9223372036854775808n,
    list: [1, 12345678901234567890n],
    share: 0.1 + 0.2,
    text: 'id 9007199254740993 " 9007199254740993',
    mark: '#int:5',
  })
  expect(QorJson.stringify(value)).toBe(text)
})

test('an id has one form, whichever text it came from', () => {
  expect(QorJson.id('12')).toBe(12)
  expect(QorJson.id('9007199254740993')).toBe(9007199254740993n)
  // Sixteen digits, yet within 2^53 - 1: still numbers.
  expect(QorJson.parse('[9007199254740991, 1234567890123456]')).toEqual([
    9007199254740991, 1234567890123456,
  ])
})
