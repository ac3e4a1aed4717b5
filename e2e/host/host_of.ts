import type { JSHandle } from '@playwright/test'
import type { Host } from '../../src/host/host'
import type { App } from '../pages/app'

/** What the open app runs on, in its own page. Needs `test.use({ mode: 'dev' })`. */
export async function hostOf(app: App): Promise<JSHandle<Host>> {
  await app.alert('隐私政策').waitFor()
  const frame = app.page.frames()[1]
  if (!frame) throw new Error('The device has no frame for the app.')
  const host = await frame.evaluateHandle(
    "import('/src/host/current_host.ts').then((module) => module.host())",
  )
  return host as JSHandle<Host>
}
