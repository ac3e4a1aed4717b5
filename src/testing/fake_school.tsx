import type { ReactElement, ReactNode } from 'react'
import { expect, vi } from 'vitest'
import { QorRouter } from '../kit/navigation/qor_router'
import type { RouteArguments } from '../kit/navigation/qor_routes'
import { setHost } from '../host/current_host'
import { MemoryHost } from './memory_host'
import { zvNavigator } from '../kit/navigation/zv_navigator'
import { ZVNetConfig } from '../net/zv_net_config'
import { setSqliteEngine } from '../sql/sqlite_database'

type Reply = object | Promise<object>

const session = { authtoken: 'token-1', user: { id: 7 } }
const ok = (data: unknown = {}) => ({ code: 'SUCCESS', data })

/**
 * For tests: a device and a server that let every teacher in. Change `device` and `replies`, which
 * go by the last part of the address, to play another day.
 */
export class FakeSchool {
  readonly device = new MemoryHost()
  readonly asked: string[] = []
  readonly bodies: string[] = []
  readonly replies = new Map<string, Reply>([
    ['login', ok(session)],
    ['refresh', ok(session)],
    ['terminfo', ok([])],
    ['myinfo', ok({ id: 7 })],
    ['list', ok([])],
    ['update.json', { update: false }],
  ])

  constructor() {
    setHost(this.device)
    setSqliteEngine({ run: async () => [] })
    ZVNetConfig.instance.hostList = ['https://school.test/api/']
    vi.stubGlobal('location', { href: 'https://school.test/' })
    vi.stubGlobal('window', { innerWidth: 390, innerHeight: 844 })
    vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
      const name = new URL(url).pathname.split('/').at(-1) ?? ''
      this.asked.push(name)
      if (typeof body === 'string') this.bodies.push(body)
      const text = JSON.stringify(await (this.replies.get(name) ?? ok()))
      return { ok: true, text: async () => text, json: async () => JSON.parse(text) as unknown }
    })
    // a screen's view is what it was opened with
    QorRouter.buildPage = (_name, routeArguments) => routeArguments as ReactNode
    for (const layer of zvNavigator.live) layer.close()
    void QorRouter.jumpToPageWithNavigator('/MyHomePage')
  }

  /** The server answers this request when the returned function is called. */
  hold(name: string, reply: object = ok()): () => void {
    let answer: (() => void) | undefined
    this.replies.set(name, new Promise((resolve) => (answer = () => resolve(reply))))
    return () => answer?.()
  }
}

/** What the user can reach, from the home page up. Alerts go by their title or message. */
export function stack(): string[] {
  return zvNavigator.live.map(({ options }) => options.name ?? alertProps().title ?? '')
}

interface AlertProps {
  title?: string
  message?: string
  leftCallback?: () => void
  rightCallback?: () => void
}

/** What the topmost alert says and does. */
export function alertProps(): AlertProps {
  const dialog = zvNavigator.top?.options.build() as ReactElement<{
    children: ReactElement<AlertProps>
  }>
  return dialog.props.children.props
}

/** What the topmost screen was opened with. */
export function openedWith<N extends keyof RouteArguments>(name: N): RouteArguments[N] {
  expect(zvNavigator.top?.options.name).toBe(name)
  return zvNavigator.top?.options.build() as RouteArguments[N]
}

export function pressRight(): void {
  const { rightCallback } = alertProps()
  zvNavigator.top?.close()
  rightCallback?.()
}
