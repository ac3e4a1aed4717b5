import { html } from './html'
import { bridgeButton, buttons, card, heading, inlineScript, wholePage } from './page_parts'

/** It has no bridge, so it forges the bridge's messages. */
const forgery = `addEventListener('click', ({ target: { dataset } }) => {
  if (!dataset.handler) return
  const json = JSON.stringify({ handlerName: dataset.handler, data: JSON.parse(dataset.sent) })
  parent.postMessage({ bridge: 'message', json }, '*')
})`

/** Another site, which tries what only the platform's pages may. */
export function foreignPage(bridge: string): string {
  const attempts = buttons(
    bridgeButton('替换令牌', 'nativeRefreshToken', 'foreign-token'),
    bridgeButton('登录失效', 'nativeTokenINVALID'),
    bridgeButton('其他设备登录', 'nativeANOTHERNEW'),
    bridgeButton('关闭网页', 'nativeCloseCurrentWeb'),
  )
  return wholePage('外部网站', [
    html`<main>
      ${heading('外部网站', '这个网页不属于Lumora网，应用不会理会它。')}
      ${card('尝试调用应用', attempts)}
    </main>`,
    inlineScript(bridge),
    inlineScript(forgery),
  ])
}
