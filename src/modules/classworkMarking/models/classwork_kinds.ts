import { type QorId, QorJson, type QorJsonValue } from '../../../json/qor_json'
import { kind, type QorKind } from '../../../json/qor_model'

// The replies about classwork are read leniently: what is missing or odd is empty, never an error.

type Value = QorJsonValue | undefined

export type ClassworkCorrectFlag = 'CORRECT' | 'HALF_CORRECT' | 'ERROR'

const correctFlags = new Map<string, ClassworkCorrectFlag>([
  ['CORRECT', 'CORRECT'],
  ['1', 'CORRECT'],
  ['HALF_CORRECT', 'HALF_CORRECT'],
  ['2', 'HALF_CORRECT'],
  ['ERROR', 'ERROR'],
  ['0', 'ERROR'],
])

const { text } = kind.lenient

export const upperText = (value: Value): string => text(value).toUpperCase()
export const isTrue = (value: Value): boolean => value === true
/** Some servers write "null" for none. */
export const itemScore = kind.into(kind.optional(text), (score) =>
  score === 'null' ? undefined : score,
)
export const correctFlag = (value: Value) => correctFlags.get(upperText(value))

/** 0 for what is no id. */
export function idOrZero(value: Value): QorId {
  if (typeof value === 'number') return Math.trunc(value)
  return /^-?\d+$/.test(text(value)) ? QorJson.id(text(value)) : 0
}

/** What is no list has no entries. */
export function entriesOf<T>(read: QorKind<T>): QorKind<T[]> {
  return (value) => (Array.isArray(value) ? value.map((one) => read(one)) : [])
}

/** Entries that are no records are passed over. */
export function recordsOf<T>(read: QorKind<T>): QorKind<T[]> {
  return (value) => kind.records(value).map((one) => read(one))
}

/** Addresses, as a list or joined in one text. */
export function urls(value: Value): string[] {
  return (Array.isArray(value) ? value.map(text) : text(value).split('@##@')).filter(Boolean)
}
