import { vi } from 'vitest'
import { QorJson, type QorJsonMap, type QorJsonValue } from '../json/qor_json'
import { ZVNetConfig } from '../net/zv_net_config'
import { settle } from './settle'

interface Asked {
  /** The last part of the path. */
  name: string
  path: string
  verb: string
  /** The body, or else the query with a list of texts for each key. */
  params: QorJsonValue
  /** The user's token, if the request carried one. */
  token: string | undefined
}

type Data = QorJsonValue | ((params: QorJsonMap) => QorJsonValue)
type Serve = (params: QorJsonMap) => QorJsonValue | Promise<QorJsonValue>

const unknownPath: Serve = () => ({ code: 'UNKNOWN' })

/**
 * The server of a test, in place of `fetch`. A request goes by the end of its path: "list", or
 * "course/list" or "POST list" where that is not enough. What it has no reply for is refused.
 */
export class FakeServer {
  readonly asked: Asked[] = []
  private readonly replies = new Map<string, Serve>()
  private readonly held = new Map<string, (() => void)[]>()

  constructor() {
    ZVNetConfig.instance.hostList = ['https://school.test/api/']
    vi.stubGlobal('fetch', (url: string | URL, init?: RequestInit) => this.serve(url, init))
  }

  /** Succeeds with these data. Data of the form `{ refusal }` are sent as that refusal. */
  reply(name: string, data: Data = null): void {
    this.replyRaw(name, (params) => envelope(typeof data === 'function' ? data(params) : data))
  }

  /** Refuses with the server's reason. */
  refuse(name: string, subCode: string, msg = ''): void {
    this.replyRaw(name, () => ({ code: 'FAILURE', subCode, msg }))
  }

  /** Can't be reached. */
  cut(name: string): void {
    this.replyRaw(name, () => Promise.reject(new TypeError('Failed to fetch')))
  }

  /** The whole body, without an envelope around it. */
  replyRaw(name: string, serve: Serve): void {
    this.replies.set(name, serve)
  }

  /** Replies wait until the function is called, which sends the oldest one off, or the one `at`. */
  hold(name: string): (at?: number) => Promise<void> {
    const waiting: (() => void)[] = []
    this.held.set(name, waiting)
    return async (at = 0) => {
      await settle()
      waiting.splice(at, 1)[0]?.()
      await settle()
    }
  }

  /** Sends these data when the function is called. A reply that is set meanwhile overtakes them. */
  replyLate(name: string, data: QorJsonValue = null): () => Promise<void> {
    let send: (() => void) | undefined
    const late = new Promise<QorJsonValue>((resolve) => (send = () => resolve(envelope(data))))
    this.replyRaw(name, () => late)
    return () => {
      send?.()
      return settle()
    }
  }

  /** The last parts of all paths that were asked for, in their order. */
  get names(): string[] {
    return this.asked.map(({ name }) => name)
  }

  /** The parameters of each such request. */
  requests(name: string): QorJsonValue[] {
    const isIt = ({ path, verb }: Asked) => byPath(new Map([[name, true]]), path, verb) === true
    return this.asked.filter(isIt).map(({ params }) => params)
  }

  private async serve(url: string | URL, init: RequestInit = {}): Promise<Response> {
    const { pathname: path, searchParams } = new URL(url, 'https://school.test/')
    const params = typeof init.body === 'string' ? QorJson.parse(init.body) : query(searchParams)
    const token = new Headers(init.headers).get('AuthToken') ?? undefined
    const { method: verb = 'GET' } = init
    this.asked.push({ name: path.split('/').at(-1) ?? '', path, verb, params, token })
    const waiting = byPath(this.held, path, verb)
    if (waiting) await new Promise<void>((resolve) => waiting.push(resolve))
    const serve = byPath(this.replies, path, verb) ?? unknownPath
    return new Response(QorJson.stringify(await serve(params as QorJsonMap)))
  }
}

function envelope(data: QorJsonValue): QorJsonValue {
  return (data as QorJsonMap | null)?.['refusal'] ?? { code: 'SUCCESS', data }
}

/** The longest end of the path counts, and one with the verb before one without. */
function byPath<T>(table: Map<string, T>, path: string, verb: string): T | undefined {
  const parts = path.split('/')
  const ends = parts.map((_, at) => parts.slice(at).join('/'))
  return ends.flatMap((end) => [table.get(`${verb} ${end}`), table.get(end)]).find(Boolean)
}

function query(search: URLSearchParams): QorJsonMap {
  return Object.fromEntries([...search.keys()].map((key) => [key, search.getAll(key)]))
}
