// `npm run sweep [-- words]`: visits the screens of `npm run pictures` on a phone, and reports errors
// on the console, texts such as "undefined", and what axe-core calls critical or serious. Then it
// opens each page and sheet again, without a network and with spoilt replies. The rows "walk/"
// follow no fixed way: they log in and tap everything.
import { SandboxControl } from '../../sandbox/control_client'
import { type Sandbox, startSandbox } from '../../sandbox/start_sandbox'
import { allowCamera, deviceOptions, launchBrowser, mediaFlags, phone } from '../browser'
import { App } from '../pages/app'
import type { Pictures } from '../pictures/pictures'
import { chooseRows, findRows, type Row } from '../rows'
import { entrancesOf } from './entrances'
import { tryFaults } from './faults'
import { Visit } from './visit'
import { type Walker, walks } from './walks'
import { watch } from './watcher'

type Way = Pictures[string]
type Screen = Row<{
  mode?: Way['mode']
  check: (visit: Visit, sandbox: Sandbox) => ReturnType<Walker>
}>

const atOnce = 4
const rows: Screen[] = [
  ...walks.map((row) => ({ ...row, entry: { check: row.entry } })),
  ...(await findRows<Way>('pictures')).map((row) => ({
    ...row,
    entry: { mode: row.entry.mode, check: checkWay.bind(null, row.entry) },
  })),
]
const screens = chooseRows(rows, process.argv.slice(2))
const jobs = [...screens]
const entered = new Set<string>()
let spoilt = 0
let reported = 0

const browser = await launchBrowser(Object.values(mediaFlags).flat())
await Promise.all(Array.from({ length: atOnce }, work))
await browser.close()
console.log(`${screens.length} screens swept, ${spoilt} opened under faults, ${reported} reported`)
process.exit(reported > 0 ? 1 : 0)

async function work(): Promise<void> {
  for (let screen = jobs.shift(); screen; screen = jobs.shift()) {
    const findings = await sweep(screen)
    if (findings.length > 0) reported++
    const head = `${findings.length > 0 ? '✗' : '✓'} ${screen.feature}/${screen.name}`
    console.log([head, ...findings].join('\n    '))
  }
}

async function sweep({ entry: { mode, check } }: Screen): Promise<string[]> {
  const sandbox = await startSandbox({ port: 0, mode: mode ?? 'built' })
  const context = await browser.newContext(deviceOptions(phone))
  await allowCamera(context)
  const page = await context.newPage()
  page.setDefaultTimeout(mode === 'dev' ? 60_000 : 30_000)
  // the loader of these files names functions with it, also those that run in the page
  await page.addInitScript('globalThis.__name = (named) => named')
  await page.addInitScript(watch)
  const visit = new Visit(new App(page, sandbox.url))
  const findings = await check(visit, sandbox).catch((error: unknown) => [
    `not swept to its end: ${String(error).replace(/\s+/g, ' ').slice(0, 240)}`,
  ])
  await context.close()
  await sandbox.close()
  return findings
}

async function checkWay(way: Way, visit: Visit, sandbox: Sandbox): Promise<string[]> {
  await way(visit.app, sandbox)
  await visit.settle()
  const findings = [...(await visit.texts()), ...(await visit.accessibility()), ...visit.console()]
  for (const entrance of await entrancesOf(visit)) {
    if (entered.has(entrance.name)) continue
    entered.add(entrance.name)
    const found = await tryFaults(visit, new SandboxControl(sandbox.controlUrl), entrance)
    if (found) spoilt++
    findings.push(...(found ?? []))
  }
  return findings
}
