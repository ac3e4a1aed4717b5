import { renderToString } from 'react-dom/server'
import { createElement } from 'react'
import { expect, test, vi } from 'vitest'
import { useInputFormatters } from './use_input_formatters'
import { ZVTextFieldLengthFormatter } from './zv_text_field_length_formatter'

test('Chinese on its way from Pinyin may be longer than the field takes', () => {
  vi.stubGlobal('InputEvent', class {})
  const texts: string[] = []
  const exceeded = vi.fn()
  const formatters = [new ZVTextFieldLengthFormatter(2, exceeded)]
  vi.stubGlobal('window', new EventTarget())
  const facts = { value: '', selectionEnd: null, setSelectionRange: vi.fn() }
  const field = Object.assign(new EventTarget(), facts)
  const composing = Object.assign(new InputEvent('input'), { isComposing: true })

  renderToString(
    createElement(function Field() {
      const input = useInputFormatters('', (text) => texts.push(text), formatters)
      input.onCompositionStart({ currentTarget: field } as never)
      field.value = 'zhong wen'
      input.onChange({ target: field, nativeEvent: composing } as never)
      field.value = '中文'
      input.onCompositionEnd({ currentTarget: field } as never)
      return null
    }),
  )
  expect(texts).toEqual(['zhong wen', '中文'])
  expect(field.value).toBe('中文')
  expect(exceeded).not.toHaveBeenCalled()
})
