import type { RouteName } from '../../src/kit/navigation/qor_routes'
import type { Visit } from './visit'
import type { WatchedWindow } from './watcher'

declare const window: WatchedWindow

/** A short way to open again what a picture's long way has led to. */
export interface Entrance {
  /** Pictures that show the same thing share it. */
  name: string
  /** The requests that go wrong; "" stands for all. */
  paths: string[]
  /** Those after its first, which a failure of all would keep from being sent or noticed. */
  later: string[]
  leave: () => Promise<unknown>
  enter: () => Promise<unknown>
}

/** What a start needs before it shows the home view. */
const ofSession = /^(usercenter|basicdata)\//

/** To the sheet or alert on top, if it has asked for something, and to the page below it. */
export async function entrancesOf(visit: Visit): Promise<Entrance[]> {
  const { route, isCovered, sinceTap, asked } = await visit.frame.evaluate(() => {
    const { watcher } = window
    const page = [...document.querySelectorAll<HTMLElement>('.zv-layer--page[data-route]')].at(-1)
    const { tap } = watcher
    return {
      route: page?.dataset['route'] as RouteName | undefined,
      isCovered: page?.inert,
      sinceTap: tap && page?.contains(tap.target) ? watcher.asked.slice(tap.asked) : [],
      asked: watcher.asked,
    }
  })
  const sheet = isCovered && sinceTap.length > 0 ? [await byTap(visit, sinceTap)] : []
  if (route === '/TabPage') return [...sheet, ...(await byTab(visit, asked))]
  return route ? [...sheet, await byRoute(visit, route)] : sheet
}

async function byTap({ frame }: Visit, asked: string[]): Promise<Entrance> {
  const page = await frame.evaluateHandle(() => window.watcher.tap?.target.closest('.zv-layer'))
  return {
    name: `the sheet of ${asked[0]}`,
    paths: [''],
    later: [...new Set(asked)].slice(1),
    leave: () =>
      page.evaluate((layer) =>
        window.inside?.QorRouter.popToPage(layer?.getAttribute('data-route') as RouteName),
      ),
    enter: () => frame.evaluate(() => window.watcher.tap?.target.click()),
  }
}

async function byRoute({ frame }: Visit, route: RouteName): Promise<Entrance> {
  const name = route as '/TabPage'
  const args = await frame.evaluateHandle((name) => window.watcher.opened.get(name)?.args, name)
  const asked = await frame.evaluate(
    (name) => window.watcher.asked.slice(window.watcher.opened.get(name)?.asked),
    name,
  )
  return {
    name,
    paths: [''],
    later: [...new Set(asked)].slice(1),
    leave: () =>
      frame.evaluate((name) => {
        const router = window.inside?.QorRouter
        if (router?.find(name)) router.popToPage(name)
        router?.find(name)?.close()
      }, name),
    enter: () =>
      args.evaluate((args, name) => {
        void window.inside?.QorRouter.jumpToPageWithNavigator(name, { arguments: args as never })
      }, name),
  }
}

/** A tab of the home view loads once, so the app is started anew. */
async function byTab(visit: Visit, asked: string[]): Promise<Entrance[]> {
  const bar = visit.frame.locator('[role=tablist]', { hasText: '个人中心' })
  const paths = [...new Set(asked)].filter((path) => !ofSession.test(path))
  if ((await bar.count()) === 0) return []
  const tab = (await bar.locator('[aria-selected=true]').innerText()).replace(/[\d+\s]/g, '')
  const enter = async () => {
    await visit.app.reload()
    // the reload has brought a new frame
    await visit.frame.getByRole('tab', { name: tab }).last().click()
  }
  return [{ name: `the tab ${tab}`, paths, later: [], leave: async () => {}, enter }]
}
