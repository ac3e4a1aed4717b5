/*
 * Single edits are run through the formatters, written as a text before and a text after with a
 * bar for the caret. `value` turns such a string into a `QorEditingValue`, and `edit` writes the
 * result back in the same notation, so one expectation checks text and caret together. A refused
 * edit comes back as the old value; toasts and callbacks are checked beside it, since a refusal
 * may be silent.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { toasts } from '../../testing/toasts'
import {
  CommonTextFieldNumFormatter,
  ZVTextFieldNumFormatter,
} from './common_text_field_num_formatter'
import type { QorEditingValue, QorInputFormatter } from './qor_input_formatter'
import { ZVTextFieldEmojiFormatter } from './zv_text_field_emoji_formatter'
import { ZVTextFieldLengthFormatter } from './zv_text_field_length_formatter'

beforeEach(() => {
  vi.useFakeTimers()
  // Vitest calls the returned function after the test, so a timer still pending does not reach the
  // next one.
  return () => void vi.runAllTimers()
})

/** "9|5" is the text 95 with the caret after the 9. */
function value(text: string): QorEditingValue {
  const caret = text.indexOf('|')
  return caret < 0 ? { text, caret: text.length } : { text: text.replace('|', ''), caret }
}

function edit(formatter: QorInputFormatter, before: string, after: string): string {
  const { text, caret } = formatter.format(value(before), value(after))
  // A caret at the end gets no bar, so an expected '0.' also says that the caret stands behind the
  // point.
  return caret === text.length ? text : `${text.slice(0, caret)}|${text.slice(caret)}`
}

test('emoji are refused wherever they are put in, and nothing else is', () => {
  const emoji = new ZVTextFieldEmojiFormatter()
  // 🌡 is caught as a pictograph above U+FFFF; ❤ and 1 only by the sign that follows them.
  for (const sign of ['😀', '🌡', '❤\ufe0f', '1\ufe0f\u20e3', '⭐']) {
    expect(edit(emoji, '好|的', `好${sign}|的`)).toBe('好|的')
  }
  for (const text of [
    '中',
    '7',
    '𠮷',
    'ab😀',
    '，',
    '𝑥',
    ...'≠ √ ≥ △ ∠ ∵ ① ⑳ → ℃ ㎡ ★ ©'.split(' '),
  ]) {
    // The © behind the caret is not part of what was put in, and 'ab😀' passes because only the
    // beginning is judged.
    expect(edit(emoji, '好|©', `好${text}|©`)).toBe(`好${text}|©`)
  }
  expect(edit(emoji, 'abc', '😀')).toBe('abc')
  expect(edit(emoji, '好|©', '|©')).toBe('|©')
  // the second of two emoji that begin with the same code unit
  expect(edit(emoji, '|😁', '😀|😁')).toBe('|😁')
})

test('a text over the limit can only be shortened', () => {
  const formatter = new ZVTextFieldLengthFormatter(3)
  expect(edit(formatter, 'ab', 'abc')).toBe('abc')
  expect(edit(formatter, 'abc', 'abcd')).toBe('abc')
  expect(toasts()).toEqual(['输入字符不可超过3个'])
  // Five is still over three but less than six, so the deletion is accepted.
  expect(edit(formatter, 'abcdef', 'abcde')).toBe('abcde')

  const exceeded = vi.fn()
  expect(edit(new ZVTextFieldLengthFormatter(3, exceeded), 'a|c', 'abcd|c')).toBe('a|c')
  expect(exceeded).toHaveBeenCalledOnce()
  expect(toasts()).toHaveLength(1)
})

test('a number field takes numbers up to its maximum', () => {
  const formatter = new ZVTextFieldNumFormatter(10)
  // Before, after, result. 195 → 19 passes although 19 is over 10, while 9.|5 keeps its point,
  // since without it the text would be 95.
  const edits = [
    ['', '.', '0.'],
    ['|5', '.|5', '0.|5'],
    ['0.5', '0.5.', '0.5'],
    ['1', '12', '1'],
    ['9.|5', '9|5', '9.|5'],
    ['1.|5', '1|5', '1.|5'],
    ['0.|5', '0|5', '0|5'],
    ['195', '19', '19'],
    ['8|.', '|.', '|.'],
    ['|.', '7|.', '7|.'],
    ['7', '', ''],
    ['', '', ''],
    ['7', '语文', '7'],
    ['7', '-3', '7'],
  ] as const
  for (const [before, after, result] of edits) {
    expect(edit(formatter, before, after), `${before} → ${after}`).toBe(result)
  }
  expect(toasts()).toEqual(['最大值为10'])
})

test('a score field keeps to its step, however the text got in', () => {
  const stepErrorCallBack = vi.fn()
  const formatter = new CommonTextFieldNumFormatter({
    maxNum: 10,
    decimalLength: 1,
    decimalStep: 5,
    maxTip: '该题最大分值为10',
    stepErrorCallBack,
  })
  for (const [before, after] of [
    ['', '8'],
    ['8', '8.'],
    ['8.', '8.5'],
    ['', '9.5'],
  ] as const) {
    expect(edit(formatter, before, after)).toBe(after)
  }
  // A second decimal is refused without the step callback; its three calls come from the three
  // edits below that end in .3.
  expect(edit(formatter, '8.5', '8.55')).toBe('8.5')
  expect(stepErrorCallBack).not.toHaveBeenCalled()
  expect(edit(formatter, '8.', '8.3')).toBe('8.')
  expect(edit(formatter, '', '8.3')).toBe('')
  expect(edit(formatter, '10.5', '.3')).toBe('10.5')
  expect(stepErrorCallBack).toHaveBeenCalledTimes(3)
  expect(edit(formatter, '1|.5', '10|.5')).toBe('1|.5')
  expect(toasts()).toEqual(['该题最大分值为10'])
})
