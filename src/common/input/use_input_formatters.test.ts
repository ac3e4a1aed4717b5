/*
 * A composition is played through `useInputFormatters` by calling its handlers with hand-made
 * events. Text still being composed is passed on unjudged, and the limit is told only when the
 * browser has cut the finished text.
 */
import { renderToString } from 'react-dom/server'
import { createElement } from 'react'
import { expect, test, vi } from 'vitest'
import { toasts } from '../../testing/toasts'
import { useInputFormatters } from './use_input_formatters'
import { ZVTextFieldLengthFormatter } from './zv_text_field_length_formatter'

test('Chinese on its way from Pinyin may be longer than the field takes', () => {
  vi.stubGlobal('InputEvent', class {})
  const texts: string[] = []
  const exceeded = vi.fn()
  const formatters = [new ZVTextFieldLengthFormatter(2, exceeded)]
  // `watchTaps` listens on the window and on the field, so both have to be event targets.
  vi.stubGlobal('window', new EventTarget())
  const facts = { value: '', maxLength: 2, selectionEnd: 2, setSelectionRange: vi.fn() }
  const field = Object.assign(new EventTarget(), facts)
  const composing = Object.assign(new InputEvent('input'), { isComposing: true })

  renderToString(
    createElement(function Field() {
      const input = useInputFormatters('', (text) => texts.push(text), formatters)
      input.onCompositionStart({ currentTarget: field } as never)
      field.value = 'zhong wen'
      input.onChange({ target: field, nativeEvent: composing } as never)
      field.value = '中文'
      // With the caret at 1 or 2, the text around it still contains 中文, so nothing counts as cut
      // although the field is full.
      for (field.selectionEnd of [1, 2])
        input.onCompositionEnd({ currentTarget: field, data: '中文' } as never)
      expect(toasts()).toEqual([])
      // the browser has cut it to the field's own limit
      input.onCompositionEnd({ currentTarget: field, data: '中文字' } as never)
      return null
    }),
  )
  // The rendered value stays '', so the finished text is reported at the end of all three
  // compositions.
  expect(texts).toEqual(['zhong wen', '中文', '中文', '中文'])
  expect(toasts()).toEqual(['输入字符不可超过2个'])
  expect(field.value).toBe('中文')
  expect(exceeded).not.toHaveBeenCalled()
})
