// What is done on one screen shows on the lists behind it, without a pull or a restart.
import { expect, test } from '../fixtures'
import { byQuestion, card, openAudit } from '../holidayHomework/video_pages'
import { write } from '../pages/account'
import { holidayTopic, startAtTasks, tapTaskEntry, taskCard } from '../pages/ask_lists'
import { correct } from '../pages/correcting'
import { openExamEntry } from '../pages/exam_list'
import { chooseOfTopic, openHolidayMarking, searchTopics } from '../pages/holiday_lists'
import { homeworkCard } from '../pages/homework_list'

test('a finished exam says so on its card, which stays unfolded', async ({ app, school }) => {
  const leader = 'md_j02_chinese_2'
  await app.startAt('考试阅卷', leader)
  const title = /综合素养测评/
  await openExamEntry(app, title, '结束考试/公布成绩')
  await expect(app.tab('考试阅卷')).toBeHidden()
  // The id is a BigInt because it lies above 9007199254740991, the largest integer up to which a
  // number is exact; as a plain number its last digits would be rounded.
  const finish = { exampaperId: 1846302517741000001n, publicType: 'TEACHER' }
  // The scores are published by a call beside the app, so no tap in the app tells the card of it.
  await school.call(leader, 'PUT', 'examcenter/teacher/stuscorepublish/publish', finish)
  await app.back()
  // `pressed: true` finds the card's head only while it is unfolded, so a card that folded up on
  // the way back fails here too.
  const head = app.screen.getByRole('button', { name: title, pressed: true })
  await expect(head).toHaveClass(/--finished/)
})

test('a corrected punch-in leaves the counts of the search and of the topics', async ({ app }) => {
  await openHolidayMarking(app)
  const entry = homeworkCard(app, holidayTopic).getByRole('button', { name: '批改（' })
  await expect(entry).toHaveText('批改（106）')
  await searchTopics(app, '及其应用')
  await chooseOfTopic(app, holidayTopic, '批改', '打卡任务')
  const name = await correct(app)
  await app.button('A').click()
  await app.button('完成批改').click()
  await expect(app.text(`${name}的作业`)).toHaveCount(0)
  await app.back()
  // The screen in between has to be there again before the next step back, or both could fall on
  // the same screen.
  await app.button('AI检查').waitFor()
  await app.back()
  await expect(entry).toHaveText('批改（105）')
  await app.back()
  await expect(app.screen.getByRole('searchbox')).toHaveCount(0)
  // The locator is looked up anew, so the same entry is now read in the list of topics below the
  // search.
  await expect(entry).toHaveText('批改（105）')
})

test('an answer task counts a new announcement', async ({ app }) => {
  await startAtTasks(app)
  await tapTaskEntry(app, holidayTopic, '公告（3）')
  await app.button('发布公告').click()
  await write(app, '明晚七点答疑', 1)
  await app.button('发布').click()
  await expect(app.screen.getByRole('article')).toHaveCount(4)
  await app.back()
  await expect(taskCard(app, holidayTopic)).toContainText('公告（4）')
})

test('a plan counts a video that has passed', async ({ app }) => {
  await openAudit(app)
  const plan = app.screen.getByRole('button', { name: byQuestion })
  await expect(plan).toContainText('12/6/6')
  await plan.click()
  await card(app, '变式训练').click()
  await app.button('通过').click()
  await app.button('确定').click()
  await expect(card(app, '变式训练')).toContainText('通过')
  await app.back()
  // One video has moved from the third number to the second: 6 + 1 = 7 and 6 - 1 = 5, while the 12
  // stays.
  await expect(plan).toContainText('12/7/5')
})

test('another role and another school show under the other tabs', async ({ app }) => {
  await app.startAt('个人中心')
  await app.button('普通教师').click()
  await app.chooseFromWheel('年级组长')
  await app.button('年级组长').waitFor()
  await app.tab('学情分析').click()
  await app.tab('赋分').click()
  await expect(app.screen.getByText('区域联考').first()).toBeVisible()

  await app.tab('个人中心').click()
  await app.button('切换学校').click()
  await app.chooseFromWheel('云澜市青禾实验学校')
  await app.tab('练习批改').click()
  await app.shows('一元一次方程课后练习')
  // A count of zero would also hold on an empty list, so the other school's card is waited for
  // first.
  await expect(app.text('分式方程课后练习')).toHaveCount(0)
})
