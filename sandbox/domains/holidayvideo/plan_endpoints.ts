/*
 * Manages the answer videos of a task and their audit. The first group of routes exists twice,
 * once addressed by plan and once by homework, and each handler gets its plan through planOf
 * before reading, renaming or saving. The audit routes work on the plans that VideoPlans gives the
 * user to audit: they list and filter them, offer the grades and subjects that occur, and record a
 * review.
 */
import { subjectNames } from '../../school/school'
import { bodyEndpoint, type Call, endpoint, type Endpoint } from '../../server/endpoint'
import { id, int, list, map, nullable, oneOf, optional, text } from '../../server/kinds'
import { page } from '../../server/page'
import { Refusal } from '../../server/refusal'
import { auditRecord, planDetail, reviewInfo } from '../../videos/plan_records'
import type { VideoPlan } from '../../videos/video_plan'
import { VideoPlans } from '../../videos/video_plans'
import { VideoStore } from '../../videos/video_store'

const common = 'holidayvideo/common/holidayvideo'
const manage = 'holidayvideo/teacher/holidayvideo/manage'
/**
 * A filter may be left out, null or empty; myAuditList treats all three as no limit.
 */
const filter = optional(nullable(text))
const item = { videoId: text, title: text, filename: text }

/**
 * Each entry produces the same three routes. The {id} in base is a plan id in the first and a
 * homework id in the second, which is why each brings its own planOf. The last path segment and
 * the accepted item fields differ as well.
 */
const ways = [
  {
    base: `${manage}/{id}`,
    save: 'videos/save',
    items: list(map({ ...item, oldVideoId: text, seq: nullable(text) })),
    planOf: ({ state, user, ids }: Call) => state.part(VideoPlans).find(user, ids['id']),
  },
  {
    base: 'homework/teacher/homework/video/manage/{id}',
    save: 'save',
    items: list(map(item)),
    planOf: ({ state, user, ids }: Call) => state.part(VideoPlans).ofHomework(user, ids['id']),
  },
]

/**
 * Covers the items of both ways; oldVideoId is optional because only the first way sends it.
 */
type Item = { videoId: string; filename: string; oldVideoId?: string }

/** A task's answer videos, by the id of its plan or of its homework. */
const answerVideoEndpoints = ways.flatMap(({ base, save, items, planOf }) => [
  endpoint('GET', `${base}/detail`, {}, (call) => planDetail(planOf(call))),
  endpoint(
    'PUT',
    `${base}/rename`,
    { query: { videoId: text, newVideoName: text } },
    (call, { videoId, newVideoName }) => planOf(call).rename(call.user, videoId, newVideoName),
  ),
  bodyEndpoint<Item[]>('POST', `${base}/{question}/${save}`, { body: items }, (call, sent) => {
    const store = call.state.part(VideoStore)
    const videos = sent.map((one) => ({ ...one, video: store.find(one.videoId) }))
    // All videos are checked before the plan is touched, so one that is not playable keeps the
    // whole list from being saved. An empty list passes this check and goes on to save.
    if (!videos.every(({ video }) => store.isPlayable(video))) {
      throw new Refusal('VIDEO_NOT_READY', '视频尚未上传完成')
    }
    planOf(call).save(call.user, Number(call.ids['question']), videos)
  }),
])

export const planEndpoints: Endpoint[] = [
  ...answerVideoEndpoints,
  endpoint(
    'GET',
    `${common}/myAuditList`,
    {
      query: { gradeCode: filter, nameLike: filter, subject: filter, pageNum: int, pageSize: int },
    },
    ({ state, user }, { gradeCode, nameLike, subject, ...range }) => {
      // A missing nameLike becomes '', which every name includes.
      const fits = ({ facts }: VideoPlan) =>
        (!gradeCode || facts.gradeCode === gradeCode) &&
        (!subject || facts.subjectCode === subject) &&
        facts.name.includes(nameLike ?? '')
      // The filter runs before paging, so pages are cut from the matching plans only.
      return page(state.part(VideoPlans).toAudit(user).filter(fits), range, auditRecord)
    },
  ),
  endpoint('GET', `${common}/gradeAndCourse`, {}, ({ state, user }) => {
    const all = state
      .part(VideoPlans)
      .toAudit(user)
      .map(({ facts }) => facts)
    // Grades are made unique and sorted, and each gets just the subjects that occur with it in
    // some plan. The numbering comes before the filter, so a subject has the same seq under every
    // grade: if only the third subject of subjectNames matches, it is sent with seq 3, not 1.
    return [...new Set(all.map(({ gradeCode }) => gradeCode))].toSorted().map((gradeCode) => ({
      gradeCode,
      subjectInfo: Object.entries(subjectNames)
        .map(([code, name], at) => ({ code, name, seq: at + 1 }))
        .filter(({ code }) =>
          all.some((one) => one.gradeCode === gradeCode && one.subjectCode === code),
        ),
    }))
  }),
  endpoint(
    'GET',
    `${common}/{id}/reviewinfo`,
    { query: { holidayvideoId: id } },
    ({ state, user }, { holidayvideoId }) =>
      reviewInfo(state.part(VideoPlans).findToAudit(user, holidayvideoId)),
  ),
  bodyEndpoint(
    'POST',
    `${manage}/video/review/save`,
    {
      body: map({
        holidayvideoId: id,
        reviewStatus: oneOf('SUCCESS', 'FAILURE', 'APPEND'),
        reviewMsg: text,
        videoIdList: list(text),
      }),
    },
    ({ state, user }, { holidayvideoId, reviewStatus: status, reviewMsg: message, videoIdList }) =>
      state
        .part(VideoPlans)
        .findToAudit(user, holidayvideoId)
        .review(videoIdList, { auditor: user, time: Date.now(), status, message }),
  ),
]
