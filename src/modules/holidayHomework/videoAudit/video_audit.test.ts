/*
 * Tests the states behind the audit pages against a fake server: the list of plans, the titles of
 * a plan's videos, and the sending of a decision. The later tests hold replies back, so that a
 * screen can be left, or a decision made, while a request is still under way.
 */
import { assert, expect, test, vi } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { FakeSchool } from '../../../testing/fake_school'
import { playVideos } from '../../../testing/fake_video'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { toasts } from '../../../testing/toasts'
import { VideoPlaylistState } from '../../video/playlist/video_playlist_state'
import { VideoAuditPageState } from './video_audit_page_state'
import { VideoListReviewPageState } from './video_list_review_page_state'
import { VideoReviewPageState } from './video_review_page_state'

/**
 * The count may be a text, so that a test can build an entry that doesn't fit the model.
 */
const plan = (holidayvideoId: number, reviewedVideoCount: number | string = 3) => ({
  holidayvideoId,
  holidayvideoName: '专题',
  typeName: '',
  reviewedVideoCount,
  pendingVideoCount: 2,
  courseName: '数学',
  courseCode: 'J_MATH',
  gradeCode: 'J02',
})

test('a bad entry is left out, and a failed search for the same keeps the others', async () => {
  const school = new FakeSchool()
  vi.stubGlobal('reportError', vi.fn())
  // Plan 2 has a count that isn't a number and must vanish without taking its neighbours along.
  // The total of 30 tells the list that more pages follow.
  school.reply('myAuditList', { dataList: [plan(1), plan(2, '三'), plan(3)], totalCount: 30 })
  const state = new VideoAuditPageState()
  state.open(screenLife().signal)
  await settle()
  school.cut('myAuditList')
  // The keyword is still empty, so this repeats the first search. Its failure must leave plans 1
  // and 3 in place.
  state.search()
  await settle()
  expect(state.list.rows.map(({ holidayvideoId }) => holidayvideoId)).toEqual([1, 3])
  // The text is typed but never searched for, so page 2 is still asked for with the empty keyword.
  state.type('not submitted')
  await state.list.loadMore()
  expect(school.requests('myAuditList').at(-1)).toMatchObject({ nameLike: [''], pageNum: ['2'] })
})

// Without a study type the title is numbered and the question is ignored, even though its id is 5.
// For QUESTION_VIDEO an empty id makes a 导学视频, and a filled one a 小题视频 with the name of the
// question in front of the title.
test.each([
  [null, '5', '3.A', false],
  ['QUESTION_VIDEO', '', '【导学视频】 A', false],
  ['QUESTION_VIDEO', '5', '【小题视频】 Q - A', true],
])('study type %s, question %j: %s', async (studyType, questionId, title, hasQuestion) => {
  const sent = { title: 'A', questionId, questionName: 'Q', seq: '3' }
  new FakeSchool().reply('reviewinfo', { studyType, vodVideoPlanInfoBOList: [sent] })
  const state = new VideoListReviewPageState(1, '专题')
  state.open(screenLife().signal)
  await settle()
  const video = state.info.value?.videos[0]
  assert(video)
  expect([state.getTitle(video, 2), state.hasQuestion(video)]).toEqual([title, hasQuestion])
})

const infoOf = (...reviewLogList: QorJsonMap[]) => ({
  vodVideoPlanInfoBOList: [{ videoId: 'v', reviewLogList }],
})

test('the list hears of a decision whose screen was left before the reply, and was lost', async () => {
  const school = new FakeSchool()
  const log = { reviewStatus: 'SUCCESS', reviewMsg: '好' }
  school.reply('reviewinfo', infoOf())
  const list = new VideoListReviewPageState(1, '专题')
  list.open(screenLife().signal)
  // Keeps the playlist from opening, as this test is about the decision and plays nothing.
  vi.spyOn(VideoPlaylistState.prototype, 'open').mockReturnValue()
  const [review, life] = [new VideoReviewPageState(1, [{ videoId: 'v' }]), screenLife()]
  review.open(life.signal)
  await settle()
  // The save is held and then cut, so its reply fails, and it does so after the screen has been
  // left.
  const answer = school.hold('save')
  school.cut('save')
  const saved = review.saveAction('SUCCESS', '好')
  life.abort()
  // From here on the server's info contains the decision. That is how it can count as made
  // although the reply to the save is lost.
  school.reply('reviewinfo', infoOf(log))
  await answer()
  await saved
  await settle()
  // The list was loaded without any log, so this one can only come from loading again after the
  // decision.
  expect(list.info.value?.videos[0]?.reviewLogList).toMatchObject([log])
  expect(toasts()).toEqual(['提交成功'])
})

// The id from the play authorisation replaces the listed one when there is one; a refusal leaves
// the listed id in use.
test.each([
  ['plays under another id', { playAuth: 'auth', videoMeta: { videoId: 'played' } }, 'played'],
  ['does not play', { refusal: { code: 'FAILURE' } }, 'listed'],
])('a review of a video that %s names it as the platform does', async (_, auth, id) => {
  const { school, open } = playVideos()
  school.reply('playauth', auth)
  school.reply('save')
  // Held so that the decision is made before the platform's id is known. The save must wait for
  // it, or the first case would send the listed id.
  const authorise = school.hold('playauth')
  const review = new VideoReviewPageState(1, [{ videoId: 'listed' }])
  await open(review, review.playlist.player)
  const saved = review.saveAction('SUCCESS', '')
  await authorise()
  expect(await saved).toBe(true)
  expect(school.requests('save')).toMatchObject([{ videoIdList: [id] }])
})
