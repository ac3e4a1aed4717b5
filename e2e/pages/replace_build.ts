import type { Page } from '@playwright/test'

/** The server has another build: of this one it has no file any more. */
export async function replaceBuild(page: Page): Promise<void> {
  await page.route('**/assets/*', (route) => route.fulfill({ status: 404 }))
  await page.route('**/app.html', async (route) => {
    const reply = await route.fetch()
    const body = (await reply.text()).replace('assets/app-', 'assets/app-new-')
    await route.fulfill({ response: reply, body })
  })
}
