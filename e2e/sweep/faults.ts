import type { SandboxControl } from '../../sandbox/control_client'
import type { Spoiling } from '../../sandbox/server/spoil'
import type { Entrance } from './entrances'
import type { Visit } from './visit'
import type { WatchedWindow } from './watcher'

declare const window: WatchedWindow

interface Fault {
  name: string
  paths: string[]
  /** Absent: the connection breaks. */
  how?: Spoiling
}

const topLayer = '.zv-layer:not([inert])'

/** How the app itself reports a reply that it can't read. */
const unreadable = /expected .*, got /

/** Extras, and what a form compares with later: their failure is meant to pass without a word. */
const quiet =
  /(getUserByParam|refresh_answer_record|SuggestReplyAddPage \S+suggestion|VideoReviewPage \S+reviewinfo|AddAnnouncementPage \S+notice\/list)$/

/** Opens a screen under each fault. `undefined`: it asks for nothing. */
export async function tryFaults(
  visit: Visit,
  school: SandboxControl,
  entrance: Entrance,
): Promise<string[] | undefined> {
  const { paths, later } = entrance
  const faults: Fault[] = [
    { name: 'no network', paths },
    { name: 'wrong types', paths, how: 'wrongTypes' },
    { name: 'missing keys', paths, how: 'missingKeys' },
    ...later.map((path) => ({ name: `without ${path}`, paths: [path] })),
  ]
  const findings: string[] = []
  const usual = await topText(visit)
  for (const fault of faults) {
    const found = await tryFault(visit, school, entrance, fault, usual)
    if (!found && fault === faults[0]) return undefined
    findings.push(...(found ?? []).map((one) => `${entrance.name}, ${fault.name}: ${one}`))
  }
  return findings
}

async function tryFault(
  visit: Visit,
  school: SandboxControl,
  entrance: Entrance,
  { paths, how }: Fault,
  usual: string,
): Promise<string[] | undefined> {
  await school.recover()
  await entrance.leave()
  await visit.settle()
  await visit.frame.evaluate(() => Object.assign(window.watcher, { toasts: [], asked: [] }))
  const every = { every: true }
  // the sandbox knows a path that holds an id by what follows it
  const known = paths.map((path) => path.replace(/.*\/\d+\//, ''))
  for (const path of known) await (how ? school.spoil(path, how, every) : school.drop(path, every))
  const layers = await visit.frame.locator('.zv-layer').count()
  await entrance.enter()
  await visit.settle()
  const found = [...(await visit.waits()), ...(await visit.texts())]
  const asked = await visit.frame.evaluate(() => [...new Set(window.watcher.asked)])
  const met = asked.filter((one) => paths.some((path) => one.endsWith(path)))
  if (met.length === 0) return undefined
  // a missing member reads as empty, and a lenient model reads any type: neither is a failure
  const hasFailed = !how || visit.app.errors.some((error) => unreadable.test(error))
  const mustTell = hasFailed && met.some((path) => !quiet.test(`${entrance.name} ${path}`))
  if (mustTell && !(await isTold(visit))) found.push(`not told of ${met.join(', ')}`)
  await school.recover()
  const retried = how ? undefined : await tryAgain(visit, usual)
  return [...found, ...(retried ?? (await goBack(visit, layers))), ...visit.console(unreadable)]
}

function isTold(visit: Visit): Promise<boolean> {
  return visit.comesTrue(() => {
    const top = document.querySelector<HTMLElement>('.zv-layer:not([inert])')
    return window.watcher.toasts.length > 0 || /失败|重试|再试|重新加载/.test(top?.innerText ?? '')
  })
}

/** Where the screen offers it, a second try has to help. `usual`: a damaged video stays damaged. */
async function tryAgain(visit: Visit, usual: string): Promise<string[] | undefined> {
  const top = visit.frame.locator(topLayer)
  const offers = top.getByRole('button', { name: '重新加载' }).filter({ visible: true })
  const offered = await offers.count()
  if (offered === 0) return undefined
  await offers.first().dispatchEvent('click')
  await visit.settle()
  const isHelped = (await offers.count()) < offered || (await topText(visit)) === usual
  return isHelped ? [] : ['"重新加载" does not help']
}

function topText({ frame }: Visit): Promise<string> {
  return frame.locator(topLayer).last().innerText()
}

/** Going back has to close the top layer, or to ask about it. An alert is left by its buttons. */
async function goBack(visit: Visit, layersBefore: number): Promise<string[]> {
  const layers = visit.frame.locator('.zv-layer')
  const shown = await layers.count()
  const alerts = await layers.last().locator('.zv-dialog button').count()
  if (shown <= layersBefore || alerts > 0) return []
  await visit.app.back()
  await visit.settle()
  // some pages are left by their arrow only
  const arrow = layers.last().getByRole('button', { name: '返回' }).first()
  if ((await layers.count()) === shown && (await arrow.isVisible())) {
    await arrow.click()
    await visit.settle()
  }
  return (await layers.count()) === shown ? ['there is no way back'] : []
}
