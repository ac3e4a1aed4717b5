import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { test as base, type BrowserContext, chromium } from '@playwright/test'
import { SandboxControl } from '../sandbox/control_client'
import { startSandbox } from '../sandbox/start_sandbox'
import { findBrowser } from '../scripts/prepare.mjs'
import { App } from './pages/app'

export { expect } from '@playwright/test'

export const phone = { width: 390, height: 844 }
export const tablet = { width: 1280, height: 800 }

interface Fixtures {
  /** The window: `test.use({ size: tablet })`. */
  size: { width: number; height: number }
  /** How the sandbox serves the app: as it is built, or from its sources with React's checks. */
  mode: 'built' | 'dev'
  sandbox: Awaited<ReturnType<typeof startSandbox>>
  /** Plays the server's part: delays, refusals, other devices. */
  school: SandboxControl
  app: App
}

/**
 * Every test has a school and a browser profile of its own, so that all run side by side. A test
 * in which the app reports an error on the console fails.
 */
export const test = base.extend<Fixtures>({
  size: [phone, { option: true }],
  mode: ['built', { option: true }],
  sandbox: async ({ mode }, use) => {
    const sandbox = await startSandbox({ port: 0, mode })
    await use(sandbox)
    await sandbox.close()
  },
  school: async ({ sandbox }, use) => use(new SandboxControl(sandbox.controlUrl)),
  context: async ({ size }, use) => {
    const { context, close } = await openBrowser(size)
    await use(context)
    await close()
  },
  page: async ({ context }, use) => use(context.pages()[0] ?? (await context.newPage())),
  app: async ({ page, sandbox }, use) => {
    const app = new App(page, sandbox.url)
    await use(app)
    if (app.errors.length > 0) throw new Error(`The app reported:\n${app.errors.join('\n')}`)
  },
})

/** A browser with an empty profile on the disk: private files are slow in an incognito window. */
export async function openBrowser(
  size: { width: number; height: number },
  options: { deviceScaleFactor?: number } = {},
): Promise<{ context: BrowserContext; close: () => Promise<void> }> {
  const folder = mkdtempSync(join(tmpdir(), 'profile-'))
  const context = await chromium.launchPersistentContext(folder, {
    executablePath: findBrowser() ?? 'chromium',
    viewport: size,
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    args: ['--disable-background-networking', '--disable-component-update', '--disable-sync'],
    ...options,
  })
  const close = async () => {
    await context.close()
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 })
  }
  return { context, close }
}
