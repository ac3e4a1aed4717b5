/*
 * Serves the page that frames the app, and turns a tap on one of its buttons into a call. The
 * page's script asks for the call by the button's label, and passes the answer on to the app over
 * a broadcast channel. Frame and app must share an origin, as the channel and the session storage
 * with the refusals reach no further.
 */
import { readFileSync } from 'node:fs'
import { Hono } from 'hono'
import { hostAppChannel } from '../../src/host/browser/browser_host_app'
import { type BrowserRefusal, refusalsKey } from '../../src/host/browser/browser_refusals'
import { QorJson } from '../../src/json/qor_json'
import type { SandboxState } from '../school/sandbox_state'
import { Html, html } from '../web/html'
import { buttons, card, heading, inlineScript, wholePage } from '../web/page_parts'
import { hostButtons } from './host_buttons'

/**
 * Read at each request for the page, and relative to this module, so the working directory doesn't
 * matter.
 */
const source = (name: string) => readFileSync(new URL(name, import.meta.url), 'utf8')

/**
 * The keys become the values of the checkboxes. The script stores the ticked ones joined by
 * spaces, so a key must not contain one.
 */
const refusals: Partial<Record<BrowserRefusal, string>> = {
  camera: '相机权限',
  microphone: '麦克风权限',
  photos: '相册权限',
  storage: '存储权限',
  recording: '录音和录屏',
  quickStop: '立即停止录制',
  recordedFile: '保存录制的文件',
  gallery: '读写相册',
}

/** The page that plays the host app around the app, on the app's own origin. */
export function hostPage(state: SandboxState): Hono {
  const app = new Hono()
  app.get('/', (c) => c.html(page()))
  app.get('/messages', (c) => c.json(state.smsCodes.messages.slice(0, 3)))
  // the call that a button sends to the app
  app.get('/call/:label', (c) => {
    // The label is the only key, across all groups: of two equal ones the second could not be
    // reached.
    const button = Object.values(hostButtons)
      .flat()
      .find(({ label }) => label === c.req.param('label'))
    if (!button) return c.notFound()
    const session = state.sessions.newest()
    // The newest session decides whose data the button sends. The script hands only a reply with
    // status 200 to the app, and writes the text of others, such as this 401, in its log.
    if (!session) return c.text('请先在应用中登录', 401)
    const { origin } = new URL(c.req.url)
    const call = { state, user: session.account, token: session.token, origin }
    // 202 keeps the answer of a school button in the log: with 200 the script would send it to the
    // app as a call.
    if ('act' in button) return c.text(button.act(call), 202)
    const sent = button.arguments?.(call)
    // Written by QorJson and sent as text, because ids may be too long for a number in ordinary
    // JSON.
    if ('method' in button)
      return c.text(QorJson.stringify({ method: button.method, argument: sent ?? null }))
    const argument = { route: button.route, arguments: sent ?? null }
    return c.text(QorJson.stringify({ method: 'openScreen', argument }))
  })
  return app
}

function page(): string {
  const screens = Object.entries(hostButtons).map(([group, list]) =>
    card(
      group,
      buttons(list.map(({ label }) => html`<button data-call="${label}">${label}</button>`)),
    ),
  )
  const switches = Object.entries(refusals).map(
    ([what, label]) => html`<label><input type="checkbox" value="${what}" /> ${label}</label>`,
  )
  return wholePage('宿主应用', [
    new Html(`<style>${source('host_page.css')}</style>`),
    html`<iframe src="/" title="设备"></iframe>
      <main data-channel="${hostAppChannel}" data-refusals="${refusalsKey}">
        ${heading('宿主应用', '在应用中登录后，可以从这里打开它的页面。')}
        ${card('短信', html`<ol id="messages"></ol>`)} ${screens}
        ${card('会话', buttons(html`<button data-method="nativeKickedOut">其他设备登录</button>`))}
        ${card('让设备拒绝', buttons(switches))} ${card('应用告诉宿主', html`<ol role="log"></ol>`)}
      </main>`,
    inlineScript(source('host_page_script.js')),
  ])
}
