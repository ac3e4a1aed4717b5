import { type QorId, QorJson, type QorJsonMap, type QorJsonValue } from './qor_json'

/**
 * How one decoded JSON value is read. It throws when the value has the wrong shape. A model is a
 * kind too, so kinds nest, and any of them is the `read` of a request.
 */
export type QorKind<T> = (value: QorJsonValue | undefined) => T

/** The type that a kind reads: `type Row = QorRead<typeof Row>`. */
export type QorRead<K> = K extends (value: QorJsonValue | undefined) => infer T ? T : never

/** A member that the server sends under other names than its own. The first that is there counts. */
interface Named<T> {
  keys: readonly string[]
  read: QorKind<T>
}

type Table = Record<string, QorKind<unknown> | Named<unknown>>
type Members<F extends Table> = {
  -readonly [name in keyof F]: F[name] extends Named<infer T> ? T : QorRead<F[name]>
}

/** A record, read by the table of its members. The record itself must be there. */
export function qorModel<F extends Table>(table: F): QorKind<Members<F>> {
  const members = Object.entries(table).map(([name, member]) => ({
    name,
    ...(typeof member === 'function' ? { keys: [name], read: member } : member),
  }))
  return (value) => {
    const sent = required(map)(value)
    const entries = members.map(({ name, keys, read }) => {
      const member = keys.map((key) => sent[key]).find((one) => !isAbsent(one))
      return [name, readMember(name, read, member)]
    })
    return Object.fromEntries(entries) as Members<F>
  }
}

function readMember<T>(name: string, read: QorKind<T>, value: QorJsonValue | undefined): T {
  try {
    return read(value)
  } catch (error) {
    throw error instanceof TypeError ? new TypeError(`${name}: ${error.message}`) : error
  }
}

/** For a screen that goes on without the data. Undefined, and reported, when they can't be read. */
export function readIfPossible<T>(read: QorKind<T>, value: QorJsonValue): T | undefined {
  try {
    return read(value)
  } catch (error) {
    globalThis.reportError?.(error)
    return undefined
  }
}

function isAbsent(value: QorJsonValue | undefined): value is null | undefined {
  return value === undefined || value === null
}

function isMap(value: QorJsonValue): boolean {
  return typeof value === 'object' && !Array.isArray(value)
}

function isId(value: QorJsonValue | undefined): value is QorId {
  return typeof value === 'bigint' || Number.isSafeInteger(value)
}

function plain<T>(
  name: string,
  fits: (value: QorJsonValue) => boolean,
  empty?: () => T,
): QorKind<T> {
  return (value) => {
    if (isAbsent(value) && empty) return empty()
    if (!isAbsent(value) && fits(value)) return value as T
    throw new TypeError(`expected ${name}, got ${isAbsent(value) ? 'nothing' : typeof value}`)
  }
}

function required<T>(read: QorKind<T>): QorKind<T> {
  return (value) => {
    if (isAbsent(value)) throw new TypeError('expected a value, got nothing')
    return read(value)
  }
}

function numberIn(value: QorJsonValue | undefined): number | undefined {
  const number = typeof value === 'string' && value.trim() !== '' ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined
}

/** A list reads as its texts, one after the other. */
function textOf(value: QorJsonValue | undefined): string {
  if (isAbsent(value)) return ''
  if (typeof value !== 'object') return String(value)
  return Object.values(value).map(textOf).filter(Boolean).join()
}

function idIn(value: QorJsonValue | undefined): QorId | undefined {
  if (typeof value === 'string' && /^-?\d+$/.test(value)) return QorJson.id(value)
  return isId(value) ? value : undefined
}

const map = plain<QorJsonMap>('a record', isMap, () => ({}))
const values = plain<QorJsonValue[]>('a list', Array.isArray, () => [])
const id = plain<QorId>('an id', isId)

/**
 * The kinds of a model's members. An absent member reads as its kind's empty value ("", false, 0,
 * no entries); an id has none and must be there. A member of another kind is an error.
 */
export const kind = {
  text: plain<string>(
    'a text',
    (value) => typeof value === 'string',
    () => '',
  ),
  flag: plain<boolean>(
    'a flag',
    (value) => typeof value === 'boolean',
    () => false,
  ),
  int: plain<number>('a whole number', Number.isSafeInteger, () => 0),
  real: plain<number>(
    'a number',
    (value) => typeof value === 'number',
    () => 0,
  ),
  id,
  /** A record that is passed on as it came. */
  map,
  /** The records of a list, as they came. Anything else is passed over. */
  records: (value: QorJsonValue | undefined) =>
    (Array.isArray(value) ? value : []).filter((one) => one !== null && isMap(one)) as QorJsonMap[],
  /** Whatever was sent, unread. */
  any: (value: QorJsonValue | undefined) => value,
  /** For a reply whose data says nothing. */
  nothing: (): void => {},

  list<T>(read: QorKind<T>): QorKind<T[]> {
    return (value) => values(value).map((one) => read(one))
  },

  /** Where there is no file, some servers send one empty address. */
  addresses: (value: QorJsonValue | undefined): string[] =>
    kind.list(kind.text)(value).filter(Boolean),

  /**
   * For a list that is only shown: what can't be read is reported and left out. That nothing can be
   * read is an error.
   */
  readable<T>(read: QorKind<T>): QorKind<T[]> {
    return (value) => {
      const entries = values(value)
      const rows: T[] = []
      const errors: unknown[] = []
      for (const entry of entries) {
        try {
          rows.push(read(entry))
        } catch (error) {
          errors.push(error)
        }
      }
      if (rows.length === 0 && errors.length > 0) throw errors[0]
      for (const error of errors) globalThis.reportError?.(error)
      return rows
    }
  },

  /** Absent is an error. */
  required,

  /** Absent reads as `undefined`. */
  optional<T>(read: QorKind<T>): QorKind<T | undefined> {
    return kind.orElse(read, undefined)
  },

  /** Absent reads as `fallback`. */
  orElse<T, const F>(read: QorKind<T>, fallback: F): QorKind<T | F> {
    return (value) => (isAbsent(value) ? fallback : read(value))
  },

  /** One of some texts; any other value reads as `fallback`. */
  oneOf<const T extends string, const F>(names: readonly T[], fallback: F): QorKind<T | F> {
    return (value) => names.find((name) => name === value) ?? fallback
  },

  named<T>(keys: string | readonly string[], read: QorKind<T>): Named<T> {
    return { keys: [keys].flat(), read }
  },

  /** What `read` has read, made into something else. */
  into<T, U>(read: QorKind<T>, make: (value: T) => U): QorKind<U> {
    return (value) => make(read(value))
  },

  /** For servers that send numbers as texts and texts as numbers. Only a bad id is an error. */
  lenient: {
    text: textOf,
    flag: (value: QorJsonValue | undefined): boolean =>
      value === true || value === 'true' || numberIn(value) === 1,
    int: (value: QorJsonValue | undefined): number => Math.trunc(numberIn(value) ?? 0),
    real: (value: QorJsonValue | undefined): number => numberIn(value) ?? 0,
    /** `undefined` for what is no number. */
    number: numberIn,
    id: (value: QorJsonValue | undefined): QorId => idIn(value) ?? id(value),
    /** `undefined` for what is no id. */
    optionalId: idIn,
    /** The ids of a list. Anything else is passed over. */
    ids: (value: QorJsonValue | undefined): QorId[] =>
      (Array.isArray(value) ? value : []).flatMap((one) => idIn(one) ?? []),
  },
}
