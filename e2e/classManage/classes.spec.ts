/*
 * Tests the class pages against the sandbox school: editing and searching students, resetting a
 * password, loading in pages, and giving positions. Requests are held to see the app while it
 * waits, and dropped to see how it recovers. A hold or drop has to be set before the tap or scroll
 * that sends the request. What was saved is checked on the screen, and for the password in the
 * sandbox's own state.
 */
import { isPassword } from '../../sandbox/school/password'
import { expect, test } from '../fixtures'
import { tapUntil } from '../pages/touch'
import { openClass, position, studentRows } from './class_pages'

test('a student is edited in the search and gets a new password', async ({
  app,
  school,
  sandbox,
}) => {
  // The third student of the class, which is why the number field holds 03 below. This is the
  // sandbox's own object, so later changes to it can be seen here.
  const student = sandbox.state.classorgs.find(({ name }) => name === '(5)班')?.students[2]
  if (!student) throw new Error('nobody')
  await openClass(app, '初一(5)班')
  await expect(studentRows(app)).toHaveCount(60)
  await app.button('输入学生姓名或手机号码搜索').click()
  await app.screen.getByRole('searchbox').fill(student.name)
  await app.screen.getByRole('searchbox').press('Enter')
  await expect(studentRows(app)).toHaveCount(1)
  await app.button('修改').click()
  const number = app.screen.getByLabel('学号:')
  await expect(number).toHaveValue('03')
  await number.press('End')
  await number.press('Backspace')
  await expect(number).toHaveValue('')
  // Typed key by key, so that the field can judge each character. Of "0a758" the row shows 75 in
  // the end: the leading zero, the letter and the 8 are gone.
  await number.pressSequentially('0a758')
  await app.screen.getByLabel('县市准考证号:').fill('YL20260075')
  await app.screen.getByLabel('校内准考证号:').fill('20260075')
  // Holds the answer back, so that the disabled button can be seen before the saving is done.
  const slow = await school.hold('editstuuserinfo')
  await app.button('保存').click()
  await expect(app.button('保存')).toBeDisabled()
  await slow.release()
  await app.shows('修改成功')
  // Leaves the search; the full list has to show the edited values as well.
  await app.button('取消').click()
  await expect(studentRows(app)).toHaveCount(60)
  const row = studentRows(app).filter({ hasText: student.username })
  await expect(row).toContainText('校内准考证号: 20260075县市准考证号: YL20260075')
  await expect(row.getByRole('cell').nth(1)).toHaveText('75')

  await row.getByRole('button', { name: '重置密码' }).click()
  await app
    .alert(`将${student.name}的密码重置为用户账号?`)
    .getByRole('button', { name: '重置' })
    .click()
  await app.shows('重置成功')
  // Read after the reset from the same student object. A missing password fails too, as the whole
  // expression has to be true.
  expect(student.password && isPassword(student.username, student.password)).toBe(true)

  // a colleague's class, whose second page fails once
  await app.button('初一(5)班').click()
  await app.button('启航班').click()
  await expect(app.screen.getByRole('columnheader')).toHaveCount(3)
  // In a class that is not hers the table has three columns, and positions cannot be given.
  await expect(app.button('设置班级职务')).toHaveCount(0)
  await expect(studentRows(app)).toHaveCount(60)
  // Set before the scroll, because reaching the last row asks for the next students.
  await school.drop('classorg/student')
  await studentRows(app).last().scrollIntoViewIfNeeded()
  await expect(app.button('加载失败')).toBeAttached()
  // The failure must not cost the 60 rows already there. A tap on the message then brings the
  // other 40.
  await expect(studentRows(app)).toHaveCount(60)
  await app.button('加载失败').click()
  await expect(studentRows(app)).toHaveCount(100)
  await app.button('启航班').click()
  await app.button('初一(7)班').click()
  await app.shows('此班级暂时没有学生')
})

test('the head of two classes gives positions in the second of them', async ({ app, school }) => {
  await openClass(app, '初一(5)班')
  const holders = await school.hold('GET usercenter/teacher/classorg/positions')
  await app.button('设置班级职务').click()
  const card = position(app, '数学课代表')
  // Editing has to wait until the present holders are known.
  await expect(card.getByRole('button', { name: '编辑' })).toBeDisabled()
  await holders.release()
  await school.drop('GET usercenter/teacher/classorg/student')
  await card.getByRole('button', { name: '编辑' }).click()
  await app.button('重新加载').click()

  const students = app.screen.getByRole('checkbox')
  const ticked = app.screen.getByRole('checkbox', { checked: true })
  await expect(students).toHaveCount(60)
  await expect(app.button('确定')).toBeDisabled()
  // Index 20 is the student numbered 21 in the full list.
  const name = await students.nth(20).locator('> span').nth(1).innerText()
  await students.nth(0).click()
  await students.nth(1).click()
  await app.screen.getByRole('searchbox').fill(name)
  // The numbers count the rows on show: the search leaves this student as 01, and after clearing
  // it is 21 again.
  await app.screen.getByRole('checkbox', { name: `01 ${name}` }).click()
  await app.button('清除').click()
  await expect(ticked).toHaveText([/^01/, /^02/, /^21/])
  await app.button('详细').click()
  await app.button('移除').first().click()
  // Three were ticked and the first is removed, so 02 and 21 remain.
  await app.alert('已选：2 人').getByRole('button', { name: '确定' }).click()

  // With every attempt failing, the app cannot know whether the school has the change, and its
  // message says just that.
  await school.drop('POST usercenter/teacher/classorg/positions', { every: true })
  await app.button('确定').click()
  await app.shows('可能已提交，请稍后确认')
  await school.recover()
  // The choice outlives the failure, so it can be sent again as it is.
  await expect(ticked).toHaveCount(2)
  await tapUntil(app.button('确定'), card)
  await expect(card.getByRole('listitem')).toHaveText([/./, name])

  await card.getByRole('button', { name: '清空' }).click()
  await app.alert('是否确认清空').getByRole('button', { name: '确定' }).click()
  await expect(card.getByRole('listitem')).toHaveCount(0)
  await app.button('初一(5)班').click()
  // The menu here offers the two classes she heads, not the colleagues' classes that the first
  // test could choose.
  await expect(app.screen.getByRole('menuitemradio')).toHaveText(['初一(2)班', '初一(5)班'])
})
