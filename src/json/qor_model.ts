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
      const given = keys.map((key) => sent[key]).filter((one) => !isAbsent(one))
      return [name, readMember(name, read, given)]
    })
    return Object.fromEntries(entries) as Members<F>
  }
}

/** The first value counts. An empty text where no text belongs gives way to the next, or to none. */
function readMember<T>(
  name: string,
  read: QorKind<T>,
  [value, ...others]: readonly QorJsonValue[],
): T {
  try {
    return read(value)
  } catch (error) {
    if (value === '') return readMember(name, read, others)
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

function isMap(value: QorJsonValue): value is QorJsonMap {
  return value !== null && typeof value === 'object' && !Array.isArray(value)
}

function isId(value: QorJsonValue | undefined): value is QorId {
  return typeof value === 'bigint' || Number.isSafeInteger(value)
}

/** `take` answers undefined for what has the wrong shape. */
function plain<T>(
  name: string,
  take: (value: QorJsonValue) => T | undefined,
  empty?: () => T,
): QorKind<T> {
  return (value) => {
    if (isAbsent(value) && empty) return empty()
    const taken = isAbsent(value) ? undefined : take(value)
    if (taken !== undefined) return taken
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

function flagIn(value: QorJsonValue): boolean | undefined {
  if (typeof value === 'boolean') return value
  if (value === 'true' || numberIn(value) === 1) return true
  return value === 'false' || numberIn(value) === 0 ? false : undefined
}

/** Without its fraction. */
function intIn(value: QorJsonValue): number | undefined {
  const int = Math.trunc(numberIn(value) ?? Number.NaN)
  return Number.isSafeInteger(int) ? int : undefined
}

const map = plain<QorJsonMap>(
  'a record',
  (value) => (isMap(value) ? value : undefined),
  () => ({}),
)
const values = plain<QorJsonValue[]>(
  'a list',
  (value) => (Array.isArray(value) ? value : undefined),
  () => [],
)
const id = plain('an id', idIn)

/**
 * The kinds of a model's members. An absent member reads as its kind's empty value ("", false, 0,
 * no entries); an id has none and must be there. An empty text where no text belongs is as good as
 * absent. Numbers that are sent as texts, and texts that are sent as numbers, are understood. What
 * says nothing of its kind is an error.
 */
export const kind = {
  text: plain(
    'a text',
    (value) => (typeof value === 'object' ? undefined : String(value)),
    () => '',
  ),
  flag: plain('a flag', flagIn, () => false),
  int: plain('a whole number', intIn, () => 0),
  real: plain('a number', numberIn, () => 0),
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

  /**
   * What can't be read is reported and left out, so that one odd entry doesn't take the others away.
   * That nothing can be read is an error.
   */
  list<T>(read: QorKind<T>): QorKind<T[]> {
    return (value) => {
      const rows: T[] = []
      const errors: unknown[] = []
      for (const entry of values(value)) {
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

  /**
   * A list that is sent back, marked, read by its places, or operated on as a whole: one bad entry
   * is an error.
   */
  whole<T>(read: QorKind<T>): QorKind<T[]> {
    return (value) => values(value).map((one) => read(one))
  },

  /** Where there is no file, some servers send one empty address. */
  addresses: (value: QorJsonValue | undefined): string[] =>
    kind.whole(kind.text)(value).filter(Boolean),

  /** Absent is an error. */
  required,

  /** `orElse` with `undefined`. */
  optional<T>(read: QorKind<T>): QorKind<T | undefined> {
    return kind.orElse(read, undefined)
  },

  /** Absent reads as `fallback`, and so does an empty text. */
  orElse<T, const F>(read: QorKind<T>, fallback: F): QorKind<T | F> {
    return (value) => {
      if (isAbsent(value)) return fallback
      // where no text belongs, another name of the member may have more
      const taken = read(value)
      return value === '' ? fallback : taken
    }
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

  /** Anything reads as something: what says nothing of its kind as the empty value. */
  lenient: {
    text: textOf,
    flag: (value: QorJsonValue | undefined): boolean =>
      value === true || value === 'true' || numberIn(value) === 1,
    int: (value: QorJsonValue | undefined): number => Math.trunc(numberIn(value) ?? 0),
    real: (value: QorJsonValue | undefined): number => numberIn(value) ?? 0,
    /** `undefined` for what is no number. */
    number: numberIn,
    /** `undefined` for what is no id. */
    optionalId: idIn,
    /** The ids of a list. Anything else is passed over. */
    ids: (value: QorJsonValue | undefined): QorId[] =>
      (Array.isArray(value) ? value : []).flatMap((one) => idIn(one) ?? []),
  },
}
