import { readFileSync } from 'node:fs'
import { QorJson, type QorJsonValue } from '../../src/json/qor_json'
import { html, Html, type Piece } from './html'

// What the sandbox's pages are put together from. page.css has their looks.

const style = new Html(
  `<style>${readFileSync(new URL('page.css', import.meta.url), 'utf8')}</style>`,
)

/** A whole document. */
export function wholePage(title: string, body: Piece): string {
  return html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <link rel="icon" href="data:," />
      <title>${title}</title>
      ${style} ${body}
    </html>`.text
}

export function inlineScript(source: string): Html {
  return new Html(`<script>${source}</script>`)
}

export function heading(title: string, note: string, button: Piece = ''): Html {
  return html`<header>
    ${button}
    <h1>${title}</h1>
    <p>${note}</p>
  </header>`
}

export function card(title: string, ...content: Piece[]): Html {
  return html`<section class="card" aria-label="${title}">
    <h2>${title}</h2>
    ${content}
  </section>`
}

/** Names with their values. */
export function facts(entries: readonly (readonly [string, Piece])[]): Html {
  return html`<dl>
    ${entries.map(
      ([name, value]) =>
        html`<dt>${name}</dt>
          <dd>${value}</dd>`,
    )}
  </dl>`
}

export function table(heads: readonly string[], rows: readonly (readonly Piece[])[]): Html {
  return html`<table>
    <tr>
      ${heads.map((head) => html`<th>${head}</th>`)}
    </tr>
    ${rows.map(
      (row) =>
        html`<tr>
          ${row.map((cell) => html`<td>${cell}</td>`)}
        </tr>`,
    )}
  </table>`
}

export function buttons(...row: Piece[]): Html {
  return html`<div class="buttons">${row}</div>`
}

/** Calls one of the app's handlers. */
export function bridgeButton(label: string, handler: string, data: QorJsonValue = ''): Html {
  const sent = QorJson.stringify(data)
  return html`<button data-handler="${handler}" data-sent="${sent}">${label}</button>`
}

/** For the heading of a page that the app shows without a bar. */
export const closeButton = bridgeButton('返回', 'nativeCloseCurrentWeb')

/** What a page can tell the app about the login. */
export const loginButtons = [
  bridgeButton('更新令牌', 'nativeRefreshToken'),
  bridgeButton('登录失效', 'nativeTokenINVALID'),
  bridgeButton('其他设备登录', 'nativeANOTHERNEW'),
]

/** In place of a page that can't be shown. */
export function notice(text: string): Html {
  return html`<p class="notice" role="alert">${text}</p>`
}
