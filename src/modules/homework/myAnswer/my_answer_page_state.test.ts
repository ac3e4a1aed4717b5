/*
 * Runs the search state against a faked server and compares the requests that reach it.
 */
import { expect, test } from 'vitest'
import { FakeSchool } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { MyAnswerPageState } from './my_answer_page_state'

test('a search sends blanks but no empty text, and its next page repeats what was submitted', async () => {
  const school = new FakeSchool()
  school.reply('tasklist', { totalCount: 11, dataList: [{ name: '专题一' }] })
  const state = new MyAnswerPageState({ isSearch: true })
  state.open(screenLife().signal)
  // The text is still empty here, so this search must leave no request behind.
  void state.list.search()
  state.type(' ')
  void state.list.search()
  await settle()
  // Typed but not submitted, so page 2 must still carry the blank.
  state.type('方程')
  await state.list.loadMore()
  expect(school.requests('tasklist')).toMatchObject([
    { pageNum: ['1'], nameLike: [' '] },
    { pageNum: ['2'], nameLike: [' '] },
  ])
})
