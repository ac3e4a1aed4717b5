import { expect, test } from 'vitest'
import { FilterChoice } from '../../global/filter/filter_choice'
import { FakeSchool } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { allClasses, VideoExplainSiftState } from './video_explain_sift_state'
import { getPrefixStr } from './videoexplain_model'

test.each([
  [true, undefined, undefined, '讲评（'],
  [true, undefined, 2, '讲评2（'],
  [true, 7, undefined, '第7题（'],
  [true, 7, 2, '第7题-2（'],
  [false, undefined, 2, '第7题（'],
  [false, 7, 2, '第7题-2（'],
])('homework %s, question %s, video %s: %s', (isHomework, totalSeq, videoSeq, prefix) => {
  expect(getPrefixStr({ totalSeq, videoSeq, seqName: '第7题' }, isHomework)).toBe(prefix)
})

test('another grade takes the class away, and never shows the late classes of the former', async () => {
  const school = new FakeSchool()
  const release = school.hold('listbygrade')
  const grade = { code: 'J01', name: '初一' }
  const classorg = { code: '1', name: '(1)班' }
  const state = new VideoExplainSiftState({ ...FilterChoice.initial(), grade, classorg })
  state.open(screenLife().signal)
  state.filter.choose('grade', { code: 'J02', name: '初二' })
  await settle()
  school.reply('listbygrade', [{ id: 7, name: '(7)班' }])
  await release(1)
  school.reply('listbygrade', [{ id: 1, name: '(1)班' }])
  await release()
  expect(state.classes).toEqual([allClasses, { code: '7', name: '(7)班' }])
  expect(state.chosen.classorg).toBe(allClasses)
})
