import type { Locator } from '@playwright/test'
import type { App } from './app'

/** Opens the card of an exam in the list, which shows already, and taps one of its entries. */
export async function openExamEntry(
  app: App,
  title: string | RegExp,
  entry: string,
): Promise<void> {
  const head = app.screen.getByRole('button', { name: title })
  if ((await head.getAttribute('aria-pressed')) !== 'true') await head.click()
  await head.locator('..').getByRole('button', { name: entry, exact: true }).click()
  await app.hasArrived()
}

export function classCard(app: App, name: string): Locator {
  return app.screen.getByRole('region', { name, exact: true })
}

/** The heads of the cards that show. */
export function cards(app: App): Locator {
  return app.screen.getByRole('button', { name: /\d{4}-\d\d-\d\d/ })
}

/** In the lists of the analyses and of the audit: folds a card out, and taps one of its entries. */
export async function openEntry(app: App, title: string | RegExp, entry: string): Promise<void> {
  const head = cards(app).filter({ hasText: title })
  if ((await head.getAttribute('aria-pressed')) === 'false') await head.click()
  await head.locator('..').getByRole('button', { name: entry }).click()
}
