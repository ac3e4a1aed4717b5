import { type QorEditingValue, type QorInputFormatter, insertedText } from './qor_input_formatter'

// the second character that turns the first one into a picture
const pictureMarks = ['\u20e3', '\ufe0f', '\ud83c']
const pictureSign =
  /^[\u2100-\u278a\u2793-\u27ff\u2b05-\u2b07\u2b1b\u2b1c\u2934\u2935\u3297-\u3299\u00a9\u00ae\u303d\u3030\u2b55\u2b50]$/

/** Refuses emoji without a message. A pasted text is judged by its beginning. */
export class ZVTextFieldEmojiFormatter implements QorInputFormatter {
  format(before: QorEditingValue, after: QorEditingValue): QorEditingValue {
    return beginsWithEmoji(insertedText(before, after)) ? before : after
  }
}

function beginsWithEmoji(text: string): boolean {
  const point = text.codePointAt(0) ?? 0
  if (point > 0xffff) return point >= 0x1d000 && point <= 0x1faff
  const second = text[1]
  return second === undefined ? pictureSign.test(text) : pictureMarks.includes(second)
}
