/*
 * Walks through the video library in a single test, from paging over filter and search to playing.
 * The steps build on each other: tab, filter and search page stay as the step before left them.
 * `school` holds or refuses answers and keeps the requests, so that the test checks both what is
 * shown and what was asked for.
 */
import { expect, test } from '../fixtures'
import { Player } from '../pages/player'
import { openLibrary, option, search, videoRows } from './explanation_pages'

const list = 'teacher_video_list'

test('explanations are paged, filtered, searched and played', async ({ app, school }) => {
  const lastSent = async () => (await school.requests(list)).at(-1)?.params
  const tab = (name: string) => app.screen.getByRole('tab', { name, exact: true })
  await openLibrary(app)
  await app.shows('共 21 个视频')
  await videoRows(app).last().scrollIntoViewIfNeeded()
  // With all 21 rows present the request for the further page has been recorded, so `lastSent` can
  // be read without polling.
  await expect(videoRows(app)).toHaveCount(21)
  expect(await lastSent()).toMatchObject({ pageNum: 2, grade: null, subject: '', classId: '' })

  // The answer for one tab is held until the next tab has its own. Released late, it must not
  // replace the five rows that are shown by then.
  const late = await school.hold(list)
  await tab('作业').click()
  await late.reached()
  await app.shows('共 0 个视频')
  await tab('练习').click()
  await app.shows('共 5 个视频')
  await late.release()
  await expect(videoRows(app).filter({ hasText: '讲评2（' })).toHaveCount(1)

  // a cancelled choice is forgotten, and the oldest year has no semesters
  await app.button('筛选').click()
  await app.button('上一学年').click()
  await expect(app.button('上一学年')).toBeDisabled()
  await app.button('取消').click()
  await expect(app.text('学年：')).toHaveCount(0)
  await school.refuse('gradeandsubjectbyroles', { code: 'FAILURE', msg: '请稍后再试' })
  await app.button('筛选').click()
  await app.button('重新加载').click()
  await option(app, '初二').check()
  await option(app, '(3)班').check()
  await option(app, '数学').check()
  await app.button('确定').click()
  // The click returns before the request need be recorded, hence the poll.
  await expect
    .poll(lastSent)
    .toMatchObject({ grade: 'J02', subject: 'MATH', classId: expect.any(Number) })

  await tab('考试').click()
  await app.button('搜索').click()
  await app.shows('暂无内容')
  // Held before the search starts, so that the notice is seen to vanish while the answer is still
  // outstanding.
  const first = await school.hold(list)
  await search(app, '综合素养')
  await first.reached()
  await expect(app.text('暂无内容')).toHaveCount(0)
  await first.release()
  await expect(videoRows(app)).toHaveCount(5)
  expect(await lastSent()).toMatchObject({ source: 'EXAM_CENTER', gradeCode: '', pageSize: 10 })
  await videoRows(app)
    .filter({ hasText: '第13题-2（' })
    .filter({ hasText: '初二 · 数学' })
    .last()
    .click()
  await new Player(app).plays('clips/')
})
