import { type ChangeEvent, type CompositionEvent, useRef } from 'react'
import type { QorEditingValue, QorInputFormatter } from './qor_input_formatter'
import { watchTaps } from './watch_taps'
import { tellLimit } from './zv_text_field_length_formatter'

type Field = HTMLInputElement | HTMLTextAreaElement

/**
 * The properties of an `<input>` or `<textarea>` whose edits go through formatters. Text that is
 * being composed, like Pinyin on its way to Chinese, is passed on as it stands; the formatters
 * judge what has become of it when it is done, as one edit. A tap on what they refuse only ends it:
 * the user sees what is left before anything is done with it.
 */
export function useInputFormatters(
  value: string,
  onChange: (text: string) => void,
  formatters: readonly QorInputFormatter[],
) {
  const beforeComposing = useRef('')
  const finishEdit = (field: Field, old: string) => {
    const result = formatted(field, old, formatters)
    if (result.text !== field.value) {
      field.value = result.text
      field.setSelectionRange(result.caret, result.caret)
    }
    if (result.text !== value) onChange(result.text)
  }
  return {
    value,
    onChange: ({ target, nativeEvent }: ChangeEvent<Field>) => {
      if (isComposing(nativeEvent)) onChange(target.value)
      else finishEdit(target, value)
    },
    onCompositionStart: ({ currentTarget: field }: CompositionEvent<Field>) => {
      const old = field.value
      beforeComposing.current = old
      watchTaps(
        field,
        () => isTooLong(field) || formatted(field, old, formatters).text !== field.value,
      )
    },
    onCompositionEnd: ({ currentTarget: field, data }: CompositionEvent<Field>) => {
      if (isCut(field, data)) tellLimit(field.maxLength)
      finishEdit(field, beforeComposing.current)
    },
  }
}

/** What the formatters make of the field's text, and where its caret stands then. */
function formatted(
  field: Field,
  old: string,
  formatters: readonly QorInputFormatter[],
): QorEditingValue {
  const after = { text: field.value, caret: field.selectionEnd ?? field.value.length }
  // what follows the caret is the same before and after an edit
  const before = { text: old, caret: old.length - (after.text.length - after.caret) }
  return formatters.reduce<QorEditingValue>(
    (edited, formatter) => formatter.format(before, edited),
    after,
  )
}

/** For the field's own limit, to which the browser cuts the text only when it is done. */
function isTooLong({ value, maxLength }: Field): boolean {
  return maxLength >= 0 && value.length > maxLength
}

/** Whether the browser has left only a part of what was composed, or nothing. */
function isCut({ value, maxLength, selectionEnd }: Field, composed: string): boolean {
  const caret = selectionEnd ?? value.length
  // a keyboard also takes up a word that is there, with the caret in its middle
  const around = value.slice(Math.max(0, caret - composed.length), caret + composed.length)
  return value.length === maxLength && !around.includes(composed)
}

function isComposing(event: Event): boolean {
  return event instanceof InputEvent && event.isComposing
}
