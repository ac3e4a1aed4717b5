import type { SandboxControl } from '../../sandbox/control_client'
import type { Entrance } from './entrances'
import type { Visit } from './visit'
import type { WatchedWindow } from './watcher'

declare const window: WatchedWindow

interface Fault {
  name: string
  begin: (school: SandboxControl, path: string) => Promise<void>
  /** A missing member reads as empty, and a lenient model reads any type: neither is a failure. */
  alwaysFails?: boolean
}

const every = { every: true }
const faults: Fault[] = [
  { name: 'no network', begin: (school, path) => school.drop(path, every), alwaysFails: true },
  { name: 'wrong types', begin: (school, path) => school.spoil(path, 'wrongTypes', every) },
  { name: 'missing keys', begin: (school, path) => school.spoil(path, 'missingKeys', every) },
]

/** How the app itself reports a reply that it can't read. */
const unreadable = /expected .*, got /

/** Opens a screen under each fault. Without findings if it asks for nothing: then `undefined`. */
export async function tryFaults(
  visit: Visit,
  school: SandboxControl,
  entrance: Entrance,
): Promise<string[] | undefined> {
  const findings: string[] = []
  for (const fault of faults) {
    await school.recover()
    await entrance.leave()
    await visit.settle()
    await visit.frame.evaluate(() => Object.assign(window.watcher, { toasts: [], asked: [] }))
    for (const path of entrance.paths) await fault.begin(school, path)
    const layers = await visit.frame.locator('.zv-layer').count()
    await entrance.enter()
    await visit.settle()
    const found = await visit.waits()
    if (await visit.frame.evaluate(() => window.watcher.asked.length === 0)) {
      return fault === faults[0] ? undefined : findings
    }
    const hasFailed = fault.alwaysFails || visit.app.errors.some((error) => unreadable.test(error))
    if (hasFailed && !(await isTold(visit))) found.push(`not told of ${await askedFor(visit)}`)
    found.push(...(await visit.texts()))
    await school.recover()
    found.push(...(await (fault.alwaysFails ? tryAgain(visit) : goBack(visit, layers))))
    found.push(...visit.console(unreadable))
    findings.push(...found.map((finding) => `${entrance.name}, ${fault.name}: ${finding}`))
  }
  return findings
}

function askedFor({ frame }: Visit): Promise<string> {
  return frame.evaluate(() => [...new Set(window.watcher.asked)].join(', '))
}

function isTold(visit: Visit): Promise<boolean> {
  return visit.comesTrue(() => {
    const top = document.querySelector<HTMLElement>('.zv-layer:not([inert])')
    return window.watcher.toasts.length > 0 || /失败|重试|重新加载/.test(top?.innerText ?? '')
  })
}

/** Where the screen offers it, a second try has to help. */
async function tryAgain(visit: Visit): Promise<string[]> {
  const top = visit.frame.locator('.zv-layer:not([inert])')
  const offers = top.getByRole('button', { name: '重新加载' }).filter({ visible: true })
  const offered = await offers.count()
  if (offered === 0) return []
  await offers.first().dispatchEvent('click')
  await visit.settle()
  return (await offers.count()) < offered ? [] : ['"重新加载" does not help']
}

/** The back key has to close the top layer, or to ask about it. */
async function goBack(visit: Visit, layersBefore: number): Promise<string[]> {
  const layers = visit.frame.locator('.zv-layer')
  const shown = await layers.count()
  if (shown <= layersBefore) return []
  await visit.app.back()
  await visit.settle()
  return (await layers.count()) === shown ? ['the back key does nothing'] : []
}
