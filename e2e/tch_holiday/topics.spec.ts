/*
 * Tests that follow a teacher through the holiday topics: to marking, reopening, problem papers,
 * videos, materials and the AI check. Most steps leave the list and come back to it, so a test has
 * to see the former page gone, or its own target there, before it goes on. Some tests also set the
 * page's clock or let requests fail, to reach states that depend on time or on a broken
 * connection. Waits for a request or response are set up before the click that causes it.
 */
import { expect, test } from '../fixtures'
import {
  chooseOfTopic,
  openHolidayMarking,
  openTask,
  searchTopics,
  startAtAiCheck,
} from '../pages/holiday_lists'
import { homeworkCard, scrollToHomework } from '../pages/homework_list'
import { Player } from '../pages/player'
import { tapUntil } from '../pages/touch'

test('from the topics to marking, reopening and problem papers; filter and search', async ({
  app,
}) => {
  await openHolidayMarking(app)
  // The name matches as a part of the button's label, so a longer label such as '批改 暂未发布' would
  // also answer to '批改'. The card of the topic keeps the search from reaching its neighbours.
  const entry = (topic: string, name: string) =>
    homeworkCard(app, topic).getByRole('button', { name })
  await entry('专题二 一次函数', '批改').click()
  await app.alert('专题二').getByRole('button', { name: '课前练习 (0)' }).click()
  await app.shows('本次练习已结束批改，如需重开请联系备课组长')
  await app.alert('专题二').getByRole('button', { name: '课后练习' }).click()
  await app.shows('课后练习批改情况')
  await app.back()
  await entry('专题一 分式方程及其应用', '重开练习').click()
  await app.button('打卡任务').click()
  await app.shows('批量')
  await app.back()
  // Waiting begins before the click, or a quick answer could pass unseen.
  const problems = app.page.waitForResponse(/homework\/exception/)
  await entry('专题一 分式方程及其应用', '问题卷处理（12）').click()
  await problems
  await app.back()
  await scrollToHomework(app, '专题十一 平行四边形预习')
  await expect(entry('专题十一 平行四边形预习', '批改 暂未发布')).toBeDisabled()

  // With the clock on 31 July the date wheel begins at day 31, which is what makes the change to
  // June worth testing.
  await app.page.clock.setFixedTime('2026-07-31T15:00:00+08:00')
  await app.button('筛选').click()
  await app.screen.getByRole('radio', { name: '英语' }).check()
  await app.button('开始日期').click()
  // June has no 31st
  const wheel = app.alert('选择开始日期')
  await wheel.getByText('6月', { exact: true }).tap()
  await wheel.getByRole('button', { name: '确定' }).click()
  await app.shows('2026.06.30')
  // The number is the first moment of 30 June 2026 at UTC+8, in milliseconds. The closing `$` also
  // demands that nothing follows the start date in the address.
  const filtered = app.page.waitForRequest(/subjectCode=ENGLISH&videoStartDatetime=1782748800000$/)
  await app.alert('视频开播日期').getByRole('button', { name: '确定' }).click()
  await filtered
  await expect(app.text('专题二 一次函数')).toHaveCount(0)
  await app.shows('专题八 英语书信写作')

  await searchTopics(app, '数学家')
  await entry('专题三 数学家的故事', '重开练习').click()
  await app.shows('批量')
})

test('the topics of a holiday task; a video that was drawn before its start is asked for after it', async ({
  app,
  school,
}) => {
  await school.drop('listshelvedtask')
  await app.startAt('个人中心')
  await app.button('假期作业').click()
  await app.button('重新加载').click()
  // A task that isn't open yet leads nowhere: the list is still there for the click on `openTask`
  // below.
  await app.button('初一升初二衔接作业 暂未开放').click()
  await school.drop('holidayTask/homework/list')
  await app.button(openTask).click()
  await app.button('重新加载').click()
  await app.button('筛选').click()
  await app.screen.getByRole('radio', { name: '英语' }).check()
  // Cancelling must throw the choice of English away, which shows when the filter is opened again
  // with all subjects checked.
  await app.button('取消').click()
  // The button is held down for a second, and the filter has to open all the same.
  await app.button('筛选').click({ delay: 1000 })
  await expect(app.screen.getByRole('radio', { name: '全部科目' })).toBeChecked()
  await app.screen.getByRole('radio', { name: '资料' }).check()
  await app.button('确定').click()
  await app.shows('专题十一 平行四边形预习', '没有更多数据了')
  await expect(app.text('专题二 一次函数')).toHaveCount(0)

  await searchTopics(app, '勾股')
  const video = homeworkCard(app, '专题十 勾股定理预习').getByRole('button', { name: '开播' })
  await video.click()
  // Before the start the page turns the click down by itself and doesn't ask the server.
  expect(await school.requests('studentholidayvideo/info')).toEqual([])
  // Only the page's clock jumps a week ahead. The page now takes the video for started and asks,
  // and the refusal comes from the server.
  await app.page.clock.setFixedTime(Date.now() + 7 * 24 * 3600_000)
  // the school's own clock has not moved
  await tapUntil(video, app.text('当前时间不可观看'))
})

