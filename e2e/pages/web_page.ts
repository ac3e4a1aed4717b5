import type { FrameLocator } from '@playwright/test'
import type { App } from './app'

/** The web page that the app shows under this title. */
export function webPage(app: App, title: string): FrameLocator {
  return app.screen.frameLocator(`iframe[title="${title}"]`)
}

/** The sandbox's page with a button for all that a page can ask of the app. */
export async function openTrialPage(app: App): Promise<FrameLocator> {
  await app.hostOpens('平台网页')
  const page = webPage(app, '平台网页')
  await page.getByText('明德中学 · 林晓岚').waitFor()
  return page
}
