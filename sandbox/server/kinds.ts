import { QorJson, type QorId, type QorJsonMap, type QorJsonValue } from '../../src/json/qor_json'
import { WrongRequest } from './refusal'

/** What a parameter may hold. Values are never converted: a number is no text. */
export interface Kind<T> {
  /** The value as T, or a refusal that names the parameter. */
  read: (value: QorJsonValue | undefined, name: string) => T
  /** A parameter in an address, as the JSON value that it stands for. */
  fromText: (text: string) => QorJsonValue
  /** The value as the log of requests shows it. */
  show: (value: QorJsonValue) => QorJsonValue
  /** In an address the key is repeated once for each element. */
  repeats?: boolean
}

function plain<T>(
  name: string,
  fits: (value: QorJsonValue | undefined) => boolean,
  fromText: (text: string) => QorJsonValue = (text) => text,
): Kind<T> {
  return {
    read: (value, key) => {
      if (value === undefined) throw new WrongRequest(`缺少参数 ${key}（${name}）`)
      if (!fits(value)) throw new WrongRequest(`参数 ${key} 应为${name}`)
      return value as T
    },
    fromText,
    show: (value) => value,
  }
}

const isId = (value: QorJsonValue | undefined) =>
  typeof value === 'bigint' || Number.isSafeInteger(value)
const idFromText = (text: string) => (/^-?\d+$/.test(text) ? QorJson.id(text) : text)

export const text = plain<string>('文本', (value) => typeof value === 'string')
export const flag = plain<boolean>(
  '布尔值',
  (value) => typeof value === 'boolean',
  (text) => (text === 'true' ? true : text === 'false' ? false : text),
)
export const int = plain<number>('整数', (value) => Number.isSafeInteger(value), idFromText)
export const real = plain<number>('数字', (value) => typeof value === 'number', Number)
export const id = plain<QorId>('64位整数', isId, idFromText)

/** One of the given texts. */
export function oneOf<T extends string>(...texts: T[]): Kind<T> {
  return plain<T>(texts.join(' 或 '), (value) => texts.includes(value as T))
}

/** A password, a code or a token: the log of requests hides it. */
export const secret: Kind<string> = { ...text, show: () => '***' }

export function optional<T>(kind: Kind<T>): Kind<T | undefined> {
  return {
    ...kind,
    read: (value, key) => (value === undefined ? undefined : kind.read(value, key)),
  }
}

export function nullable<T>(kind: Kind<T>): Kind<T | null> {
  return { ...kind, read: (value, key) => (value === null ? null : kind.read(value, key)) }
}

export function list<T>(element: Kind<T>): Kind<T[]> {
  const array = plain<QorJsonValue[]>('列表', Array.isArray)
  return {
    read: (value, key) =>
      array.read(value, key).map((item, index) => element.read(item, `${key}[${index}]`)),
    fromText: element.fromText,
    show: (value) => (Array.isArray(value) ? value.map(element.show) : '***'),
    repeats: true,
  }
}

export type Kinds = Record<string, Kind<unknown>>
export type Values<K extends Kinds> = { [N in keyof K]: ReturnType<K[N]['read']> }

/** An object with exactly these keys. */
export function map<K extends Kinds>(kinds: K): Kind<Values<K>> {
  const object = plain<QorJsonMap>(
    '对象',
    (value) => typeof value === 'object' && value !== null && !Array.isArray(value),
  )
  return {
    read: (value, key) => {
      const members = object.read(value, key)
      const prefix = key === '' ? '' : `${key}.`
      const unknown = Object.keys(members).find((name) => !Object.hasOwn(kinds, name))
      if (unknown !== undefined) throw new WrongRequest(`没有参数 ${prefix}${unknown}`)
      return Object.fromEntries(
        Object.entries(kinds).map(([name, kind]) => [
          name,
          kind.read(members[name], prefix + name),
        ]),
      ) as Values<K>
    },
    fromText: (text) => text,
    // a misspelt key may hold a password
    show: (value) =>
      typeof value === 'object' && value !== null && !Array.isArray(value)
        ? Object.fromEntries(
            Object.entries(value).map(([name, member]) => [
              name,
              Object.hasOwn(kinds, name) ? (kinds[name]?.show(member) ?? null) : '***',
            ]),
          )
        : '***',
  }
}
