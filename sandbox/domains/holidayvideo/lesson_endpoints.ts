/*
 * Gives students the videos of a homework: the lesson record, the right to play a video, the play
 * log, the notices and the videos of single questions. Most routes start from the homework id and
 * let lessonOf find the lesson for the calling user. Playing takes two steps: the lesson record
 * hands out a token for each video, and the playauth route later trades that token for an
 * authorisation from the video store. The record builders at the end are shared between routes,
 * and noticeRecord also serves the teachers' notice routes.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import { moduleOf } from '../../homework/homework'
import { bodyEndpoint, type Call, endpoint, type Endpoint } from '../../server/endpoint'
import { flag, id, int, map, nullable, oneOf, text } from '../../server/kinds'
import { Refusal } from '../../server/refusal'
import {
  isInPlayPeriod,
  type LessonNotice,
  type LessonVideo,
  type VideoLesson,
  VideoLessons,
} from '../../videos/video_lessons'
import { VideoStore } from '../../videos/video_store'

/**
 * The code FAILURE is used for other refusals too, so the subCode is what sets this one apart.
 */
class VideoDisabled extends Refusal {
  override readonly subCode = 'VIDEO_DISABLE'

  constructor() {
    super('FAILURE', '视频未发布，无法观看')
  }
}

const asStudent = 'holidayvideo/teacher/studentholidayvideo'
const ofHomework = { homeworkId: id, holidayTask: flag }

const playLog = map({
  ...ofHomework,
  browser: text,
  holidayvideoId: id,
  lastPlayPointSec: int,
  os: text,
  playActuallySec: int,
  playLogId: nullable(id),
  recordmode: oneOf('COVER'),
  videoId: text,
})

/** The videos of a homework, as its students get them. */
export const lessonEndpoints: Endpoint[] = [
  ...[`${asStudent}/info`, 'holidayvideo/student/holidayvideo/info'].map((path) =>
    endpoint('GET', path, { query: ofHomework }, (call, { homeworkId }) =>
      infoRecord(call, lessonOf(call, homeworkId)),
    ),
  ),
  endpoint(
    'GET',
    'holidayvideo/student/holidayvideo/info/live',
    { query: { homeworkId: id } },
    (call, { homeworkId }) => {
      const lesson = lessonOf(call, homeworkId)
      const { videoType, classes } = lesson.homework
      // Lessons of any other video type are refused here, before the live fields are put on top of
      // the ordinary lesson record.
      if (videoType !== 'LIVE') throw new Refusal('LIVE_NOT_FOUND', '该作业没有直播课')
      return {
        ...infoRecord(call, lesson),
        teacherUname: classes[0]?.teacher.name ?? '',
        thirdAccessToken: `live.${lesson.holidayvideoId}.${call.user.id}`,
        switchAudioShare: false,
        switchDiscuss: true,
      }
    },
  ),
  endpoint(
    'GET',
    `${asStudent}/video/playauth`,
    { query: { videoToken: text } },
    ({ state, user }, { videoToken }) => {
      // Lessons outside their play period drop out before tokens are compared, so a token from an
      // earlier lesson record stops working when the period ends. An unknown token and one out of
      // time end in the same refusal.
      const lessons = state.part(VideoLessons).of(user).filter(isInPlayPeriod)
      // No table of tokens is kept: the token of each video is built again and compared with the
      // one sent. It must therefore come from tokenOf here and in infoRecord alike.
      const [found] = lessons.flatMap((lesson) =>
        lesson.videos.filter((one) => tokenOf(lesson, one) === videoToken),
      )
      if (!found) throw new Refusal('VIDEO_TOKEN_INVALID', '当前时间不可观看')
      return state.part(VideoStore).authorise(found.video.videoId)
    },
  ),
  bodyEndpoint('PUT', `${asStudent}/video/playlog`, { body: playLog }, (call, sent) => {
    const { videoId, lastPlayPointSec, playActuallySec: seconds, os, browser } = sent
    // The log holds the user object itself, which infoRecord later compares by identity to pick
    // out a student's own entries.
    const log = { user: call.user, videoId, lastPlayPointSec, seconds, os, browser }
    return call.state.part(VideoLessons).log(lessonOf(call, sent.homeworkId), log, sent.playLogId)
  }),
  endpoint(
    'GET',
    `${asStudent}/notice/list/byhomework`,
    { query: ofHomework },
    (call, { homeworkId }) =>
      lessonOf(call, homeworkId).notices.map((notice) => noticeRecord(call, notice)),
  ),
  endpoint(
    'GET',
    `${asStudent}/video/vodVideoPlanVO`,
    { query: { homeworkId: id, questionId: text, analysisSource: flag } },
    (call, { homeworkId, questionId }) => {
      const lesson = lessonOf(call, homeworkId)
      // A questionId of '0' selects all videos of the lesson, any other value just those of that
      // question.
      const videos = lesson.videos.filter(
        (one) => questionId === '0' || one.questionId === questionId,
      )
      // A homework without a period for its video module is refused even when videos were found,
      // and so is a question that has none.
      if (videos.length === 0 || !moduleOf(lesson.homework, 'VIDEO').plan.period)
        throw new VideoDisabled()
      return videos.map(videoRecord)
    },
  ),
]

