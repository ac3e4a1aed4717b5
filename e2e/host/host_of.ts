import type { JSHandle } from '@playwright/test'
import type { Host } from '../../src/host/host'
import type { App } from '../pages/app'

/** What the app runs on, in its own page, at a first start. */
export async function hostOf(app: App): Promise<JSHandle<Host>> {
  await app.alert('隐私政策').waitFor()
  return (await app.inside()).evaluateHandle(({ host }) => host())
}
