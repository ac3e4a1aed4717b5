import { test as base } from '@playwright/test'
import { SandboxControl } from '../sandbox/control_client'
import { type Sandbox, startSandbox } from '../sandbox/start_sandbox'
import {
  allowCamera,
  deviceOptions,
  launchBrowser,
  mediaFlags,
  openBrowser,
  phone,
  type Size,
} from './browser'
import { App } from './pages/app'

export { expect } from '@playwright/test'
export { mediaFlags, openBrowser, phone, tablet } from './browser'

interface Fixtures {
  /** The window: `test.use({ size: tablet })`. */
  size: Size
  /** How the sandbox serves the app: as it is built, or from its sources with React's checks. */
  mode: 'built' | 'dev'
  /** Where the device keeps its data. `disk`, for tests of storage, costs a browser of its own. */
  profile: 'memory' | 'disk'
  sandbox: Sandbox
  /** Plays the server's part: delays, refusals, other devices. */
  school: SandboxControl
  app: App
}

interface WorkerFixtures {
  /** At the top of a spec: `test.use({ browserFlags: mediaFlags.camera })`. */
  browserFlags: readonly string[]
}

/**
 * Every test has a school and a device of its own, so that all run side by side; the tests of one
 * worker share the browser. A test in which the app reports an error on the console fails.
 */
export const test = base.extend<Fixtures, WorkerFixtures>({
  size: [phone, { option: true }],
  mode: ['built', { option: true }],
  profile: ['memory', { option: true }],
  browserFlags: [[], { option: true, scope: 'worker' }],
  browser: [
    async ({ browserFlags }, use) => {
      const browser = await launchBrowser(browserFlags)
      await use(browser)
      await browser.close()
    },
    { scope: 'worker' },
  ],
  sandbox: async ({ mode }, use) => {
    const sandbox = await startSandbox({
      port: 0,
      mode,
      isOther: process.env['SCHOOL'] === 'other',
    })
    await use(sandbox)
    await sandbox.close()
  },
  school: async ({ sandbox }, use) => use(new SandboxControl(sandbox.controlUrl)),
  context: async ({ browser, browserFlags, size, profile }, use) => {
    const own = profile === 'disk' ? await openBrowser(size, { flags: browserFlags }) : undefined
    const context = own?.context ?? (await browser.newContext(deviceOptions(size)))
    if (mediaFlags.camera.every((flag) => browserFlags.includes(flag))) await allowCamera(context)
    await use(context)
    await (own ?? context).close()
  },
  page: async ({ context }, use) => use(context.pages()[0] ?? (await context.newPage())),
  app: async ({ page, sandbox }, use) => {
    const app = new App(page, sandbox.url)
    await use(app)
    if (app.errors.length > 0) throw new Error(`The app reported:\n${app.errors.join('\n')}`)
  },
})
