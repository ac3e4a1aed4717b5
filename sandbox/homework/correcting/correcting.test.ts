/*
 * Sends five corrections of one reading to the same endpoint: three are refused and leave the work
 * handed in, the fourth sends it back and the fifth marks it.
 */
import { expect, test } from 'vitest'
import type { QorJsonMap } from '../../../src/json/qor_json'
import { testSandbox } from '../../test_sandbox'
import { moduleOf } from '../homework'

test('a correction is checked, and can accept work that was sent back', async () => {
  const sandbox = await testSandbox()
  const { homework, storage } = sandbox.state
  const reading = homework.all.find(({ type }) => type === 'READING')
  const work = reading && moduleOf(reading).works[0]
  const path = 'homework/teacher/holiday/marking/saveReadingMarkingInfo'
  const plain = { tchVoiceUrl: [], tchComment: '', level: 1, homeworkStudentId: work?.id ?? 0 }
  const save = (besides: QorJsonMap) =>
    sandbox.control.call('teacher', 'POST', path, { ...plain, ...besides })
  // The test stores a.mp3 and not b.mp3, so the first refusal is about a missing file, and the
  // second about the number of recordings alone.
  storage.put('a.mp3', Buffer.from('a'), 'audio/mpeg')
  const four = Array.from({ length: 4 }, () => 'a.mp3')

  await expect(save({ tchVoiceUrl: ['b.mp3'] })).rejects.toThrow('RESOURCE_NOT_FOUND')
  await expect(save({ tchVoiceUrl: four })).rejects.toThrow('TOO_MANY_VOICES')
  await expect(save({ tchComment: '好'.repeat(401) })).rejects.toThrow('COMMENT_TOO_LONG')
  expect(work?.state).toBe('handedIn')
  await save({ level: -1, tchVoiceUrl: ['a.mp3'] })
  expect(work?.state).toBe('sentBack')
  // This save has no recordings, and the a.mp3 of the save before must not linger in the review.
  await save({})
  expect([work?.state, work?.review?.voiceUrls]).toEqual(['marked', []])
})
