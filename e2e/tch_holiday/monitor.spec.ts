/*
 * Follows the monitor pages of ordinary homework and of topics against a sandbox school whose data
 * the tests read and change. Within a test the steps build on each other: counts expected late
 * come from the hand-in, the marking or the synchronising done before.
 */
import { expect, test } from '../fixtures'
import { chooseTabs, loaded, openMonitor, rowOf, startAtTopicMonitor } from './monitor_pages'

test('a hand-in and its marking show in every tab, and a slow class is overtaken', async ({
  app,
  school,
}) => {
  const name = '每日三题'
  const cells = (text: string) => rowOf(app, text).getByRole('cell')
  await app.startAt('练习批改')
  // Dropped before the page opens, so that its first load is the one that fails and the reload
  // button is needed.
  await school.drop('monitoring/info')
  await openMonitor(app, name)
  await app.shows('加载失败')
  await app.button('重新加载').click()
  await expect(cells('(3)班')).toHaveText(['(3)班', '35', '35', '1', '29', '5'])

  const student = await school.handIn(name)
  await school.markHomework(name, { by: 'teacher', seq: 2, count: 4 })
  await chooseTabs(app, '批改')
  await expect(cells('初二(3)班')).toHaveText(['初二(3)班', '4', '14', '查看'])
  await chooseTabs(app, '按人')
  await expect(cells('林晓岚')).toHaveText(['1', '林晓岚', '4', '29', '查看'])
  await loaded(app)
  await app.button('查看').click()
  const lines = app.alert('题号').getByRole('cell')
  // Three cells for each question: its number, the marked, the unmarked. The 4 markings of
  // question 2 leave 7 of its 11; 0+4+0 and 11+7+11 give the 4 and 29 in the student's row.
  await expect(lines).toHaveText(['1', '0', '11', '2', '4', '7', '3', '0', '11'])
  await app.button('关闭').click()

  await chooseTabs(app, '答题')
  await expect(rowOf(app, student)).toContainText('(已提交)')
  await app.button('提交时间').click()
  await app.button('提交时间').click()
  await expect(app.screen.getByRole('row').nth(1)).toContainText(student)
  // The reply for class 3 is held back until class 4 shows its five. Let go late, it must not
  // replace them.
  const slow = await school.hold('student/list')
  await app.button('答题用时').click()
  await slow.reached()
  await app.button('初二(3)班').click()
  await app.button('初二(4)班').click()
  await expect(app.text('(已提交)')).toHaveCount(5)
  await slow.release()
  await expect(app.text('(已提交)')).toHaveCount(5)
  const asked = await school.requests('student/list')
  // A list of another length would fail too, so these are all the requests. The last two, one for
  // each class, show that the chosen order outlives a change of class.
  expect(asked.map(({ params }) => params)).toMatchObject(
    ['', 'SUBMIT_DATETIME', 'SUBMIT_DATETIME_DESC', 'ANSWER_TIME', 'ANSWER_TIME'].map(
      (sortType) => ({ sortType }),
    ),
  )

  await chooseTabs(app, '在线')
  // The hand-in has moved one student from the fourth cell to the last: 1, 29 and 5 have become 0,
  // 29 and 6, which still make 35.
  await expect(cells('(3)班')).toHaveText(['(3)班', '35', '35', '0', '29', '6'])
  await app.swipe(500, 340, 40)
  await app.shows('按班')
  // the swipe has come to rest
  await expect(app.screen.getByRole('tabpanel', { name: '在线' })).toBeHidden()

  for (const width of [1280, 390, 360]) {
    await app.page.setViewportSize({ width, height: 720 })
    const page = app.screen.getByRole('tabpanel', { name: '批改' })
    await expect.poll(() => page.boundingBox()).toMatchObject({ x: 0, width })
  }
})

test('every module of a topic is visited, down to evaluations and sittings', async ({
  app,
  school,
}) => {
  const name = '专题一 分式方程及其应用'
  const { students } = await school.storedHomework(name, { type: 'SCHEDULING' })
  const [waiting = '', , , sentBack = ''] = students.map((one) => one.name)
  await startAtTopicMonitor(app, name)
  await app.shows('已提交人数：待批改+已批改等级+需修正的学生数', '(3)班')
  await chooseTabs(app, '提交')
  await expect(rowOf(app, waiting)).toContainText('(已提交)')
  await chooseTabs(app, '作答')
  await rowOf(app, '91.18%').click()
  await expect(rowOf(app, waiting)).toContainText('已提交待批改')
  await expect(rowOf(app, sentBack)).toContainText('已提交待修正')
  await app.shows('未参与')
  await app.button('评价概况').click()
  await app.shows('未提交（共2人）', '已提交待批改（共21人）', '已提交待修正（共1人）')
  await app.button('关闭').click()
  // The back key is meant for the page, so the alert has to be gone first.
  await expect(app.alert('未提交')).toHaveCount(0)
  await app.back()

  await chooseTabs(app, '配套', '批改(按人)')
  await app.shows('林晓岚')
  await chooseTabs(app, '批改(按班)')
  await app.shows('初二(4)班')
  await chooseTabs(app, '答题', '视频')
  await rowOf(app, '97.1%').click()
  await app.shows('（未参与）')
  await expect(rowOf(app, '（未观看）').getByRole('button')).toBeDisabled()
  await rowOf(app, '3').getByRole('button', { name: '详情' }).click()
  await expect(app.alert('的观看记录').getByRole('row')).toHaveCount(4)
  // Visiting all those tabs must ask this just once.
  expect(await school.requests('checkRequireSyncStudents')).toHaveLength(1)
})

test('a newcomer is counted once the students are synchronised', async ({ app }) => {
  await startAtTopicMonitor(app, '专题五 整式的乘法')
  // A locator looks its cell up anew at each use, so this one also reads the count after the list
  // has changed.
  const inScope = rowOf(app, '(3)班').getByRole('cell').nth(2)
  await expect(inScope).toHaveText('34')
  await app.button('同步').click()
  await app.button('确认同步').click()
  await expect(inScope).toHaveText('35')
  await expect(app.button('同步')).toBeHidden()
})
