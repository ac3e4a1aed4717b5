/*
 * Serves each page in two steps. A GET returns an empty shell with the scripts, whatever the
 * login; the page script then posts to the same address with the token in a header, and gets the
 * content to put into the shell.
 */
import { readFileSync } from 'node:fs'
import { Hono, type Context } from 'hono'
import { bridgeScript } from '../../src/common/web/bridge_script'
import type { SandboxState } from '../school/sandbox_state'
import { Refusal } from '../server/refusal'
import { foreignPage } from './foreign_page'
import { html, type Piece } from './html'
import { officePage } from './office_page'
import { appOrigins, foreignHost, originAt } from './origins'
import { inlineScript, notice, wholePage } from './page_parts'
import { webPageOf } from './web_pages'

/**
 * Read once, when the module loads.
 */
const source = (path: string) => readFileSync(new URL(path, import.meta.url), 'utf8')
const bridgeSource = source('../../src/common/web/js_bridge_page.js')
const pageScript = source('page_script.js')

/** The platform's web pages, and the foreign site. */
export function webApp(state: SandboxState): Hono {
  const app = new Hono()
  app.get('*', (c) => {
    const { hostname, pathname } = new URL(c.req.url)
    // a browser host can't put the bridge into a page, so these bring it along
    const bridge = bridgeScript(bridgeSource, appOrigins(state.appOrigin, c.req.url))
    // Comes before the path check, so the foreign site answers on every path.
    if (hostname === foreignHost) return c.html(foreignPage(bridge))
    // "/h5/login" and "/h5/a/office" pass, "/h5/xlogin" doesn't.
    if (!/^\/h5\/(.*\/)?(login|office)$/.test(pathname)) return c.text('没有这个页面', 404)
    const scripts = [bridge, pageScript].map(inlineScript)
    return c.html(wholePage('Lumora网', [html`<main></main>`, scripts]))
  })
  app.post('/h5/office', (c) => content(c, (token) => officePage(state, token)))
  app.post('/h5/*', (c) =>
    content(c, (token) => {
      const { origin, searchParams: query } = new URL(c.req.url)
      const user = state.sessions.check(token).account
      const call = { state, user, token, query, origin: originAt('localhost', origin) }
      return webPageOf(query.get('type') ?? '').content(call)
    }),
  )
  return app
}

/**
 * A refusal becomes a notice within the page, as the script shows whatever text comes back. Other
 * errors go on to Hono.
 */
function content(c: Context, make: (token: string) => Piece): Response {
  try {
    return c.html(html`${make(c.req.header('AuthToken') ?? '')}`.text)
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return c.html(notice(error.message).text)
  }
}
