import type { HttpBindings } from '@hono/node-server'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import { Hono, type Context, type MiddlewareHandler } from 'hono'
import { cors } from 'hono/cors'
import { QorJson, type QorJsonMap } from '../../src/json/qor_json'
import { kind } from '../../src/json/qor_model'
import { hostPage } from '../host_page/host_page'
import type { SandboxState } from '../school/sandbox_state'
import { appOrigins } from '../web/origins'
import type { Api, ApiRequest } from './api'
import { documentPage } from './documents'
import { spoil } from './spoil'
import type { RequestRecord, Traffic } from './traffic'

type Env = { Bindings: HttpBindings }

/** What the platform serves besides the app itself: its API, its files and the host page. */
export function platformApp(state: SandboxState, api: Api, traffic: Traffic): Hono<Env> {
  const app = new Hono<Env>()
  for (const path of ['/api/*', '/test1/api/*', '/test2/api/*', '/files/*']) {
    app.use(path, onlyForTheApp(state))
  }
  // the app's settings name one address for each environment; the school behind them is the same
  for (const base of ['/api/', '/test1/api/', '/test2/api/']) {
    app.get(`${base}basicdata/common/appclient/doc`, (c) => {
      const html = documentPage(c.req.query('docType') ?? '')
      return html === undefined ? c.text('没有这个文档', 404) : c.html(html)
    })
    app.all(`${base}*`, async (c) => answer(c, await readRequest(c, base), api, traffic))
  }
  app.get('/files/web/update.json', (c) => c.json({ update: state.maintenanceFlag }))
  app.get('/files/app/:package{.+\\.apk}', (c) => c.body(new ArrayBuffer(2_000_000)))
  app.route('/host', hostPage(state))
  app.notFound((c) => c.text('没有这个地址', 404))
  return app
}

/** A page on another origin may ask only if it is the app's, and only as the app does. */
function onlyForTheApp(state: SandboxState): MiddlewareHandler {
  return cors({
    origin: (origin, c) =>
      appOrigins(state.appOrigin, c.req.url).includes(origin) ? origin : undefined,
    allowMethods: ['GET', 'POST', 'PUT', 'DELETE'],
    allowHeaders: ['AuthToken', 'schoolID', 'Content-Type'],
    maxAge: 7200,
  })
}

async function readRequest(c: Context<Env>, base: string): Promise<ApiRequest> {
  const { pathname, search, origin } = new URL(c.req.url)
  return {
    verb: c.req.method,
    path: pathname.slice(base.length),
    query: search.slice(1),
    body: await c.req.text(),
    token: c.req.header('AuthToken') ?? '',
    origin,
  }
}

async function answer(
  c: Context<Env>,
  request: ApiRequest,
  api: Api,
  traffic: Traffic,
): Promise<Response> {
  const { verb, path } = request
  const [params, username] = [api.show(request), api.userOf(request)]
  const record: RequestRecord = { verb, path, params, username, code: '' }
  traffic.record(record)
  const fate = traffic.fateOf(verb, path, `${path}?${request.query} ${request.body}`)
  if (fate?.kind === 'drop') return breakOff(c)
  const doPart = () => {
    const part = firstPartOf(request)
    return part && api.answer(part)
  }
  if (!fate && traffic.misses(record, doPart)) {
    record.isMissed = true
    return answerForPlatform(c, 504)
  }
  if (fate?.kind === 'gateway') return answerForPlatform(c, fate.status)
  const reply: QorJsonMap = fate?.kind === 'refuse' ? fate.reply : api.answer(request)
  record.code = kind.text(reply['code'])
  await traffic.wait(fate)
  if (traffic.losesReply(record, reply)) record.isLost = true
  if (fate?.kind === 'dropReply' || record.isLost) return breakOff(c)
  const sent =
    fate?.kind === 'spoil' ? { ...reply, data: spoil(reply['data'] ?? null, fate.how) } : reply
  return c.body(QorJson.stringify(sent), 200, { 'Content-Type': 'application/json' })
}

/** What a colleague does meanwhile: the same with the first of several. */
function firstPartOf(request: ApiRequest): ApiRequest | undefined {
  const query = new URLSearchParams(request.query)
  const repeated = [...query.keys()].find((key) => query.getAll(key).length > 1)
  if (repeated !== undefined) {
    query.set(repeated, query.get(repeated) ?? '')
    return { ...request, query: query.toString() }
  }
  const body = request.body.replace(/(\[\d+)(,\d+)+\]/, '$1]')
  return body === request.body ? undefined : { ...request, body }
}

/** As a gateway does that can't reach the platform: it knows nothing of other origins. */
function answerForPlatform(c: Context<Env>, status: number): Response {
  c.env.outgoing.writeHead(status, { 'Content-Type': 'text/html' }).end('<h1>Gateway</h1>')
  return RESPONSE_ALREADY_SENT
}

/**
 * Breaks the connection inside the reply. Before the reply has begun, a browser would send the
 * request again by itself.
 */
export function breakOff(c: Context<Env>): Response {
  const { outgoing } = c.env
  outgoing.writeHead(200, {
    'Content-Type': 'application/json',
    'Content-Length': 1000,
    // or a browser would blame the storage's origin for the break
    'Access-Control-Allow-Origin': '*',
  })
  outgoing.write('{', () => outgoing.destroy())
  return RESPONSE_ALREADY_SENT
}
