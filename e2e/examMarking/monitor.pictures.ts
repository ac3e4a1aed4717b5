/*
 * Opens the monitor of an exam and walks on to each state to be pictured. The helpers stack up:
 * some open the monitor on a tab, others go one level deeper from there, and the entries add the
 * last taps. The joint exam is followed by question and teacher, the monthly exam class by class.
 */
import type { App } from '../pages/app'
import { card, jointExam, monthlyExam, openMonitor, rows } from '../pages/exam_monitor'
import type { Pictures } from '../pictures/pictures'

const teachers = (app: App) => openMonitor(app, jointExam, { tab: '教师进度' })
const quality = (app: App) => openMonitor(app, jointExam, { tab: '质量监控' })

/**
 * place counts from 0, so 7 opens the eighth row. The text 阅卷老师 tells that the detail has replaced
 * the list.
 */
async function question(app: App, place: number): Promise<void> {
  await openMonitor(app, jointExam)
  await rows(app).nth(place).click()
  await app.shows('阅卷老师')
}

async function oneClass(app: App): Promise<void> {
  await openMonitor(app, monthlyExam)
  await app.button('查看进度').nth(2).click()
  await app.shows('未阅')
  await app.hasArrived()
}

/**
 * Needs a tab with the named button to be open already; it opens no monitor itself.
 */
async function chart(app: App, name: string): Promise<void> {
  await app.button(name).click()
  await app.shows('教师已阅数')
}

export const pictures: Pictures = {
  questions: (app) => openMonitor(app, jointExam),
  teachers,
  quality,
  question_grid: async (app) => {
    await quality(app)
    await app.button('全部题目').click()
    await app.button('16').click()
    await app.shows('全体平均')
    // Once 16 is chosen, the button that read 全部题目 reads 16. This tap, kept to the tab panel,
    // opens the choice again with 16 as the current question.
    await app.screen.getByRole('tabpanel').getByRole('button', { name: '16' }).click()
  },
  rules: async (app) => {
    await openMonitor(app, jointExam)
    await app.button('阅卷异常判定规则设置').click()
    await app.shows('确定')
  },
  question_detail: (app) => question(app, 7),
  question_bars: async (app) => {
    await question(app, 0)
    await app.tab('柱状图').click()
  },
  teacher_detail: async (app) => {
    await teachers(app)
    await app.button('明细').nth(2).click()
    await app.shows('产生仲裁率')
  },
  review_detail: async (app) => {
    await quality(app)
    await card(app, '16').getByRole('button', { name: '明细' }).click()
    await app.shows('姓名')
  },
  teacher_chart: async (app) => {
    await teachers(app)
    await chart(app, '教师进度柱状图')
  },
  question_chart: async (app) => {
    await quality(app)
    await chart(app, '各题进度柱状图')
  },
  classes: (app) => openMonitor(app, monthlyExam),
  class_teacher: async (app) => {
    await openMonitor(app, monthlyExam, { tab: '教师进度' })
    await app.button('详细').last().click()
  },
  class_question: async (app) => {
    await oneClass(app)
    await rows(app).first().click()
  },
  class_quality: async (app) => {
    await oneClass(app)
    await app.tab('阅卷监控').click()
  },
}
