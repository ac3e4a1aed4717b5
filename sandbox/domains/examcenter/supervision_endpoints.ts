/*
 * Lets a leader look into the marking and step in: see the schools and markers, move tasks to
 * other teachers, draw samples of marked answers and send one back. Most requests go through
 * supervise, which builds a MarkingSupervision for one question and finds the paper by its id, or
 * by the question alone if no exam is named. Teachers, types and score bounds are resolved before
 * tasks are moved, drawn or sent back, so bad input is refused first.
 */
import type { QorId } from '../../../src/json/qor_json'
import { answerRecord, fullScore } from '../../exams/answer_record'
import { MarkingRefusal } from '../../exams/marking_refusal'
import { MarkingSupervision } from '../../exams/marking_supervision'
import type { MarkingMode } from '../../exams/mission'
import { MarkingMonitor } from '../../exams/monitor/marking_monitor'
import { isDouble } from '../../exams/monitor/tally'
import { bodyEndpoint, type Call, endpoint, type Endpoint } from '../../server/endpoint'
import { flag, id, int, list, map, optional, text } from '../../server/kinds'
import { WrongRequest } from '../../server/refusal'
import { paperAsking, teacherOf } from './monitor_endpoints'

const marking = 'examcenter/teacher/marking'
const share = map({ teacherId: id, schoolId: id, count: int })

/** A leader moves unmarked tasks, samples marked answers and sends them back. */
export const supervisionEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    'examcenter/teacher/exam/basicinfo',
    { query: { exampaperId: id } },
    ({ state, user }, { exampaperId }) => {
      const paper = state.exams.paper(user, exampaperId)
      const monitor = new MarkingMonitor(paper, user)
      const { school, markers } = paper.plan
      // The set drops repeats when several markers share a school. It keeps the order of
      // insertion, so the paper's own school comes first.
      const schools = new Set([school, ...markers.map((one) => monitor.schoolOf(one))])
      return { schoolInfoList: [...schools].map((one) => ({ schoolId: one.id, name: one.name })) }
    },
  ),
  endpoint(
    'GET',
    `${marking}/teacher_question_task_info`,
    { query: { teacherId: id, settingDetailId: id } },
    (call, { settingDetailId }) => ({
      markingTeacherIds: supervise(call, settingDetailId).markers.map((one) => one.id),
    }),
  ),
  bodyEndpoint(
    'POST',
    `${marking}/batch_assign_task_info`,
    {
      body: map({
        originTeacherId: id,
        questionInfo: list(map({ settingDetailId: id, assignTeacherInfo: list(share) })),
        classId: optional(id),
      }),
    },
    (call, { originTeacherId, questionInfo: [question, ...others], classId }) => {
      // The body carries a list, but exactly one question is accepted: none and two are both
      // refused.
      if (!question || others.length > 0) throw new WrongRequest('参数 questionInfo 应有一道题')
      // All receiving teachers are looked up before reassign runs, so an unknown one refuses the
      // request while no task has moved.
      const shares = question.assignTeacherInfo.map(({ teacherId, count }) => ({
        teacher: teacherOf(call, teacherId),
        count,
      }))
      const origin = teacherOf(call, originTeacherId)
      // settingDetailId is used as the question id. No exam is passed, so supervise finds the
      // paper among the user's exams by that question.
      supervise(call, question.settingDetailId).reassign(origin, shares, classId)
    },
  ),
  endpoint(
    'GET',
    `${marking}/sample_question_info`,
    { query: { examPaperId: id, questionId: id } },
    (call, { examPaperId, questionId }) => {
      const { paper } = supervise(call, questionId, examPaperId)
      const { group, question } = new MarkingMonitor(paper, call.user).question(questionId)
      const { questionTypeCode, seqName } = question.onSheet
      return {
        questionId,
        questionTypeCode,
        title: `第${seqName}题`,
        score: fullScore(question.onSheet),
        doubleMarking: isDouble(group),
      }
    },
  ),
  bodyEndpoint(
    'POST',
    `${marking}/extract_stu_question_info`,
    {
      body: map({
        extractCount: int,
        examPaperId: id,
        questionId: id,
        type: int,
        isFullPicture: flag,
        teacherId: optional(id),
        lowScore: optional(text),
        highScore: optional(text),
      }),
    },
    (call, { examPaperId, questionId, teacherId, ...sample }) => {
      const supervision = supervise(call, questionId, examPaperId)
      const view = { sheets: call.state.sheets, origin: call.origin }
      // A missing bound leaves its side open: lowScore 5 alone draws from 5 to Infinity, highScore
      // 5 alone from 0 to 5. Without teacherId no marker is set.
      const drawn = supervision.draw({
        mode: modeOf(sample.type),
        size: sample.extractCount,
        marker: teacherId === undefined ? undefined : teacherOf(call, teacherId),
        low: boundOf(sample.lowScore) ?? 0,
        high: boundOf(sample.highScore) ?? Infinity,
      })
      return drawn.map((detail) => {
        // The record may lack a score or a picture, and the reply then gives null or an empty
        // text, so its fields are always present.
        const record = answerRecord(view, supervision.paper, detail, sample.isFullPicture)
        return {
          markingMissionDetailId: detail.id,
          stuScore: record['stuScore'] ?? null,
          stuAnswerImgUrl: record['stuAnswerImgUrl'] ?? '',
          markingTeacherName: detail.mission.marker?.name ?? '',
        }
      })
    },
  ),
  endpoint(
    'GET',
    `${marking}/marking_roll_back`,
    { query: { examPaperId: id, missionId: id, type: int, message: text } },
    (call, { examPaperId, missionId, type, message }) => {
      const detail = call.state.exams.paper(call.user, examPaperId).detail(missionId)
      // The type must agree with the mode of the mission found. If there is no such detail the
      // left side is undefined, which equals neither mode, so both cases end in the same refusal.
      if (detail?.mission.mode !== modeOf(type)) {
        throw new MarkingRefusal('MARKING_MISSION_NOT_PRESENT')
      }
      // The question is taken from the detail, as the request names only the mission.
      supervise(call, detail.answer.question.id, examPaperId).sendBack(detail.mission, message)
    },
  ),
]

/**
 * With a paperId the paper is fetched directly for the user; without one, the first of the user's
 * exams that holds the question is taken.
 */
function supervise(call: Call, questionId: QorId, paperId?: QorId): MarkingSupervision {
  const { state, user } = call
  const paper =
    paperId === undefined ? paperAsking(call, questionId) : state.exams.paper(user, paperId)
  return new MarkingSupervision(paper, user, questionId)
}

/**
 * Type 1 stands for exam and 2 for arbitration. Exception missions cannot be sampled or sent back
 * through these endpoints, since no type leads to them.
 */
function modeOf(type: number): MarkingMode {
  if (type !== 1 && type !== 2) throw new WrongRequest('参数 type 应为1或2')
  return type === 1 ? 'exam' : 'arbitration'
}

function boundOf(score: string | undefined): number | undefined {
  // Stays undefined so that the caller can put in its own default for an open side.
  if (score === undefined) return undefined
  // The empty text needs its own check because Number('') is 0 and would pass as a bound. 7.5 is
  // accepted, abc becomes NaN and is refused.
  if (score === '' || Number.isNaN(Number(score))) throw new WrongRequest('分数范围应为数字')
  return Number(score)
}
