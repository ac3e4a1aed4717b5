/*
 * Opens the pages for reopening homework and picks classes and students on them. Classwork and
 * exercises go through the list as a teacher would, while topics jump straight to their route. The
 * two that wait for a first cell return only once the table has content.
 */
import type { Locator } from '@playwright/test'
import type { SandboxControl } from '../../sandbox/control_client'
import type { App } from '../pages/app'
import { chooseOfClasswork, firstClasswork } from '../pages/classwork_list'
import { holidayTaskId, scrollToHomework } from '../pages/homework_list'

export async function startAtClassworkReopening(app: App): Promise<void> {
  await app.startAt('作业批改')
  await chooseOfClasswork(app, firstClasswork, '重开作业')
  await chooseClass(app, '(2)班', '(3)班')
}

export async function startAtHomeworkReopening(app: App, name: string): Promise<void> {
  await app.startAt('练习批改')
  await (await scrollToHomework(app, name)).getByRole('button', { name: '重开练习' }).click()
  await app.screen.getByRole('cell').first().waitFor()
}

export async function openTopicReopening(
  app: App,
  school: SandboxControl,
  name: string,
  type: 'EXERCISES' | 'SCHEDULING',
): Promise<void> {
  // The marking type alone picks the page: EXERCISES leads to the online one, SCHEDULING to the
  // schedule one.
  const route =
    type === 'EXERCISES'
      ? '/HolidayOnlineOrFreelyReopenPage'
      : '/HolidayScheduleOrReadingReopenPage'
  await app.openRoute(route, {
    homework_id: (await school.storedHomework(name)).id,
    homework_name: name,
    holiday_task_id: holidayTaskId,
    marking_type: type,
  })
  await app.screen.getByRole('cell').first().waitFor()
}

/**
 * `shown` must be the class that the button bears at the moment, since clicking it is what offers
 * `other`.
 */
export async function chooseClass(app: App, shown: string, other: string): Promise<void> {
  await app.button(shown).click()
  await app.button(other).click()
}

export function studentRow(app: App, text: string): Locator {
  // Exact, so that a row with 12 is not found when 1 is asked for.
  return app.screen.getByRole('row').filter({ has: app.page.getByText(text, { exact: true }) })
}
