import type { QorJsonValue } from '../../src/json/qor_json'

/**
 * - `missingKeys`: records keep only their ids, lists and records
 * - `wrongTypes`: texts become numbers, and numbers and flags become texts
 */
export type Spoiling = 'missingKeys' | 'wrongTypes'

/** A reply's data as a faulty server would send them. */
export function spoil(value: QorJsonValue, how: Spoiling): QorJsonValue {
  if (value === null) return value
  if (Array.isArray(value)) return value.map((one) => spoil(one, how))
  if (typeof value === 'object') {
    const kept = Object.entries(value).filter(
      ([key, member]) => how === 'wrongTypes' || typeof member === 'object' || /(^i|I)d$/.test(key),
    )
    return Object.fromEntries(kept.map(([key, member]) => [key, spoil(member ?? null, how)]))
  }
  if (how === 'missingKeys') return value
  return typeof value === 'string' ? 7 : '七'
}
