import type { ReactElement, ReactNode } from 'react'
import { expect, vi } from 'vitest'
import { QorRouter } from '../kit/navigation/qor_router'
import type { RouteArguments } from '../kit/navigation/qor_routes'
import { setHost } from '../host/current_host'
import { ZVConfirm } from '../kit/alerts/zv_confirm'
import { FakeServer } from './fake_server'
import { MemoryHost } from './memory_host'
import { zvNavigator } from '../kit/navigation/zv_navigator'
import { setSqliteEngine } from '../sql/sqlite_database'

const session = { authtoken: 'token-1', user: { id: 7, schoolId: 1 } }

/** What the way into the app asks for. */
const replies = {
  login: session,
  'token/refresh': session,
  confirmpolicy: null,
  terminfo: [],
  myinfo: { id: 7, schoolId: 1 },
  myschool: [],
  listbytypes: {},
  'course/list': [],
  modulepermission: {},
}

/** A device and a server that let every teacher in, and the home page on the stack. */
export class FakeSchool extends FakeServer {
  readonly device = new MemoryHost()

  constructor() {
    super()
    for (const [name, data] of Object.entries(replies)) this.reply(name, data)
    this.replyRaw('update.json', () => ({ update: false }))
    setHost(this.device)
    setSqliteEngine({ run: async () => [] })
    vi.stubGlobal('location', { href: 'https://school.test/' })
    vi.stubGlobal('window', { innerWidth: 390, innerHeight: 844 })
    // a screen's view is what it was opened with
    QorRouter.buildPage = (_name, routeArguments) => routeArguments as ReactNode
    for (const layer of zvNavigator.live) layer.close()
    void QorRouter.jumpToPageWithNavigator('/MyHomePage')
  }
}

/** What the user can reach, from the home page up. The alert on top goes by its title. */
export function stack(): string[] {
  return zvNavigator.live.map(({ options }) => options.name ?? ZVConfirm.shown?.title ?? '')
}

/** Answers the topmost dialog, which asks for more than a yes; for an alert there is `ZVConfirm.shown`. */
export function chooseInDialog(choice: unknown): void {
  const dialog = zvNavigator.top?.options.build() as ReactElement<{
    children: ReactElement<{ onConfirm: (choice: unknown) => void }>
  }>
  dialog.props.children.props.onConfirm(choice)
}

/** What the topmost screen was opened with. */
export function openedWith<N extends keyof RouteArguments>(name: N): RouteArguments[N] {
  expect(zvNavigator.top?.options.name).toBe(name)
  return zvNavigator.top?.options.build() as RouteArguments[N]
}