test('a topic leads to its video and its materials, and a reading to its correction and monitor', async ({
  app,
}) => {
  const [first, reading] = ['专题一 分式方程及其应用', '专题三 数学家的故事']
  // Waits for the page, goes back, and waits until its text is gone. Without the last wait the
  // next choice could still fall on the page that is leaving.
  const leave = async (text: string) => {
    await app.shows(text)
    await app.back()
    await expect(app.text(text)).toHaveCount(0)
  }
  await openHolidayMarking(app)
  await chooseOfTopic(app, first, '观看视频')
  await new Player(app).plays('fractions')
  await leave('专题总复习')
  await chooseOfTopic(app, first, '下载资料')
  await leave('打卡任务资料')
  await chooseOfTopic(app, reading, '批改')
  await leave('朗读要求')
  await chooseOfTopic(app, reading, '作业监控')
  await leave('作业情况')
})

test('the AI check: one student, a refused batch, and marks that cover their frames', async ({
  app,
  school,
}) => {
  await startAtAiCheck(app)
  await app.button('检查').first().click()
  await app.button('我知道了').click()
  await app.button('检查作业').click()
  await app.shows('已提交检查')
  // The work just handed to the check has no result to open yet; it gets one when the machine is
  // advanced below.
  await expect(app.button('详情').nth(2)).toBeDisabled()
  await school.drop('aiCheck')
  await app.button('批量检查').click()
  await app.alert('个学生进行作业检查').getByRole('button', { name: '批量检查' }).click()
  await app.shows('检查失败')

  await school.advanceMachine()
  await app.back()
  // the present class, chosen again, shows who has handed in meanwhile
  const renewal = await school.hold('getScheduleOrReadingDetail')
  await app.screen.getByRole('button', { name: /班$/ }).click()
  await app.screen.getByRole('menuitemradio', { checked: true }).click()
  // That the request arrives is the proof that choosing the same class loads it again; the answer
  // itself can then go on at once.
  await renewal.reached()
  await renewal.release()
  await school.refuse('getScheduleAIStuList', { code: 'FAILURE', msg: '服务繁忙' })
  // The tap is repeated until the failed load shows, as a single tap may come too early.
  await tapUntil(app.button('AI检查'), app.button('重新加载'))
  await app.button('重新加载').click()
  // The third photo is blocked before the details open, so that its first load fails.
  await app.page.route('**/3.jpg', (route) => route.abort())
  await app.button('详情').nth(2).click()
  await app.shows('1/3')
  await app.text('图片加载失败，点击重试').waitFor()
  // From here the photo can be loaded, but the page shows it only after the tap on the retry text
  // below.
  await app.page.unrouteAll()
  for (const number of [2, 3]) {
    // A swipe may not be taken, so it is tried again until the counter shows the wanted photo.
    await expect(async () => {
      await app.swipe(400, 350, 30)
      await expect(app.text(`${number}/3`)).toBeVisible({ timeout: 3000 })
    }).toPass()
  }
  await app.text('图片加载失败，点击重试').click()
  const photos = app.screen.getByAltText('作业照片')
  await expect(photos).toHaveCount(3)
  for (const photo of await photos.all()) {
    // Measures in the page where the first mark lies, in pixels of the photo itself, so the result
    // doesn't depend on the size of the screen. A photo 1600 wide shown at 400 has a scale of 4,
    // and a mark 250 from its left edge comes out at 1000.
    const firstMark = await photo.evaluate((image: HTMLImageElement) => {
      // Without a mark beside it the image is measured against itself, which gives offsets of 0
      // and fails the comparison below.
      const [whole, mark] = [image, image.nextElementSibling ?? image].map((one) =>
        one.getBoundingClientRect(),
      ) as [DOMRect, DOMRect]
      const scale = image.naturalWidth / whole.width
      return [
        image.naturalWidth,
        (mark.x - whole.x) * scale,
        (mark.y - whole.y) * scale,
        mark.height * scale,
      ].map(Math.round)
    })
    // The width of the photo, then the left edge, top and height of the mark.
    expect(firstMark).toEqual([1600, 1000, 334, 68])
  }
})
