import type { ReactNode } from 'react'
import { AccountLoginPage } from '../modules/login/account_login_page'
import { lazyPage } from './lazy_page'
import { MyHomePage } from './my_home_page'
import { NotOpenPage } from './not_open_page'
import { QorRouter } from './qor_router'
import { QorSystemUnusablePage } from './qor_system_unusable_page'
import { type RouteArguments, type RouteName, routeNames } from './route_names'

const QorCommonWeb = lazyPage(
  async () => (await import('../common/web/qor_common_web')).QorCommonWeb,
)
const ExamMarkingClassListPage = lazyPage(
  async () =>
    (await import('../modules/examMarking/pages/exam_marking_class_list_page'))
      .ExamMarkingClassListPage,
)
const MarkingPage = lazyPage(
  async () => (await import('../marking/pages/marking_page')).MarkingPage,
)
const TabPage = lazyPage(async () => (await import('./tab_page')).TabPage)

type Builders = {
  [N in RouteName]?: (
    routeArguments: N extends keyof RouteArguments ? RouteArguments[N] : unknown,
  ) => ReactNode
}

const builders: Builders = {
  '/MyHomePage': () => <MyHomePage />,
  '/QorSystemUnusablePage': () => <QorSystemUnusablePage />,
  '/TabPage': () => <TabPage />,
  '/AccountLoginPage': (routeArguments) => <AccountLoginPage {...routeArguments} />,
  '/ExamMarkingClassListPage': (routeArguments) => <ExamMarkingClassListPage {...routeArguments} />,
  '/MarkingPage': (routeArguments) => <MarkingPage {...routeArguments} />,
  '/QorCommonWeb': (routeArguments) => <QorCommonWeb {...routeArguments} />,
}

/** Fills the route table. */
export function configRouter(): void {
  for (const name of routeNames) {
    const build = builders[name] as ((routeArguments: unknown) => ReactNode) | undefined
    QorRouter.pageRouters.set(name, build ?? (() => <NotOpenPage />))
  }
}

/** Fetches the code of the screens that follow the start or the login. */
export function fetchLikelyPages(): void {
  const pages = [TabPage.fetchCode(), import('../modules/userCenter/user_center_page')]
  // what fails is fetched again when it is opened
  for (const page of pages) page.catch(() => {})
}
