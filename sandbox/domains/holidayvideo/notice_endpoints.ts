/*
 * Lets teachers list, publish, change and delete the notices under a homework's videos. Listing,
 * publishing and changing name both the homework and its video plan, which noticesOf checks
 * against each other; deleting has just the notice id and searches all homework of the user.
 * Publishing and deleting alter the list from VideoLessons in place, so that list has to be the
 * stored one and not a copy.
 */
import type { QorId } from '../../../src/json/qor_json'
import { videoPlanId } from '../../questions/answer_tasks'
import { bodyEndpoint, type Call, endpoint, type Endpoint } from '../../server/endpoint'
import { id, int, list, map, oneOf, optional, text, type Values } from '../../server/kinds'
import { Refusal } from '../../server/refusal'
import { type LessonNotice, VideoLessons } from '../../videos/video_lessons'
import { noticeRecord } from './lesson_endpoints'

const path = 'holidayvideo/teacher/holidayvideo/notice'
const ofLesson = { holidayvideoId: id, homeworkId: id }
const written = {
  ...ofLesson,
  noticeContent: text,
  noticeMediaInfo: optional(
    list(map({ durationMs: int, sizeByte: int, type: oneOf('IMAGE'), url: text })),
  ),
}

/** The announcements under a homework's videos. Only its author changes or deletes one. */
export const noticeEndpoints: Endpoint[] = [
  endpoint('GET', `${path}/list`, { query: ofLesson }, (call, named) =>
    noticesOf(call, named).map((notice) => noticeRecord(call, notice)),
  ),
  bodyEndpoint('POST', path, { body: map(written) }, (call, sent) => {
    const head = { id: call.state.part(VideoLessons).newId(), author: call.user, time: Date.now() }
    // New notices go to the front, so the list runs from newest to oldest. Refused content throws
    // before unshift runs and adds nothing.
    noticesOf(call, sent).unshift({ ...head, ...contentOf(call, sent) })
  }),
  bodyEndpoint('PUT', path, { body: map({ ...written, noticeId: id }) }, (call, sent) => {
    // Ownership and content are both checked before anything is assigned. Only content and
    // picturePaths are overwritten; id, author and time stay.
    Object.assign(ownNotice(call, noticesOf(call, sent), sent.noticeId), contentOf(call, sent))
  }),
  endpoint('DELETE', `${path}/{noticeId}`, {}, (call) => {
    const { state, user, ids } = call
    // The lists are kept apart as well as flattened: the flat one serves the search, but removing
    // from it would leave the stored list unchanged.
    const lists = state.homework.of(user).map((one) => state.part(VideoLessons).noticesOf(one))
    const notice = ownNotice(call, lists.flat(), ids.noticeId)
    const notices = lists.find((one) => one.includes(notice))
    notices?.splice(notices.indexOf(notice), 1)
  }),
]

function noticesOf({ state, user }: Call, named: Values<typeof ofLesson>): LessonNotice[] {
  const homework = state.homework.find(user, named.homeworkId)
  if (videoPlanId(state, homework) !== named.holidayvideoId) {
    throw new Refusal('VIDEO_NOT_FOUND', '该作业没有这组视频')
  }
  return state.part(VideoLessons).noticesOf(homework)
}

/**
 * An id that is undefined or unknown is refused as not found; the author is compared only after
 * that.
 */
function ownNotice({ user }: Call, notices: LessonNotice[], noticeId: QorId | undefined) {
  const notice = notices.find((one) => one.id === noticeId)
  if (!notice) throw new Refusal('NOTICE_NOT_FOUND', '公告不存在')
  if (notice.author !== user) throw new Refusal('NO_PERMISSION', '只能修改自己发布的公告')
  return notice
}

function contentOf({ state: { storage } }: Call, sent: Values<typeof written>) {
  const { noticeContent: content, noticeMediaInfo = [] } = sent
  const picturePaths = noticeMediaInfo.map(({ url }) => storage.pathOf(url))
  // One picture that is neither in storage nor made on demand refuses the whole notice.
  if (picturePaths.some((one) => !storage.find(one) && !storage.isMadeOnDemand(one))) {
    throw new Refusal('RESOURCE_NOT_FOUND', '图片不存在')
  }
  // Text of blanks counts as empty, but a picture alone is enough. The text is kept untrimmed.
  if (content.trim() === '' && picturePaths.length === 0)
    throw new Refusal('FAILURE', '公告内容不能为空')
  return { content, picturePaths }
}
