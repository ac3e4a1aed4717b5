import { type QorEditingValue, type QorInputFormatter, insertedText } from './qor_input_formatter'

/**
 * A picture by itself, or a sign that the next character turns into one. Signs of mathematics,
 * arrows, shapes, circled numbers and units are text, though some have a picture too.
 */
const picture =
  /^(?:\p{Emoji_Presentation}|(?=[\u{10000}-\u{10ffff}])\p{Extended_Pictographic}|.[\ufe0f\u20e3])/u

/** Refuses emoji without a message. A pasted text is judged by its beginning. */
export class ZVTextFieldEmojiFormatter implements QorInputFormatter {
  format(before: QorEditingValue, after: QorEditingValue): QorEditingValue {
    return picture.test(insertedText(before, after)) ? before : after
  }
}
