import type { QorJsonValue } from '../../../json/qor_json'

/** The kind of a score, sent as a number or a text: its decimal text. Empty, or "null": there is none. */
export function readScore(value: QorJsonValue | undefined): string {
  const text = typeof value === 'object' && value ? 'a record' : String(value ?? '').trim()
  if (text === 'null') return ''
  if (/^(-?(\d+\.?\d*|\.\d+))?$/.test(text)) return text
  throw new TypeError(`expected a score, got ${text}`)
}

/** "3" and "3.0" are the same score. */
export function isSameScore(one: string, other: string): boolean {
  return one === other || (one !== '' && other !== '' && Number(one) === Number(other))
}
