import { quietly } from '../host/services/lazy_service'
import { QorRouter } from '../kit/navigation/qor_router'
import type { RouteName } from '../kit/navigation/qor_routes'
import { AccountLoginPage } from '../modules/login/account_login_page'
import { fetchAhead } from './fetch_ahead'
import { lazyPage } from './lazy_page'
import { MyHomePage } from './my_home_page'
import { QorSystemUnusablePage } from './qor_system_unusable_page'
import type { Page } from './route_table'

declare module '../kit/navigation/qor_routes' {
  interface Routes {
    '/MyHomePage': Route
    '/QorSystemUnusablePage': Route
    '/TabPage': Route
  }
}

const TabPage = lazyPage(async () => (await import('./tab_page')).TabPage)

// the table is fetched too, so that the first download does not grow with the number of screens
const fetchTable = () => import('./route_table').catch(quietly)

/** The screens of the start, and all that have been opened or fetched since. */
const pages = new Map<RouteName, Page & { fetchCode?: () => Promise<void> }>([
  ['/MyHomePage', MyHomePage],
  ['/QorSystemUnusablePage', QorSystemUnusablePage],
  ['/AccountLoginPage', AccountLoginPage as Page],
  ['/TabPage', TabPage],
])

/** Tells the router how a name becomes a screen. */
export function configRouter(): void {
  QorRouter.buildPage = (name, args) => {
    const Page = pageOf(name)
    return <Page args={args} />
  }
  QorRouter.fetchCode = (names) => void fetchAhead(names, (name) => pageOf(name).fetchCode?.())
}

function pageOf(name: RouteName) {
  const known = pages.get(name)
  if (known) return known
  const Page = lazyPage<{ args: unknown }>(
    async () => (await fetchTable()).fetchPage(name),
    () => void fetchTable().then(({ nextOf }) => QorRouter.fetchCode(nextOf(name))),
  )
  pages.set(name, Page)
  return Page
}

/** Fetches the code of the screens that follow the start or the login. */
export function fetchLikelyPages(): void {
  // what fails is fetched again when it is opened
  void Promise.allSettled([TabPage.fetchCode(), fetchTable()])
}
