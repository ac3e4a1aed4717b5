import type { QorId, QorJsonMap, QorJsonValue } from '../../src/json/qor_json'
import { QorJson } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import type { SandboxState } from '../school/sandbox_state'
import type { Call, Endpoint } from './endpoint'
import { map, type Kinds, type Values } from './kinds'
import { Refusal, WrongRequest } from './refusal'

export interface ApiRequest {
  verb: string
  /** Relative to the API's base address, without the query. */
  path: string
  /** The query without its "?". */
  query: string
  body: string
  token: string
  /** The platform's address as the client knows it. */
  origin: string
}

/** A request that a test makes in a user's name. */
export interface ActedRequest {
  verb: string
  path: string
  params: QorJsonValue
  origin: string
}

/** Finds the endpoint of a request, checks what was sent and answers from the state. */
export class Api {
  protected readonly state: SandboxState
  private readonly endpoints: Endpoint[]

  constructor(state: SandboxState, endpoints: Endpoint[]) {
    this.state = state
    this.endpoints = endpoints
  }

  /** The whole reply. Each request is answered in one step, so no two see half a change. */
  answer(request: ApiRequest): QorJsonMap {
    return replyOf((reply) => {
      if (this.state.circuitBroken) throw new Refusal('CIRCUIT_BREAK', '系统维护中，请稍后再试')
      const { endpoint, ids } = this.find(request.verb, request.path)
      const params = endpoint.params.read(readParams(endpoint, request), '')
      const query = readBesides(endpoint, request.query)
      const { token, origin } = request
      const call = { state: this.state, token, origin, reply, ids }
      // an open endpoint is typed to know no user
      const user = endpoint.open ? undefined : this.state.sessions.check(request.token).account
      return endpoint.answer({ ...call, user } as Call, params, query)
    })
  }

  /** Answers as if the user had sent the request from a device of their own. */
  answerAs(user: Account, { verb, path, params, origin }: ActedRequest): QorJsonMap {
    return replyOf((reply) => {
      const [place = '', query = ''] = path.split('?')
      const { endpoint, ids } = this.find(verb, place)
      const call = { state: this.state, token: '', origin, reply, user, ids }
      return endpoint.answer(call, endpoint.params.read(params, ''), readBesides(endpoint, query))
    })
  }

  /** Whose token the request carries; empty without one. */
  userOf({ token }: ApiRequest): string {
    return this.state.sessions.owner(token)?.username ?? ''
  }

  /** The parameters of a request as its log shows them. */
  show(request: ApiRequest): QorJsonValue {
    try {
      const { endpoint } = this.find(request.verb, request.path)
      return endpoint.params.show(readParams(endpoint, request))
    } catch {
      return '***'
    }
  }

  private find(verb: string, path: string) {
    const atPath = this.endpoints.flatMap((endpoint) => {
      const ids = idsIn(path, endpoint.path)
      return ids ? [{ endpoint, ids }] : []
    })
    const found = atPath.find(({ endpoint }) => endpoint.verb === verb)
    if (found) return found
    if (atPath.length === 0) throw new WrongRequest(`没有接口 ${path}`)
    const verbs = atPath.map(({ endpoint }) => endpoint.verb).join('、')
    throw new WrongRequest(`接口 ${path} 应使用 ${verbs}，不是 ${verb}`)
  }
}

/** Undefined: the path is not of this pattern, in which a "{name}" stands for a number. */
function idsIn(path: string, pattern: string): Record<string, QorId> | undefined {
  if (!pattern.includes('{')) return path === pattern ? {} : undefined
  const found = new RegExp(`^${pattern.replace(/\{(\w+)\}/g, '(?<$1>\\d+)')}$`).exec(path)?.groups
  return (
    found &&
    Object.fromEntries(Object.entries(found).map(([name, digits]) => [name, QorJson.id(digits)]))
  )
}

function replyOf(answer: (reply: QorJsonMap) => QorJsonValue | void): QorJsonMap {
  const reply: QorJsonMap = {}
  try {
    const data = answer(reply) ?? null
    return { code: 'SUCCESS', msg: '', data, ...reply }
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    const { code, message: msg, data = null, subCode } = error
    return { code, msg, data, ...(subCode === undefined ? {} : { subCode }) }
  }
}

function readParams({ place, query }: Endpoint, request: ApiRequest): QorJsonValue {
  if (place === 'query') {
    if (request.body !== '') throw new WrongRequest('参数应在地址中，不在正文中')
    return readQuery(request.query, query)
  }
  if (request.query !== '' && Object.keys(query).length === 0) {
    throw new WrongRequest('参数应在正文中，不在地址中')
  }
  try {
    return QorJson.parse(request.body)
  } catch {
    throw new WrongRequest('正文不是 JSON')
  }
}

/** What the address holds besides a body. */
function readBesides({ place, query }: Endpoint, text: string): Values<Kinds> {
  return place === 'body' ? map(query).read(readQuery(text, query), '') : {}
}

/** A bare key stands for null. A key may come again only where a list is expected. */
function readQuery(query: string, kinds: Kinds): QorJsonMap {
  const found: QorJsonMap = {}
  for (const pair of query === '' ? [] : query.split('&')) {
    const at = pair.indexOf('=')
    const key = decode(at < 0 ? pair : pair.slice(0, at))
    const kind = Object.hasOwn(kinds, key) ? kinds[key] : undefined
    const value = at < 0 ? null : (kind?.fromText(decode(pair.slice(at + 1))) ?? null)
    if (kind?.repeats) found[key] = [...((found[key] as QorJsonValue[]) ?? []), value]
    else if (Object.hasOwn(found, key)) throw new WrongRequest(`参数 ${key} 重复`)
    else found[key] = value
  }
  return found
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text.replaceAll('+', ' '))
  } catch {
    throw new WrongRequest('地址编码有误')
  }
}
