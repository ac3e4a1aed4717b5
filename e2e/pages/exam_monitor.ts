import type { Locator } from '@playwright/test'
import type { App } from './app'
import { openExamEntry } from './exam_list'

export const jointExam = '两校期末模拟联考'
export const monthlyExam = /初二数学\d+月月考/

/** From the start to the monitor of an exam, and on to one of its tabs. */
export async function openMonitor(
  app: App,
  exam: string | RegExp,
  { tab, account }: { tab?: string; account?: string } = {},
): Promise<void> {
  await app.startAt('考试阅卷', account)
  await openExamEntry(app, exam, '阅卷监控')
  await rows(app).first().waitFor()
  await app.hasArrived()
  if (tab) await app.tab(tab).click()
}

/** The rows of the tables in sight, without their headers. */
export function rows(app: App): Locator {
  return app.screen
    .getByRole('row')
    .filter({ hasNotText: /^(题号|姓名|班级|已阅\/总量|阅卷老师学校)/ })
}

/** The quality card of a question or a teacher. */
export function card(app: App, title: string): Locator {
  return app.screen.getByRole('listitem').filter({ hasText: new RegExp(`^${title}\\D`) })
}
