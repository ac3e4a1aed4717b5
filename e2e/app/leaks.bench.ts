import type { Browser, CDPSession, JSHandle, Page } from '@playwright/test'
import { startSandbox } from '../../sandbox/start_sandbox'
import type { AppInside } from '../../src/app/inspection'
import type { Bench, Figure } from '../bench/bench'
import { allowCamera, deviceOptions, launchBrowser, mediaFlags, phone } from '../browser'
import { App } from '../pages/app'
import type { Pictures } from '../pictures/pictures'
import { chooseRows, findRows, type Row } from '../rows'

const rounds = 20
const allowedGrowth = 0.1
const atOnce = 3

/** Machine code for what runs often would count as a tenth more heap, and is no leak. */
const noCompilers = '--js-flags=--no-turbofan --no-maglev --no-sparkplug'

type Way = Row<Pictures[string]>
type Holdings = Record<'heap' | 'nodes' | 'listeners', number>

interface Opened {
  name: string
  args: unknown
}

declare const window: Window & { opened: Opened[]; inside: AppInside; underWay: number }

export const bench: Bench = {
  // the ways of the pictures lead to the screens; `WAYS="marking/ login"` chooses among them
  'every screen twenty times': async () => {
    const words = process.env.WAYS?.split(' ') ?? []
    const ways = chooseRows(await findRows<Pictures[string]>('pictures'), words)
    const census = new Census(
      await launchBrowser([...Object.values(mediaFlags).flat(), noCompilers]),
    )
    const waiting = ways.filter(({ entry }) => entry.mode !== 'dev')
    const work = async () => {
      for (let way = waiting.shift(); way; way = waiting.shift()) await census.follow(way)
    }
    await Promise.all(Array.from({ length: atOnce }, work))
    await census.browser.close()
    return census.figures()
  },
}

/** How much more the app holds after the last round of each screen than after the first. */
class Census {
  readonly browser: Browser
  private readonly begun = new Set(['/TabPage'])
  private readonly counted = new Map<string, [first: Holdings, last: Holdings]>()
  private readonly failures: string[] = []

  constructor(browser: Browser) {
    this.browser = browser
  }

  /** Walks the way, and back: each screen on it that is new is reopened over the one below. */
  async follow({ feature, name, entry }: Way): Promise<void> {
    const sandbox = await startSandbox({ port: 0, mode: 'built' })
    const context = await this.browser.newContext(deviceOptions(phone))
    try {
      await allowCamera(context)
      const page = await context.newPage()
      page.setDefaultTimeout(15_000)
      await page.addInitScript('globalThis.__name = (named) => named')
      await page.addInitScript(watchApp)
      const app = new App(page, sandbox.url)
      await entry(app, sandbox)
      // the sandbox's host page is no screen of the app
      if (page.url().endsWith('/host')) return
      const inside = await app.inside()
      const screens = await inside.evaluate(() => window.opened.map((one) => one.name))
      for (const screen of new Set(screens.toReversed())) await this.count(page, inside, screen)
    } catch (error) {
      this.failures.push(`${feature}/${name}: ${String(error).split('\n')[0]}`)
    } finally {
      await context.close()
      await sandbox.close()
    }
  }

  figures(): Figure[] {
    const growths = (['heap', 'nodes', 'listeners'] as const).flatMap((what) => {
      const [worst, ...others] = [...this.counted]
        .map(([screen, [first, last]]) => ({ screen, from: first[what], to: last[what] }))
        .toSorted((one, other) => other.to / other.from - one.to / one.from)
        .map(({ screen, from, to }) => ({
          text: `${what} of ${screen}: ${from} → ${to}, ${(100 * (to / from - 1)).toFixed(1)}% (limit ${100 * allowedGrowth})`,
          isOverLimit: to > from * (1 + allowedGrowth),
        }))
      return worst ? [worst, ...others.filter(({ isOverLimit }) => isOverLimit)] : []
    })
    return [
      { text: `${this.counted.size} screens; of them grew most:` },
      ...growths,
      ...this.failures.map((text) => ({ text, isOverLimit: true })),
    ]
  }

  private async count(page: Page, inside: JSHandle<AppInside>, screen: string): Promise<void> {
    if (this.begun.has(screen)) return
    this.begun.add(screen)
    const devtools = await page.context().newCDPSession(page)
    await inside.evaluate(reopen, { screen, times: 1 })
    const first = await holdings(devtools)
    await inside.evaluate(reopen, { screen, times: rounds - 1 })
    this.counted.set(screen, [first, await holdings(devtools)])
  }
}

/** The heap in KB. */
async function holdings(devtools: CDPSession): Promise<Holdings> {
  // what the first one frees in the page is let go of by the second
  await devtools.send('HeapProfiler.collectGarbage')
  await devtools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devtools.send('Runtime.getHeapUsage')
  const { nodes, jsEventListeners } = await devtools.send('Memory.getDOMCounters')
  return { heap: Math.round(usedSize / 1000), nodes, listeners: jsEventListeners }
}

/** Runs in the page: notes which screens are opened with what, and counts the running requests. */
function watchApp(): void {
  window.opened = []
  window.underWay = 0
  const send = fetch
  window.fetch = (...request) => {
    window.underWay++
    return send(...request).finally(() => window.underWay--)
  }
  let inside: AppInside | undefined
  Object.defineProperty(window, 'inside', {
    get: () => inside,
    set: (app: AppInside) => {
      inside = app
      const build = app.QorRouter.buildPage
      app.QorRouter.buildPage = (name, args) => {
        window.opened = [...window.opened.filter((one) => one.name !== name), { name, args }]
        return build(name, args)
      }
    },
  })
}

/** Runs in the page: opens the screen as before, lets it load, and closes it. */
async function reopen({ QorRouter }: AppInside, job: { screen: string; times: number }) {
  const name = job.screen as '/TabPage'
  const args = window.opened.find((one) => one.name === name)?.args as undefined
  const close = () => {
    const layer = QorRouter.find(name)
    if (!layer) return
    QorRouter.popToPage(name)
    layer.close()
  }
  close()
  for (let round = 0; round < job.times; round++) {
    void QorRouter.jumpToPageWithNavigator(name, { arguments: args })
    for (let calm = 0, looks = 0; calm < 3 && looks < 100; looks++) {
      await new Promise((resolve) => setTimeout(resolve, 30))
      calm = window.underWay > 0 ? 0 : calm + 1
    }
    close()
  }
  // the way out, and what a screen has put off
  await new Promise((resolve) => setTimeout(resolve, 1200))
}
