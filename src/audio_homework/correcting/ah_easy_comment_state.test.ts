/*
 * Runs the quick comment state against a fake school. It checks that an addition is refused until
 * a list has been read, that a failed save keeps the editing as it was, and that cancelling brings
 * deleted rows back.
 */
import { expect, test } from 'vitest'
import { FakeSchool } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { AHEasyCommentState } from './ah_easy_comment_state'

const comments = (...texts: string[]) => texts.map((content) => ({ content }))

test('the list changes only after it was loaded, and only by a save that succeeds', async () => {
  const school = new FakeSchool()
  const state = new AHEasyCommentState()
  state.open(screenLife().signal)
  await settle()
  expect(await state.add('新')).toBe(false)
  // a reply without the list doesn't say that there are none
  school.reply('get', {})
  await state.own.reload()
  expect(await state.add('新')).toBe(false)
  expect(school.requests('save')).toEqual([])

  school.reply('get', { userComment: comments('一', '二') })
  await state.own.reload()
  state.edit()
  state.toggle(0)
  state.deleteSelected()
  await state.finishEditing()
  expect([state.isEditing, state.rows.length]).toEqual([true, 1])
  // Cancelling restores place 0, which is why the last request below still begins with "一".
  state.endEditing()
  expect(await state.add('失败')).toBe(false)

  school.reply('save')
  expect([await state.add('  '), await state.add('新')]).toEqual([false, true])
  expect(school.requests('save').at(-1)).toEqual(comments('一', '二', '新'))
})
