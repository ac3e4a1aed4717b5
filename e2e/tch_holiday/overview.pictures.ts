/*
 * Opens a homework's overview from the tab 练习批改 and goes on to each state that is to be pictured.
 */
import type { App } from '../pages/app'
import { chooseMarkingWay, openOverview } from '../pages/homework_list'
import type { Pictures } from '../pictures/pictures'

async function overviewOf(app: App, name: string): Promise<void> {
  await app.startAt('练习批改')
  await openOverview(app, name)
}

export const pictures: Pictures = {
  by_question: (app) => overviewOf(app, '分式方程课后练习'),
  by_student: async (app) => {
    await overviewOf(app, '分式方程课后练习')
    await chooseMarkingWay(app, '按人批改')
    await app.screen.getByRole('button', { name: '待批改' }).click()
  },
  quota: (app) => overviewOf(app, '初二数学统一练习（四）'),
  missing: async (app) => {
    await overviewOf(app, '数学拓展：一题多解')
    // The label holds the count, so the click finds its button only while 41 are missing.
    await app.button('未提交 41 人').click()
  },
}
