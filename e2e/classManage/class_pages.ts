import type { Locator } from '@playwright/test'
import type { App } from '../pages/app'
import { cards } from '../pages/exam_list'

/** She heads the second and the fifth class of 初一. */
export const headOfTwo = 'md_j01_english_1'

/** Folds a card out, and taps one of its entries. */
export async function openEntry(app: App, title: string | RegExp, entry: string): Promise<void> {
  const head = cards(app).filter({ hasText: title })
  if ((await head.getAttribute('aria-pressed')) === 'false') await head.click()
  await head.locator('..').getByRole('button', { name: entry }).click()
}

export async function openFromUserCenter(app: App, entry: string, account: string): Promise<void> {
  await app.startAt('个人中心', account)
  await app.button(entry).click()
}

export async function openClass(app: App, name: string, account = headOfTwo): Promise<void> {
  await openFromUserCenter(app, '班级管理', account)
  await app.screen.getByRole('button', { name }).click()
}

export function studentRows(app: App): Locator {
  return app.screen.getByRole('row').filter({ hasText: '校内准考证号' })
}

export function position(app: App, title: string): Locator {
  return app.screen.getByRole('region', { name: title })
}
