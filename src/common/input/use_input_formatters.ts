import { type ChangeEvent, type CompositionEvent, useRef } from 'react'
import type { QorEditingValue, QorInputFormatter } from './qor_input_formatter'

type Field = HTMLInputElement | HTMLTextAreaElement

/**
 * The properties of an `<input>` or `<textarea>` whose edits go through formatters. Text that is
 * being composed, like Pinyin on its way to Chinese, is passed on as it stands; the formatters
 * judge what has become of it when it is done, as one edit.
 */
export function useInputFormatters(
  value: string,
  onChange: (text: string) => void,
  formatters: readonly QorInputFormatter[],
) {
  const beforeComposing = useRef('')
  const finishEdit = (field: Field, old: string) => {
    const text = judge(field, old, formatters)
    if (text !== value) onChange(text)
  }
  return {
    value,
    onChange: ({ target, nativeEvent }: ChangeEvent<Field>) => {
      if (isComposing(nativeEvent)) onChange(target.value)
      else finishEdit(target, value)
    },
    onCompositionStart: ({ currentTarget }: CompositionEvent<Field>) => {
      beforeComposing.current = currentTarget.value
    },
    onCompositionEnd: ({ currentTarget }: CompositionEvent<Field>) => {
      finishEdit(currentTarget, beforeComposing.current)
    },
  }
}

/** Leaves the field with the text that the formatters answer, and with the caret in its place. */
function judge(field: Field, old: string, formatters: readonly QorInputFormatter[]): string {
  const after = { text: field.value, caret: field.selectionEnd ?? field.value.length }
  // what follows the caret is the same before and after an edit
  const before = { text: old, caret: old.length - (after.text.length - after.caret) }
  const result = formatters.reduce<QorEditingValue>(
    (edited, formatter) => formatter.format(before, edited),
    after,
  )
  if (result.text !== field.value) {
    field.value = result.text
    field.setSelectionRange(result.caret, result.caret)
  }
  return result.text
}

function isComposing(event: Event): boolean {
  return event instanceof InputEvent && event.isComposing
}
