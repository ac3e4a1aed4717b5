import type { QorJsonMap, QorJsonValue } from '../../src/common/qor_json'
import type { Account } from '../school/account'
import type { SandboxState } from '../school/sandbox_state'
import { map, type Kind, type Kinds, type Values } from './kinds'

export type Verb = 'GET' | 'POST' | 'PUT' | 'DELETE'

/** What an endpoint that works without a login knows of the request besides its parameters. */
export interface OpenCall {
  state: SandboxState
  /** As it came, unchecked. */
  token: string
  /** The platform's address as the client knows it. */
  origin: string
  /** Further members of the reply, beside "code", "msg" and "data". */
  reply: QorJsonMap
}

export interface Call extends OpenCall {
  /** Whose token came with the request. */
  user: Account
}

type Answer<Open, Params> = (
  call: Open extends true ? OpenCall : Call,
  params: Params,
) => QorJsonValue | void

export interface Endpoint {
  verb: Verb
  path: string
  open: boolean
  place: 'query' | 'body'
  params: Kind<unknown>
  /** The keys that the address may hold. */
  query: Kinds
  answer: Answer<false, unknown>
}

/** An endpoint whose parameters travel in the address. `open`: it needs no token. */
export function endpoint<K extends Kinds = Record<never, never>, Open extends boolean = false>(
  verb: Verb,
  path: string,
  shape: { open?: Open; query?: K },
  answer: Answer<Open, Values<K>>,
): Endpoint {
  const query = shape.query ?? {}
  return {
    verb,
    path,
    open: shape.open === true,
    place: 'query',
    params: map(query),
    query,
    answer: answer as Endpoint['answer'],
  }
}

/** An endpoint whose parameters travel as a JSON body. */
export function bodyEndpoint<T, Open extends boolean = false>(
  verb: Verb,
  path: string,
  shape: { open?: Open; body: Kind<T> },
  answer: Answer<Open, T>,
): Endpoint {
  return {
    verb,
    path,
    open: shape.open === true,
    place: 'body',
    params: shape.body,
    query: {},
    answer: answer as Endpoint['answer'],
  }
}
