/*
 * Brings the class pages to the states that are to be pictured. They start from a signed-in
 * account; most open the same class, and the states about positions go on from one shared choice
 * of students.
 */
import { openRows } from '../pages/account'
import type { App } from '../pages/app'
import type { Pictures } from '../pictures/pictures'
import { openClass, position, studentRows } from './class_pages'

async function picker(app: App): Promise<void> {
  await openClass(app, '初一(5)班')
  await app.button('设置班级职务').click()
  await position(app, '学习委员').getByRole('button', { name: '编辑' }).click()
  // Counted from zero: the second, fourth and fifth students are ticked.
  for (const at of [1, 3, 4]) await app.screen.getByRole('checkbox').nth(at).click()
}

export const pictures: Pictures = {
  classes: (app) => openRows(app, 'manager', '班级管理'),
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
    // The search answers later than the key press, so a found row is awaited.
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
}
