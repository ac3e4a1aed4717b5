import type { Locator } from '@playwright/test'
import type { Sandbox } from '../../sandbox/start_sandbox'
import type { App } from './app'

const exam_paper_id = 52_900

/** A marker of the joint exam, as the monitor names one to the pages that it opens. */
export function jointMarker({ state }: Sandbox, username: string) {
  const teacher = state.accounts.find((one) => one.username === username)
  if (!teacher) throw new Error(`There is no ${username}`)
  return { exam_paper_id, teacher_id: teacher.id, teacher_name: teacher.name }
}

export async function openAssign(app: App, sandbox: Sandbox, username: string): Promise<void> {
  await app.start()
  await app.openRoute('/AssignPage', {
    ...jointMarker(sandbox, username),
    course_code: 'J_MATH',
    school_name: '云澜市明德中学',
    need_select_question: true,
  })
}

export async function openSample(app: App, sandbox: Sandbox, username: string): Promise<void> {
  await app.start()
  await app.openRoute('/SamplePage', { ...jointMarker(sandbox, username), marked_count: 40 })
}

export function starting(app: App, text: string): Locator {
  return app.screen.getByRole('button', { name: new RegExp(`^${text}`) })
}

/** `opener`: how the button begins that opens the questions. */
export async function chooseQuestion(app: App, opener: string, number: string): Promise<void> {
  await starting(app, opener).click()
  await app.button(number).click()
}

export function countOf(app: App, teacher: string): Locator {
  return app.screen.getByRole('group', { name: teacher }).getByRole('textbox')
}
