/*
 * Follows one search page through overlapping, continued and failed searches, with a fake server
 * whose rows are named after the request that fetched them.
 */
import { expect, test } from 'vitest'
import { FakeSchool } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { HolidayHomeworkSearchPageState } from './holiday_homework_search_page_state'

test('only the newest search counts, and later pages go on with it', async () => {
  const school = new FakeSchool()
  const state = new HolidayHomeworkSearchPageState(3)
  state.open(screenLife().signal)
  const search = (keyword: string) => {
    state.setKeyword(keyword)
    return state.results.search()
  }
  const names = () => state.results.rows.map(({ name }) => name)
  // This empty reply is held back until answerLate is called, after the second search has ended.
  // If it counted, it would empty the list.
  const answerLate = school.replyLate('homework/list', { dataList: [], totalCount: 0 })
  void search('分式')
  // The first request must have been sent before the reply is replaced, or it would get the new
  // one.
  await expect.poll(() => school.requests('homework/list')).toHaveLength(1)
  // The name joins the keyword and the page, so page 1 of 函数 gives the row 函数,1.
  school.reply('homework/list', ({ nameLike, pageNum }) => ({
    dataList: [
      {
        homeworkId: Number(pageNum),
        name: ([nameLike, pageNum] as string[]).join(),
        course: 'MATH',
      },
    ],
    totalCount: 3,
  }))
  await search('函数')
  await answerLate()
  // A changed but unsubmitted keyword must not leak into the next page: the second row is still
  // 函数,2.
  state.setKeyword('函')
  await state.results.loadMore()
  expect(names()).toEqual(['函数,1', '函数,2'])

  // A failed search for the same word keeps both rows, while a failed one for another word leaves
  // none, since the old rows don't match it.
  school.cut('homework/list')
  await search('函数')
  expect(names()).toHaveLength(2)
  await search('方程')
  expect(names()).toEqual([])
})
