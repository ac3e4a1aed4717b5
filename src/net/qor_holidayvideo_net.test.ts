import { expect, test } from 'vitest'
import { QorJson, type QorJsonMap } from '../json/qor_json'
import { QorHolidayvideoNet } from './qor_holidayvideo_net'

const notice = { holidayvideoId: 1, homeworkId: 2, noticeContent: '好' }
const picture = (url: string) => ({ durationMs: 0, sizeByte: 0, type: 'IMAGE', url })

test.each([
  ['POST', { imageUrls: [] }, {}],
  [
    'PUT',
    { noticeId: 57, imageUrls: ['b', 'a'] },
    { noticeId: 57, noticeMediaInfo: [picture('b'), picture('a')] },
  ],
])('a notice is sent with %s, and only with what it has', (verb, given, more) => {
  const sent = QorHolidayvideoNet.post_or_put_teacher_holidayvideo_notice({ ...notice, ...given })
  expect(sent.requestType).toBe(verb)
  expect(QorJson.stringify(sent.params as QorJsonMap)).toBe(JSON.stringify({ ...notice, ...more }))
})
