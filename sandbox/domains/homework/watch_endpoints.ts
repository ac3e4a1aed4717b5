/*
 * Answers three GET requests about who played a homework's video, each finer than the one before:
 * figures per class, one row per student of a class, and the single sittings of one student. All
 * three get their data through monitorOf, which ties the monitor to the caller and to the VIDEO
 * type. Sums of seconds come from secondsOf, and duration turns them into display text as the last
 * step.
 */
import type { QorId } from '../../../src/json/qor_json'
import { Monitor } from '../../homework/monitor'
import type { Sitting } from '../../homework/student_work'
import { endpoint, type Call, type Endpoint } from '../../server/endpoint'
import { id, oneOf } from '../../server/kinds'
import { Refusal } from '../../server/refusal'

const video = 'holidayvideo/teacher/holidayvideo/monitor/video'
const ofVideo = { homeworkId: id, videoType: oneOf('VOD') }

/** Who has watched the video of a homework: by class, by student, and sitting by sitting. */
export const watchEndpoints: Endpoint[] = [
  endpoint('GET', video, { query: ofVideo }, (call, { homeworkId }) =>
    monitorOf(call, homeworkId).classes.map(({ classorg, works }) => {
      // Someone counts as a viewer from the first sitting on. The average below divides by the
      // viewers, while the rate divides by all works, so students who never pressed play lower the
      // rate but not the average.
      const viewers = works.filter(({ watched }) => watched.length > 0)
      const seconds = secondsOf(viewers.flatMap(({ watched }) => watched))
      // With 3 viewers among 7 works the rate is 300 / 7 = 42.857, shown as 42.9%. Number drops a
      // trailing zero, so one half reads 50%, not 50.0%. The `|| 1` divisors give 0 instead of NaN
      // for a class without works or viewers.
      return {
        classorgId: classorg.id,
        classorgName: classorg.name,
        gradeCode: classorg.gradeCode,
        totalStuCount: classorg.students.length,
        permissionStuCount: works.length,
        playedStuCount: viewers.length,
        playedRate: `${Number(((100 * viewers.length) / (works.length || 1)).toFixed(1))}%`,
        avgPlayDuration: duration(Math.round(seconds / (viewers.length || 1))),
      }
    }),
  ),
  endpoint(
    'GET',
    `${video}/clazzdetail`,
    { query: { ...ofVideo, classorgId: id } },
    (call, { homeworkId, classorgId }) =>
      monitorOf(call, homeworkId)
        .class(classorgId)
        .register.map(({ student, takesPart, watched }) => ({
          stuUid: student.id,
          stuUname: student.name,
          status: !takesPart ? 'UNSIGNUP' : watched.length > 0 ? 'PLAYED' : 'UNPLAYED',
          playTimes: watched.length,
          playDuration: duration(secondsOf(watched)),
        })),
  ),
  endpoint(
    'GET',
    `${video}/studetail`,
    { query: { ...ofVideo, stuUid: id } },
    (call, { homeworkId, stuUid }) => {
      // The request names no class, so the registers of all classes are searched and the first
      // entry of the student wins.
      const work = monitorOf(call, homeworkId)
        .classes.flatMap(({ register }) => register)
        .find(({ student }) => student.id === stuUid)
      if (!work) throw new Refusal('STUDENT_NOT_FOUND', '该学生没有这份练习')
      // toSorted works on a copy, so the newest-first order of the answer leaves the monitor's own
      // list as it was.
      return work.watched
        .toSorted((one, other) => other.time - one.time)
        .map(({ time, seconds, os, browser }) => ({
          createDatetime: time,
          playDuration: duration(seconds),
          os,
          browser,
        }))
    },
  ),
]

function monitorOf(call: Call, homeworkId: QorId): Monitor {
  return Monitor.of(call, { homeworkId, type: 'VIDEO' })
}

function secondsOf(sittings: readonly Sitting[]): number {
  return sittings.reduce((sum, { seconds }) => sum + seconds, 0)
}

function duration(seconds: number): string {
  // 125 seconds read 2分5秒. Minutes are not carried into hours: 3700 seconds read 61分40秒. A
  // fraction would show up in the seconds, which is why the average is rounded before it comes
  // here.
  return `${Math.floor(seconds / 60)}分${seconds % 60}秒`
}
