/*
 * Shapes a `VideoPlan` into JSON for three uses: `planDetail` for the teachers who answer,
 * `auditRecord` for the counts of reviewed and pending videos, and `reviewInfo` for the full
 * review history. Each video entry is built on `videoRecord`, to which the caller adds its own
 * numbering and review fields.
 */
import type { QorJsonMap } from '../../src/json/qor_json'
import { courseCode, subjectNames } from '../school/school'
import { type PlanVideo, reviewStatus, type VideoPlan } from './video_plan'

/**
 * A length of 0 seconds is given as null, not as 0; 90 seconds become 90000.
 */
function videoRecord(one: PlanVideo): QorJsonMap {
  const { video, uploader } = one
  return {
    title: video.title,
    videoId: video.videoId,
    reviewStatus: reviewStatus(one),
    oriFileName: one.filename,
    durationMillisecond: video.seconds * 1000 || null,
    uploadUname: uploader.name,
    uploadUserId: uploader.id,
    uploadDt: one.uploadedAt,
  }
}

/**
 * `seq` is the place in the list passed in, so one video can have different numbers in the whole
 * plan and under its question. It is text here, but a number in `reviewInfo`.
 */
function answerVideos(videos: PlanVideo[]): QorJsonMap[] {
  return videos.map((one, at) => ({
    ...videoRecord(one),
    seq: String(at + 1),
    reviewMessage: one.reviews[0]?.message ?? '',
  }))
}

/** For the teachers who answer its questions. */
export function planDetail(plan: VideoPlan): QorJsonMap {
  const { questions, playStart = null, homework } = plan.facts
  // A `Set` keeps the order of first appearance. Questions in the sections A, B, A give the
  // section A with two questions, then B with one.
  const sections = [...new Set(questions.map(({ section }) => section))].map((name, at) => ({
    name,
    seq: at + 1,
    questions: questions
      .filter(({ section }) => section === name)
      .map(({ seq, name: label, fullScore = 0 }) => ({
        totalSeq: seq,
        name: label,
        questionId: String(seq),
        showOutwardBound: fullScore >= 9,
        vodVideos: answerVideos(plan.videosOf(seq)),
      })),
  }))
  return {
    playStartDt: playStart,
    videoCount: plan.videos.length,
    quote: true,
    referSource: questions.length > 0 ? 'SPECIAL_HOMEWORK' : null,
    type: homework?.type ?? null,
    vodVideoPlan: answerVideos(plan.videos),
    exercisesContent: { videos: answerVideos(plan.videosOf(0)), sections },
  }
}

export function auditRecord({ facts, videos, studyType }: VideoPlan): QorJsonMap {
  // Whatever the outcome of a review, the video no longer counts as pending.
  const pending = videos.filter((one) => reviewStatus(one) === 'WAITREVIEW').length
  return {
    holidayvideoId: facts.id,
    holidayvideoName: facts.name,
    typeName: facts.name.includes('打卡') ? '打卡任务' : '专题任务',
    studyType,
    reviewedVideoCount: videos.length - pending,
    pendingVideoCount: pending,
    courseName: subjectNames[facts.subjectCode] ?? '',
    courseCode: courseCode(facts.gradeCode, facts.subjectCode),
    gradeCode: facts.gradeCode,
  }
}

export function reviewInfo({ facts, videos, deleted, studyType }: VideoPlan): QorJsonMap {
  // Used for present and deleted videos alike, each list numbered from 1. A video with question 0
  // belongs to no question: the index becomes -1, which finds nothing, so its name is null. The
  // lookup needs the questions to lie in order of their numbers, from 1.
  const record = (one: PlanVideo, at: number) => ({
    ...videoRecord(one),
    seq: at + 1,
    reviewUname: one.reviews[0]?.auditor.name ?? null,
    questionId: one.question > 0 ? String(one.question) : null,
    questionName: facts.questions[one.question - 1]?.name ?? null,
    reviewLogList: one.reviews.map(({ auditor, status, message, time }) => ({
      reviewUname: auditor.name,
      reviewStatus: status,
      reviewMsg: message,
      createDatetime: time,
    })),
  })
  return {
    studyType,
    vodVideoPlanInfoBOList: videos.map(record),
    deletedVodVideoPlanInfoBOList: deleted.map((one, at) => ({
      ...record(one, at),
      deleteUname: one.deleter.name,
      deleteDt: one.deletedAt,
    })),
  }
}
