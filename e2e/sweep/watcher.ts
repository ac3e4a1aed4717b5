import type { AppInside } from '../../src/app/inspection'
import type { RouteName } from '../../src/kit/navigation/qor_routes'

/** What the sweep knows inside the app's window. */
export interface Watcher {
  /** With what each route was last opened, and how many requests had gone out before. */
  opened: Map<RouteName, { args: unknown; asked: number }>
  /** The toasts that have shown, however briefly. */
  toasts: string[]
  /** The paths whose replies broke off. */
  lost: string[]
  /** Those for which a gateway had no answer. */
  missed: string[]
  /** Requests to the platform that are under way. */
  waiting: number
  /** When one last began or ended, or a layer came or went. */
  stirred: number
  /** The paths of all requests, oldest first. */
  asked: string[]
  /** The last thing tapped, and how many requests had gone out before. */
  tap?: { target: HTMLElement; asked: number }
}

export type WatchedWindow = Window & { watcher: Watcher; inside?: AppInside }
declare const window: WatchedWindow

/** Runs in every window before its own scripts, so it can use nothing from outside itself. */
export function watch(): void {
  if (!location.pathname.endsWith('/app.html')) return
  const watcher: Watcher = {
    opened: new Map(),
    toasts: [],
    lost: [],
    missed: [],
    waiting: 0,
    stirred: 0,
    asked: [],
  }
  window.watcher = watcher
  const stir = (waiting: number) => {
    watcher.waiting += waiting
    watcher.stirred = performance.now()
  }

  const send = window.fetch.bind(window)
  window.fetch = (address, options) => {
    const path = typeof address === 'string' ? /\/api\/([^?]*)/.exec(address)?.[1] : undefined
    if (!path) return send(address, options)
    watcher.asked.push(path)
    stir(1)
    const noteLoss = (reply: Response) => {
      if (reply.status === 504) watcher.missed.push(path)
      const read = reply.text.bind(reply)
      reply.text = () =>
        read().catch((error: unknown) => {
          watcher.lost.push(path)
          throw error
        })
      return reply
    }
    return send(address, options)
      .then(noteLoss)
      .finally(() => stir(-1))
  }

  let inside: AppInside | undefined
  Object.defineProperty(window, 'inside', {
    get: () => inside,
    set: (app: AppInside) => {
      inside = app
      const open = app.QorRouter.buildPage
      app.QorRouter.buildPage = (name, args) => {
        watcher.opened.set(name, { args, asked: watcher.asked.length })
        return open(name, args)
      }
    },
  })

  const noteTap = ({ target }: Event) => {
    const tapped = (target as Element).closest<HTMLElement>('button, [role]')
    if (tapped) watcher.tap = { target: tapped, asked: watcher.asked.length }
  }
  window.addEventListener('click', noteTap, true)

  new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes])) {
      if (!(node instanceof Element)) continue
      if (node.matches('.zv-toast-view__message')) watcher.toasts.push(node.textContent)
      if (node.matches('.zv-layer, link[rel=modulepreload]')) stir(0)
    }
  }).observe(document, { childList: true, subtree: true })
}
