import type { App } from './app'

export const openTask = '初二年级假期巩固作业'

export async function openHolidayMarking(app: App): Promise<void> {
  await app.startAt('练习批改')
  await app.button(openTask).click()
  await app.text('专题一 分式方程及其应用').waitFor()
}

export async function openHolidayTasks(app: App): Promise<void> {
  await app.startAt('个人中心')
  await app.button('假期作业').click()
  await app.button(openTask).waitFor()
}

export async function searchTopics(app: App, word: string): Promise<void> {
  await app.button('输入专题名称').click()
  await app.screen.getByRole('searchbox').fill(word)
  await app.screen.getByRole('searchbox').press('Enter')
}

/** Of 错题整理打卡 in 初二(3)班. */
export async function openAiCheck(app: App): Promise<void> {
  await app.openRoute('/TchAiCheckListPage', { homeworkId: '1846302517742000007', classId: 31077 })
  await app.button('详情').first().waitFor()
}
