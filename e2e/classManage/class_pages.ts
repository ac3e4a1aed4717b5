/*
 * Shared steps and locators for the class pages: the way to a class from an account, its student
 * rows, and the card of a position.
 */
import type { Locator } from '@playwright/test'
import { openRows } from '../pages/account'
import type { App } from '../pages/app'

/** She heads the second and the fifth class of 初一. */
export const headOfTwo = 'md_j01_english_1'

export async function openClass(app: App, name: string, account = headOfTwo): Promise<void> {
  await openRows(app, account, '班级管理')
  await app.screen.getByRole('button', { name }).click()
}

/**
 * Filtered by a label inside the students' rows, which keeps the heading row out.
 */
export function studentRows(app: App): Locator {
  return app.screen.getByRole('row').filter({ hasText: '校内准考证号' })
}

export function position(app: App, title: string): Locator {
  return app.screen.getByRole('region', { name: title })
}
