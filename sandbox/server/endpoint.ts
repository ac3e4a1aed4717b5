import type { QorId, QorJsonMap, QorJsonValue } from '../../src/json/qor_json'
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
  /** What stood in the path for each "{name}" of the endpoint's. */
  ids: Record<string, QorId>
  /** Further members of the reply, beside "code", "msg" and "data". */
  reply: QorJsonMap
}

export interface Call extends OpenCall {
  /** Whose token came with the request. */
  user: Account
}

type Answer<Open, Params, Query = Record<never, never>> = (
  call: Open extends true ? OpenCall : Call,
  params: Params,
  query: Query,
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

/** An endpoint whose parameters travel as a JSON body, now and then with some in the address too. */
export function bodyEndpoint<
  T,
  Open extends boolean = false,
  K extends Kinds = Record<never, never>,
>(
  verb: Verb,
  path: string,
  shape: { open?: Open; body: Kind<T>; query?: K },
  answer: Answer<Open, T, Values<K>>,
): Endpoint {
  return {
    verb,
    path,
    open: shape.open === true,
    place: 'body',
    params: shape.body,
    query: shape.query ?? {},
    answer: answer as Endpoint['answer'],
  }
}
