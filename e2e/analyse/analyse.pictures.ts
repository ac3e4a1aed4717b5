import type { App } from '../pages/app'
import { cards } from '../pages/exam_list'
import type { Pictures } from '../pictures/pictures'
import { webPage } from '../pages/web_page'
import {
  openClass,
  openEntry,
  openFromUserCenter,
  position,
  studentRows,
} from '../classManage/class_pages'

const list = (kind: string, account?: string) => async (app: App) => {
  await app.start(account)
  await app.tab(kind).first().click()
  await cards(app).first().waitFor()
}

const audit = (app: App) => openFromUserCenter(app, '资源审核', 'manager')

async function picker(app: App): Promise<void> {
  await openClass(app, '初一(5)班')
  await app.button('设置班级职务').click()
  await position(app, '学习委员').getByRole('button', { name: '编辑' }).click()
  for (const at of [1, 3, 4]) await app.screen.getByRole('checkbox').nth(at).click()
}

export const pictures: Pictures = {
  exams: list('测验'),
  homework: list('练习'),
  classwork: list('作业'),
  combined: list('组合'),
  level_score_chooser: async (app) => {
    await list('赋分', 'manager')(app)
    await openEntry(app, '区域联考', '班级分析')
  },
  page: async (app) => {
    await app.start()
    await openEntry(app, '综合素养测评', '班级分析')
    await webPage(app, '网页').getByText('成绩分布').waitFor()
  },
  classes: (app) => openFromUserCenter(app, '班级管理', 'manager'),
  students: (app) => openClass(app, '初一(5)班'),
  student_edit: async (app) => {
    await openClass(app, '初一(5)班')
    await app.button('修改').first().click()
  },
  student_search: async (app) => {
    await openClass(app, '初一(5)班')
    await app.button('输入学生姓名或手机号码搜索').click()
    await app.screen.getByRole('searchbox').fill('子')
    await app.screen.getByRole('searchbox').press('Enter')
    await studentRows(app).first().waitFor()
  },
  positions: async (app) => {
    await picker(app)
    await app.button('确定').click()
    await app.screen.getByRole('listitem').first().waitFor()
  },
  student_picker: picker,
  student_picker_choice: async (app) => {
    await picker(app)
    await app.button('详细').click()
  },
  resource_audit: audit,
  subject_chooser: async (app) => {
    await audit(app)
    await openEntry(app, '综合素养测评', '年级推题')
  },
  recommend_summary: async (app) => {
    await audit(app)
    await openEntry(app, '综合素养测评', '推题汇总')
  },
  recommend_page: async (app) => {
    await audit(app)
    await openEntry(app, '错题组合', '班级推题')
    await webPage(app, '网页').getByText('推题情况').waitFor()
  },
}
