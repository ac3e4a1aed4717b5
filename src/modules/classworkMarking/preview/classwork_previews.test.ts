/*
 * Checks that a paper still loading is given up when the student changes: the loading sign goes at
 * once, and the late reply opens no page.
 */
import { observable, runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { FakeSchool, stack } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { ClassworkPreviews } from './classwork_previews'

test('a paper that comes when the next student is there stays shut, and nobody waits for it', async () => {
  const school = new FakeSchool()
  // Held back until answer() is called, so the student can change while the request is under way.
  const answer = school.replyLate('stuQuestionInfoByStu', { paperOriginUrl: 'one' })
  const question = { classworkId: 1, questions: [], totalSeq: 1, questionType: '', imageUrls: [] }
  // Must be observable, or the reaction set up by open would miss the change of stuId.
  const shown = observable({ ...question, stuId: 1 })
  const previews = new ClassworkPreviews(() => shown)
  previews.open(screenLife().signal)
  const before = stack()
  void previews.paper()
  await settle()
  expect(ZVLoading.visible).toBe(true)
  runInAction(() => (shown.stuId = 2))
  expect(ZVLoading.visible).toBe(false)
  await answer()
  expect(stack()).toEqual(before)
})
