import type { QorId, QorJsonMap, QorJsonValue } from './qor_json'

interface Kinds {
  text: string
  flag: boolean
  int: number
  id: QorId
  real: number
  map: QorJsonMap
  list: QorJsonValue[]
}

const empty: { [K in keyof Kinds]: () => Kinds[K] } = {
  text: () => '',
  flag: () => false,
  int: () => 0,
  id: () => 0,
  real: () => 0,
  map: () => ({}),
  list: () => [],
}

const fits: { [K in keyof Kinds]: (value: QorJsonValue) => boolean } = {
  text: (value) => typeof value === 'string',
  flag: (value) => typeof value === 'boolean',
  int: (value) => Number.isSafeInteger(value),
  id: (value) => typeof value === 'bigint' || Number.isSafeInteger(value),
  real: (value) => typeof value === 'number',
  map: (value) => typeof value === 'object' && value !== null && !Array.isArray(value),
  list: (value) => Array.isArray(value),
}

/**
 * A decoded JSON value read as the kind that the caller expects: the kind's empty value when it is
 * absent, an error when it is of another kind. No value is converted.
 */
export function qorNoNullValue<K extends keyof Kinds>(
  value: QorJsonValue | undefined,
  kind: K,
): Kinds[K] {
  if (value === undefined || value === null) return empty[kind]()
  if (!fits[kind](value)) throw new TypeError(`expected ${kind}, got ${typeof value}`)
  return value as Kinds[K]
}

/** The same for what must be there: an absent value is an error, too. */
export function qorRequiredValue<K extends keyof Kinds>(
  value: QorJsonValue | undefined,
  kind: K,
): Kinds[K] {
  if (value === undefined || value === null) throw new TypeError(`expected ${kind}, got nothing`)
  return qorNoNullValue(value, kind)
}

export function qorNoNullList(value: QorJsonValue | undefined): QorJsonValue[] {
  return qorNoNullValue(value, 'list')
}

export function qorNoNullMap(value: QorJsonValue | undefined): QorJsonMap {
  return qorNoNullValue(value, 'map')
}

/** Several members of one record, each read as its kind. */
export function qorNoNullFields<F extends Record<string, keyof Kinds>>(
  value: QorJsonValue | undefined,
  kinds: F,
): { [name in keyof F]: Kinds[F[name]] } {
  const map = qorRequiredValue(value, 'map')
  const fields = Object.entries(kinds).map(([name, kind]) => [
    name,
    qorNoNullValue(map[name], kind),
  ])
  return Object.fromEntries(fields) as { [name in keyof F]: Kinds[F[name]] }
}
