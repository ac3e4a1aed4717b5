import type { CDPSession, Frame, Page } from '@playwright/test'
import { SandboxControl } from '../sandbox/control_client'
import type { SandboxState } from '../sandbox/school/sandbox_state'
import { startSandbox } from '../sandbox/start_sandbox'
import { mediaFlags, openBrowser, tablet } from './browser'
import { App } from './pages/app'

/** A school and a tablet that has just been switched on, for the benchmark and the storm. */
export interface Rig {
  app: App
  school: SandboxControl
  state: SandboxState
  page: Page
  devtools: CDPSession
  /** The sandbox's. */
  address: string
}

export async function withRig<T>(
  deviceScaleFactor: number,
  use: (rig: Rig) => Promise<T>,
): Promise<T> {
  const sandbox = await startSandbox({ port: 0, mode: 'built' })
  const { context, close } = await openBrowser(tablet, {
    deviceScaleFactor,
    flags: Object.values(mediaFlags).flat(),
  })
  try {
    const page = context.pages()[0] ?? (await context.newPage())
    // the loader of these files names functions with it, also those that run in the page
    await page.addInitScript('globalThis.__name = (named) => named')
    const devtools = await context.newCDPSession(page)
    const school = new SandboxControl(sandbox.controlUrl)
    return await use({
      app: new App(page, sandbox.url),
      school,
      state: sandbox.state,
      page,
      devtools,
      address: sandbox.url,
    })
  } finally {
    await close()
    await sandbox.close()
  }
}

/** Where the app runs. */
export function appFrame(page: Page): Frame {
  const frame = page.frames()[1]
  if (!frame) throw new Error('The device has no frame for the app.')
  return frame
}
