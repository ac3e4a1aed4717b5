/** The text of a field and the place of its caret, both in UTF-16 code units. */
export interface QorEditingValue {
  text: string
  caret: number
}

/**
 * Judges one edit of a text field: it answers the new value to accept it, the old one to refuse it,
 * or another value that the field takes instead.
 */
export interface QorInputFormatter {
  format(before: QorEditingValue, after: QorEditingValue): QorEditingValue
}

/** What an edit put in before the caret; empty when it only deleted. */
export function insertedText(before: QorEditingValue, after: QorEditingValue): string {
  const untouchedEnd = after.text.length - after.caret
  const lastStart = Math.min(before.text.length - untouchedEnd, after.caret)
  let start = 0
  while (start < lastStart && before.text[start] === after.text[start]) start++
  return after.text.slice(start, after.caret)
}
