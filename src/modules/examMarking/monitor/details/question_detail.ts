import type { QorId } from '../../../../json/qor_json'
import { ask, done, type QorAnswer } from '../../../../net/ask'
import { QorExamcenterNet as Net } from '../../../../net/qor_examcenter_net'
import {
  MarkingProgressByTeacherIssueModel as Issue,
  type MarkingProgressByTeacherModel,
} from '../models/monitor_records'
import { askMarkers, askOnline, type MonitorScope } from '../monitor_requests'

export interface Person {
  name: string
  school: string
  isOnline: boolean
}

/** A teacher's own work, without the system's. Absent: the system has done all of it. */
export interface Marker extends Person {
  marked: number | undefined
  assigned: number | undefined
  /** In the chart. Absent: all of it is the system's, whose marks the last row sums up. */
  bar: number | undefined
}

/** The people who share the arbitrations, or the problem papers. */
export interface Team {
  people: Person[]
  marked: number
  total: number
}

/** Who works on a question. */
export interface QuestionDetail {
  markers: Marker[]
  arbitrators: Team
  handlers: Team
  /** Each of them once. */
  everybody: { isOnline: boolean }[]
}

const systemName = '系统批阅'
const nobody: Issue = { totalCount: 0, markedCount: 0, userInfoList: [] }

/** Within a class there are no arbitrations, and the system gets no row of its own. */
export async function askQuestionDetail(
  scope: MonitorScope,
  questionId: QorId,
  signal: AbortSignal,
): Promise<QorAnswer<QuestionDetail>> {
  const { examPaperId } = scope
  const isOfClass = scope.classId !== undefined
  const online = await askOnline(examPaperId, signal)
  if (online.status !== 'done') return online
  const teachers = await askMarkers(scope, questionId, signal)
  if (teachers.status !== 'done') return teachers
  const arbitrators = isOfClass
    ? done(nobody)
    : await ask(
        Net.post_examcenter_teacher_markingprogress_by_teacher_arbitration(examPaperId, questionId),
        Issue,
        signal,
      )
  if (arbitrators.status !== 'done') return arbitrators
  const handlers = await ask(
    Net.post_examcenter_teacher_markingprogress_by_teacher_issue(examPaperId, questionId, scope),
    Issue,
    signal,
  )
  if (handlers.status !== 'done') return handlers
  const ids = new Set([
    ...teachers.value.map(({ tchUserId }) => tchUserId),
    ...[arbitrators, handlers].flatMap(({ value }) => value.userInfoList.map(({ id }) => id)),
  ])
  return done({
    markers: [
      ...teachers.value.map((teacher) => markerOf(teacher, online.value)),
      ...(isOfClass ? [] : systemRows(teachers.value)),
    ],
    arbitrators: teamOf(arbitrators.value, online.value),
    handlers: teamOf(handlers.value, online.value),
    everybody: [...ids].map((id) => ({ isOnline: online.value.has(id) })),
  })
}

function markerOf(teacher: MarkingProgressByTeacherModel, online: ReadonlySet<QorId>): Marker {
  const { tchName, missionCount, markingedCount, autoMarkedCount } = teacher
  const school = teacher.schoolNames.join('、')
  const person = { name: tchName, school, isOnline: online.has(teacher.tchUserId) }
  const isAllAuto = missionCount === autoMarkedCount && markingedCount === autoMarkedCount
  const bar = isAllAuto ? undefined : markingedCount - autoMarkedCount
  // the server can have a row for the system too
  if (tchName === systemName) {
    return { ...person, marked: autoMarkedCount, assigned: missionCount, bar }
  }
  const assigned = isAllAuto ? undefined : missionCount - autoMarkedCount
  return { ...person, marked: bar, assigned, bar }
}

function systemRows(teachers: readonly MarkingProgressByTeacherModel[]): Marker[] {
  const sum = teachers.reduce((before, { autoMarkedCount }) => before + autoMarkedCount, 0)
  const row = {
    name: systemName,
    school: '-',
    isOnline: false,
    marked: sum,
    assigned: sum,
    bar: sum,
  }
  return sum > 0 ? [row] : []
}

function teamOf(
  { userInfoList, markedCount, totalCount }: Issue,
  online: ReadonlySet<QorId>,
): Team {
  const people = userInfoList.map(({ id, name, school }) => ({
    name,
    school,
    isOnline: online.has(id),
  }))
  return { people, marked: markedCount, total: totalCount }
}
