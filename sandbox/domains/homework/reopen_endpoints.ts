/*
 * Lets a teacher give handed-in work back to students and bring the students of a homework up to
 * date. The class lists and the reopening get homework and module from found. Both student lists
 * are built by classOf, which takes a record function for the fields in which they differ, and
 * both ways of reopening end in reopenFor. The two sync routes use topicModules instead, which
 * also checks that the homework belongs to the given holiday task.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import { moduleOf } from '../../homework/homework'
import { classorgRecord } from '../../homework/records'
import { canReopen, reopen } from '../../homework/reopening'
import type { StudentWork } from '../../homework/student_work'
import { bodyEndpoint, endpoint, type Call, type Endpoint } from '../../server/endpoint'
import { id, list, map, optional, text, type Values } from '../../server/kinds'
import { Refusal } from '../../server/refusal'
import { ofModule } from './homework_kinds'

const teacher = 'homework/teacher'
const marking = `${teacher}/homework/marking`
const ofTopic = { homeworkId: id, holidayTaskId: id, type: optional(text) }

type OfModule = Values<typeof ofModule>

/** A teacher gives work back in their own classes, and takes in students who joined later. */
export const reopenEndpoints: Endpoint[] = [
  endpoint('GET', `${marking}/revert/classOrgList`, { query: ofModule }, (call, params) =>
    found(call, params).module.classesOf(call.user).map(classorgRecord),
  ),
  endpoint(
    'POST',
    `${teacher}/homework/analysis/classstuscore`,
    { query: { ...ofModule, classorgId: id } },
    (call, params) => {
      // This route calls its parameter classorgId, the other list classId, so classOf takes the id
      // separately from the shared parameters.
      const { allowFillDo, records } = classOf(call, params, params.classorgId, scoreRecord)
      return { allowFillDo, stuScores: records }
    },
  ),
  endpoint(
    'GET',
    `${teacher}/holiday/marking/revert/list`,
    { query: { ...ofModule, classId: id } },
    (call, params) => {
      const { allowFillDo, records } = classOf(call, params, params.classId, infoRecord)
      return { allowFillDo, stuInfos: records }
    },
  ),
  endpoint(
    'GET',
    `${marking}/revert_stu_homework`,
    { query: { ...ofModule, stuId: id } },
    (call, params) => reopenFor(call, params, [params.stuId]),
  ),
  bodyEndpoint(
    'POST',
    `${marking}/batch_revert_stu_homework`,
    { body: map({ ...ofModule, stuIds: list(id) }) },
    (call, params) => reopenFor(call, params, params.stuIds),
  ),
  endpoint(
    'GET',
    `${teacher}/homework/monitoring/checkRequireSyncStudents`,
    { query: ofTopic },
    (call, params) => topicModules(call, params).some((module) => module.isOutdated),
  ),
  endpoint(
    'PUT',
    `${teacher}/homework/monitoring/syncStudents`,
    { query: ofTopic },
    (call, params) => {
      // Each chosen module is updated, whether or not it reports itself as outdated.
      for (const module of topicModules(call, params)) module.takeInNewcomers()
    },
  ),
]

function found({ state, user }: Call, { homeworkId, studentHomeworkType }: OfModule) {
  const homework = state.homework.find(user, homeworkId)
  return { homework, module: moduleOf(homework, studentHomeworkType) }
}

/**
 * The fields common to both lists stand after record(work) and would win over equal names in it.
 * canRevert is worked out for each student by canReopen, from homework, module and work together.
 */
function classOf(
  call: Call,
  params: OfModule,
  classId: QorId,
  record: (work: StudentWork) => QorJsonMap,
) {
  const { homework, module } = found(call, params)
  return {
    allowFillDo: module.plan.allowsLate,
    records: module.registerOf(call.user, classId).map((work) => ({
      ...record(work),
      stuNo: work.student.stuNo,
      joined: work.takesPart,
      canRevert: canReopen(homework, module, work),
    })),
  }
}

/**
 * revert stays true after the student has handed in again: a reopened work counts, and so does one
 * with two hand-ins that is no longer reopened. A single hand-in that was not reopened gives
 * false.
 */
function scoreRecord(work: StudentWork): QorJsonMap {
  const { student, handedInAt } = work
  return {
    stuUserId: student.id,
    name: student.name,
    status: work.submitStatus,
    submitDatetime: handedInAt ?? null,
    answerSeconds: work.answerSeconds ?? null,
    revert: work.isReopened || work.handIns > 1,
  }
}

/**
 * reverted follows isReopened alone, so it can be false where scoreRecord still says true for the
 * same work.
 */
function infoRecord({ student, handedInAt, isReopened }: StudentWork): QorJsonMap {
  return {
    stuId: student.id,
    stuName: student.name,
    submitDate: handedInAt ?? null,
    reverted: isReopened,
  }
}

function reopenFor(call: Call, params: OfModule, stuIds: readonly QorId[]): void {
  const { homework, module } = found(call, params)
  // No class is named here, unlike in classOf, because the request gives only students.
  const own = module.registerOf(call.user)
  // All students are resolved before reopen is called. If the third of four ids is unknown, the
  // refusal comes while none of the works has been reopened. A repeated id puts the same work into
  // the list twice.
  const works = stuIds.map((stuId) => {
    const work = own.find(({ student }) => student.id === stuId)
    if (!work) throw new Refusal('STUDENT_NOT_FOUND', '该学生没有这份练习')
    return work
  })
  reopen(homework, module, works)
}

/** Without a type, all modules of the topic. */
function topicModules({ state, user }: Call, params: Values<typeof ofTopic>) {
  const homework = state.homework.find(user, params.homeworkId)
  // Ordinary homework has no holiday task, so its undefined differs from the required id and it is
  // refused as well.
  if (homework.holidayTask?.id !== params.holidayTaskId) {
    throw new Refusal('HOMEWORK_NOT_FOUND', '该假期作业中没有这项练习')
  }
  return params.type ? [moduleOf(homework, params.type)] : homework.modules
}