function lessonOf({ state, user }: Call, homeworkId: QorId): VideoLesson {
  return state.part(VideoLessons).find(user, homeworkId)
}

/**
 * Lesson 12 and video 'a' give '12.a'. The lesson is part of the token because playauth receives
 * nothing else and has to check that lesson's period.
 */
function tokenOf({ holidayvideoId }: VideoLesson, { video }: LessonVideo): string {
  return `${holidayvideoId}.${video.videoId}`
}

/**
 * The position comes from map, so seq counts within the list being sent: the second video gets seq
 * 2, but if a question filter leaves it alone it gets 1. A video of 90 seconds is sent as 90000.
 */
function videoRecord({ video, isCommon }: LessonVideo, at: number): QorJsonMap {
  const { videoId, title, seconds } = video
  const videoType = isCommon ? 'COMMON' : 'SPECIAL'
  return { videoId, title, videoType, seq: at + 1, durationMillisecond: seconds * 1000 }
}

function infoRecord({ user }: Call, lesson: VideoLesson): QorJsonMap {
  // The logs are filtered to the user before they are numbered, so that index 0 is the user's own
  // first entry and not another student's. That entry alone is flagged lastPlayed, which makes the
  // order of the logs significant.
  const { homework, holidayvideoId, videos, logs } = lesson
  return {
    homeworkId: homework.id,
    homeworkName: homework.name,
    holidayvideoId,
    holidayvideoName: homework.name,
    gradeCode: homework.gradeCode,
    courseCode: homework.subjectCode,
    inPlayPeriod: isInPlayPeriod(lesson),
    videoStatus: lesson.isBeingPrepared ? 'WAITREVIEW' : 'SUCCESS',
    videoInfo: videos.map((one, at) => ({
      ...videoRecord(one, at),
      videoToken: tokenOf(lesson, one),
    })),
    lastPlayInfos: logs
      .filter((log) => log.user === user)
      .map(({ videoId, lastPlayPointSec }, at) => ({
        videoId,
        lastPlayPointSec,
        lastPlayed: at === 0,
      })),
    qnaPeriodList: [],
    feedbackOps: [],
  }
}

export function noticeRecord({ state, origin, user }: Call, notice: LessonNotice): QorJsonMap {
  return {
    id: notice.id,
    canModify: notice.author === user,
    noticeContent: notice.content,
    createDatetime: notice.time,
    noticeMediaInfo: notice.picturePaths.map((path) => ({
      type: 'IMAGE',
      url: state.storage.address(origin, path),
    })),
  }
}
