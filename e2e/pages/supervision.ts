/*
 * Leads from the joint exam's monitor to what can be done for one teacher, and finds the controls
 * there. `supervise` ends once the monitor's tab is hidden, so that later steps don't meet the
 * monitor's own buttons.
 */
import { expect, type Locator } from '@playwright/test'
import type { Sandbox } from '../../sandbox/start_sandbox'
import type { App } from './app'
import { jointExam, openMonitor, rows } from './exam_monitor'
import { tap } from './touch'

export function teacherOf({ state }: Sandbox, username: string) {
  const teacher = state.accounts.find((one) => one.username === username)
  if (!teacher) throw new Error(`There is no ${username}`)
  return teacher
}

/** From the start, through the joint exam's monitor, to what a teacher's row offers. */
export async function supervise(app: App, teacher: string, action: '指派' | '抽样'): Promise<void> {
  await openMonitor(app, jointExam, { tab: '教师进度' })
  await tap(rows(app).filter({ hasText: teacher }), action)
  await expect(app.tab('教师进度')).toBeHidden()
}

export function starting(app: App, text: string): Locator {
  // `text` becomes part of a pattern, so characters such as brackets keep their special meaning.
  return app.screen.getByRole('button', { name: new RegExp(`^${text}`) })
}

/** `opener`: how the button begins that opens the questions. */
export async function chooseQuestion(app: App, opener: string, number: string): Promise<void> {
  await starting(app, opener).click()
  await app.button(number).click()
  // A button with the same number may stay outside the dialog; `and` limits the wait to the one
  // inside, which goes when the dialog does.
  await app
    .button(number)
    .and(app.screen.getByRole('dialog').locator('*'))
    .waitFor({ state: 'detached' })
}

export function countOf(app: App, teacher: string): Locator {
  return app.screen.getByRole('group', { name: teacher }).getByRole('textbox')
}
