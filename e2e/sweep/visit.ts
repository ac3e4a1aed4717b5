import type { Frame } from '@playwright/test'
import axe from 'axe-core'
import type { App } from '../pages/app'
import { faintTexts } from './contrast'
import { mislabelled } from './labels'
import type { WatchedWindow } from './watcher'

declare const window: WatchedWindow & { axe: typeof axe }

const leftOvers = /.{0,12}(undefined|null|NaN|Infinity|Invalid Date|\[object |1970).{0,12}/g
const waits = '.zv-loading-view, .zv-layer:not([inert]) .zv-ring'

/** Looks at what the app shows. Each check answers with its findings. */
export class Visit {
  readonly app: App

  constructor(app: App) {
    this.app = app
  }

  /** The app's window, which on the host's page lies one frame deeper. */
  get frame(): Frame {
    const frame = this.app.page.frames().find((one) => one.url().includes('/app.html'))
    if (!frame) throw new Error('The device has no frame for the app.')
    return frame
  }

  /** Completes when the layers have arrived and no reply is awaited; a held one is given up on. */
  async settle(calm = 400): Promise<void> {
    await this.frame.evaluate(() => void (window.watcher.stirred = performance.now()))
    await this.comesTrue(
      (calm) =>
        window.watcher.waiting === 0 &&
        performance.now() - window.watcher.stirred > calm &&
        !document.querySelector('.zv-layer--opening, .zv-layer--closing, .zv-layer--replaced') &&
        document.querySelector('.zv-layer:not([inert])')?.childElementCount !== 0,
      calm,
    )
  }

  async comesTrue(condition: (value: number) => unknown, value = 0): Promise<boolean> {
    const waited = this.frame.waitForFunction(condition, value, { polling: 40, timeout: 8000 })
    return waited.then(
      () => true,
      () => false,
    )
  }

  async texts(): Promise<string[]> {
    const text = await this.frame.evaluate(() => document.body.innerText)
    const found = [...new Set(text.match(leftOvers))].slice(0, 3).map((one) => `shows "${one}"`)
    return text.includes('页面出现错误') ? [...found, 'the screen has crashed'] : found
  }

  /** What was reported since the last call. */
  console(expected?: RegExp): string[] {
    const errors = new Set(this.app.errors.splice(0).filter((error) => !expected?.test(error)))
    return [...errors].map((error) => `console: ${error.slice(0, 200)}`)
  }

  async waits(timeout = 8000): Promise<string[]> {
    const shown = this.frame.locator(waits).filter({ visible: true }).first()
    const gone = shown.waitFor({ state: 'hidden', timeout })
    return gone.then(
      () => [],
      () => ['the overlay or a ring stays'],
    )
  }

  /** Foreign pages in frames are left out. */
  async accessibility(): Promise<string[]> {
    await this.frame.evaluate(axe.source)
    const violations = await this.frame.evaluate(async () => {
      const options = { iframes: false, preload: false, elementRef: true }
      // what is closed or out of use is faint on purpose
      const isDimmed = (one?: Element | null): boolean =>
        !!one && (Number(getComputedStyle(one).opacity) < 1 || isDimmed(one.parentElement))
      // under the toasts' clear sheet, axe-core can't tell the contrast of any text
      const toasts = document.querySelector<HTMLElement>('.zv-toast-view')
      toasts?.style.setProperty('display', 'none')
      const { violations } = await window.axe.run({ ...options, resultTypes: ['violations'] })
      toasts?.style.removeProperty('display')
      return violations.map(({ id, impact, nodes }) => ({
        id,
        impact,
        nodes: nodes
          .filter(({ element }) => id !== 'color-contrast' || !isDimmed(element))
          .map((node) => ({
            ...node,
            label: node.element?.ariaLabel ?? '',
            texts: String(node.element?.innerText),
          })),
      }))
    })
    return violations
      .filter(({ impact }) => impact === 'critical' || impact === 'serious')
      .flatMap(({ id, nodes }) => {
        if (id === 'color-contrast') return faintTexts(nodes)
        const meant = id === 'label-content-name-mismatch' ? mislabelled(nodes) : nodes
        return meant.length > 0
          ? `axe ${id} (${meant.length}): ${meant[0]?.html.slice(0, 160)}`
          : []
      })
  }
}
