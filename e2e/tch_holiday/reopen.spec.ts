/*
 * Tests of sending homework back to students, for a whole homework and for the modules of a
 * holiday topic. The steps run through the page, while the outcome is also read from the homework
 * stored at the school, since a label on a button doesn't prove that the server took the change.
 * Student numbers pick out the rows.
 */
import { expect, test } from '../fixtures'
import { openHolidayMarking } from '../pages/holiday_lists'
import {
  chooseClass,
  openTopicReopening,
  startAtHomeworkReopening,
  studentRow,
} from '../pages/reopen'

test('a class is changed during a slow load, sorted, and reopened as a whole', async ({
  app,
  school,
}) => {
  const name = '每日三题'
  await startAtHomeworkReopening(app, name)
  await app.shows('当前练习已开启补交，练习截止后，学生仍可进入提交，无需重开')
  // Held only after the first load, so that the request caught is the one that follows the
  // reopening.
  const slow = await school.hold('classstuscore')
  await studentRow(app, '01').getByRole('button', { name: '重开练习' }).click()
  await app.alert('再次提交后，需重新批改').getByRole('button', { name: '确认重开' }).click()
  await slow.reached()
  // The class is changed while the answer for the former one is still on its way.
  await chooseClass(app, '初二(3)班', '初二(4)班')
  await app.shows('99010220240901000003')
  // The late answer is let go once the new class is on show, and it must not replace those rows.
  await slow.release()

  await app.button('学号').click()
  const numbers = app.screen.getByRole('cell', { name: /^\d{20}$/ })
  // A list of patterns checks number and order at once: exactly three cells, sorted upwards.
  await expect(numbers).toHaveText([/01$/, /02$/, /03$/])
  await app.button('批量').click()
  await app.button('确认重开').click()
  await expect(app.button('已重开')).toHaveCount(5)
  const { students } = await school.storedHomework(name)
  const sentBack = students.filter(({ state }) => state === 'sentBack')
  // One student of the first class was sent back alone, then the five of the second as a batch.
  expect(sentBack.map(({ classId }) => classId)).toEqual([31077, ...Array(5).fill(31078)])
})

test('holiday modules: a newcomer is taken in, and a closed punch-in is opened for one more', async ({
  app,
  school,
}) => {
  await openHolidayMarking(app)
  await openTopicReopening(app, '专题五 整式的乘法', '配套练习')
  await app.shows('【配套】专题五 整式的乘法', '当前作业学生数据未同步，请手动同步')
  // Student 35 is missing until the lists are synchronised, which is what the next steps bring
  // about.
  await expect(studentRow(app, '35')).toHaveCount(0)
  await app.button('同步').click()
  await app.button('确认同步').click()
  await expect(studentRow(app, '35')).toHaveCount(1)
  await expect(app.button('同步')).toBeHidden()
  await app.back()
  // The page must be gone before the next topic is opened from the list behind it.
  await expect(app.text('学生姓名')).toHaveCount(0)

  const name = '专题七 每日计算打卡'
  await openTopicReopening(app, name, '打卡任务')
  await app.shows('当前练习未开启补交，练习截止后，未提交学生【重开练习】按钮高亮', '（未参与）')
  const { students } = await school.storedHomework(name)
  await studentRow(app, '35').getByRole('button', { name: '-' }).click()
  await app.alert('可继续进入练习提交作业').getByRole('button', { name: '确认重开' }).click()
  await expect(studentRow(app, '35')).toContainText('已重开')
  // 33 and 34 have missed the deadline, and are passed over
  const sentBack = students[3]?.name
  // The hand-ins run one after the other. The first falls to the student at index 3, the second to
  // index 34, which is number 35, counted from 1.
  expect([await school.handIn(name), await school.handIn(name)]).toEqual([
    sentBack,
    students[34]?.name,
  ])
})
