/*
 * Steps for marking homework: from the start to a task's overview, on to a waiting student, then a
 * voice remark or a stroke on the photo. `worksOf` looks at the sandbox's state instead of the
 * screen, to compare what was stored.
 */
import { expect, type Locator } from '@playwright/test'
import { moduleOf } from '../../sandbox/homework/homework'
import type { Sandbox } from '../../sandbox/start_sandbox'
import type { App } from './app'
import { openOverview } from './homework_list'

export const reading = '数学阅读：《九章算术》选读'
export const punchIn = '错题整理打卡'

export async function startAtDetail(app: App, name: string): Promise<void> {
  await app.startAt('练习批改')
  await openOverview(app, name)
}

export function rows(app: App, section: '待批改' | '已批改'): Locator {
  const buttons = app.screen.getByRole('region', { name: section }).getByRole('button')
  // Drops a button that carries the section's own name, so that `nth(0)` is the first student.
  return buttons.filter({ hasNotText: section })
}

/** Opens a student who waits, and answers the name. */
export async function correct(app: App, place = 0): Promise<string> {
  const row = rows(app, '待批改').nth(place)
  // The name is the first line of the row, and has to be read before the tap leaves the list.
  const [name = ''] = (await row.innerText()).split('\n')
  await row.click()
  await app.shows(`${name}的作业`, '教师评语')
  return name
}

export async function recordVoice(app: App): Promise<void> {
  await app.button('录制语音').click()
  await app.text('点击录音').click()
  // The name matches only from 00:01 to 00:09, so the tap waits for at least one recorded second.
  await app.screen.getByRole('button', { name: /结束录音 00:0[1-9]/ }).click()
  await expect(app.screen.getByRole('dialog')).toHaveCount(0)
}

/** On the drawing page, which may still be loading its photo. */
export async function drawStroke(app: App): Promise<void> {
  await app.button('画笔').click()
  await app.screen.locator('.zv-white-board__image').first().waitFor()
  const { height = 0, width = 0 } = app.page.viewportSize() ?? {}
  // On a screen of 400 by 800 the finger goes from x = 120 to 280 at y = 370.
  await app.swipe(height / 2 - 30, width * 0.3, width * 0.7)
}

export function worksOf({ state }: Sandbox, name: string) {
  const homework = state.homework.all.find((one) => one.name === name)
  // An unknown name gives an empty list, not an error.
  return homework ? moduleOf(homework).works : []
}
