/**
 * An identifier as the server sends it: a 64-bit integer. `JSON.parse` rounds those above 2^53,
 * and a mark would be saved for another student, so they are kept as `bigint`. An id has exactly
 * one form (a safe integer is always a `number`), so `===`, `Map` and `Set` work as usual.
 */
export type QorId = number | bigint

export type QorJsonValue =
  | string
  | number
  | bigint
  | boolean
  | null
  | QorJsonValue[]
  | { [key: string]: QorJsonValue }

export type QorJsonMap = { [key: string]: QorJsonValue }

// only a text with sixteen digits in a row can hold an integer above 2^53
const longNumber = /\d{16}/
const stringOrNumber = /"[^"\\]*(?:\\.[^"\\]*)*"|-?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?/g
const wholeNumber = /^-?\d+$/

/** Reads and writes JSON without losing a digit of an integer. */
export class QorJson {
  static parse(text: string): QorJsonValue {
    if (!longNumber.test(text)) return JSON.parse(text) as QorJsonValue
    const mark = QorJson.unusedMark(text)
    const marked = text.replace(stringOrNumber, (token) =>
      wholeNumber.test(token) && !Number.isSafeInteger(Number(token)) ? `"${mark}${token}"` : token,
    )
    return JSON.parse(marked, (_key, value: QorJsonValue) =>
      typeof value === 'string' && value.startsWith(mark)
        ? BigInt(value.slice(mark.length))
        : value,
    ) as QorJsonValue
  }

  /** Writes a value as `JSON.stringify` does; `undefined` members are left out. */
  static stringify(value: unknown): string {
    let found = false
    const plain = JSON.stringify(value, (_key, member: unknown) => {
      if (typeof member !== 'bigint') return member
      found = true
      return null
    })
    if (!found) return plain
    const mark = QorJson.unusedMark(plain)
    const marked = JSON.stringify(value, (_key, member: unknown) =>
      typeof member === 'bigint' ? `${mark}${member}` : member,
    )
    return marked.replace(new RegExp(`"${mark}(-?\\d+)"`, 'g'), '$1')
  }

  /** The id that a decimal text names, in its one form. */
  static id(text: string): QorId {
    const number = Number(text)
    return Number.isSafeInteger(number) ? number : BigInt(text)
  }

  private static unusedMark(text: string): string {
    let mark = '#int:'
    while (text.includes(mark)) mark = `#${mark}`
    return mark
  }
}
