/** What a web page has to run. `source` is js_bridge_page.js; it will obey apps at these origins. */
export function bridgeScript(source: string, appOrigins: readonly string[]): string {
  return `(() => {\n${source}\ninstallBridge(${JSON.stringify(appOrigins)})\n})()`
}
