/*
 * Answers what a leader asks while marking is going on: totals, progress by question, teacher and
 * class, who is online, and the rules for double marking. Most handlers build a MarkingMonitor
 * through monitorOf, some of them for a single class, and shape what it counts into the reply. The
 * last endpoint stores the allowed score difference on the question groups, after checkedRule has
 * passed every entry. teacherOf and paperAsking are exported because supervision resolves teachers
 * and papers in the same way.
 */
import type { QorId } from '../../../src/json/qor_json'
import { fullScore } from '../../exams/answer_record'
import { MarkingMonitor } from '../../exams/monitor/marking_monitor'
import { objectiveAverage, paperSummary } from '../../exams/monitor/paper_summary'
import { isDouble } from '../../exams/monitor/tally'
import { bodyEndpoint, type Call, endpoint, type Endpoint } from '../../server/endpoint'
import { flag, id, list, map, nullable, optional, real } from '../../server/kinds'
import { Refusal } from '../../server/refusal'

const progress = 'examcenter/teacher/markingprogress'
const ofClass = { exampaperId: id, classId: optional(id) }
const ids = optional(list(id))

/** What a leader watches while an exam is marked. */
export const monitorEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    'examcenter/teacher/exampaper/exampaperinfo',
    { query: { exampaperId: id, classIds: optional(id) } },
    (call, { exampaperId, classIds }) =>
      paperSummary(monitorOf(call, exampaperId, classIds), classIds),
  ),
  endpoint(
    'GET',
    `${progress}/monitoring/stu_avg_score`,
    { query: ofClass },
    (call, { exampaperId, classId }) =>
      objectiveAverage(monitorOf(call, exampaperId).paper.plan, classId),
  ),
  endpoint(
    'GET',
    'examcenter/teacher/monitor/teacher_online_static',
    { query: { examPaperId: id } },
    (call, { examPaperId }) => {
      const { accounts, sessions, exams } = call.state
      const { paper } = monitorOf(call, examPaperId)
      // Online means logged in and having this paper among one's exams. includes compares objects
      // by identity, so exams.of must hand out the very paper object that the monitor holds.
      const online = accounts.filter(
        (one) => sessions.isLoggedIn(one) && exams.of(one).includes(paper),
      )
      return { onlineTeacherIds: online.map((one) => one.id) }
    },
  ),
  bodyEndpoint(
    'POST',
    `${progress}/by_question_new`,
    { body: map({ examPaperId: id, teacherIds: ids, classIds: ids, questionIds: ids }) },
    (call, { examPaperId, teacherIds, classIds, questionIds }) => {
      // The monitor takes one class, so the first of the list is used. A missing list and an empty
      // one both leave the class undefined.
      const monitor = monitorOf(call, examPaperId, classIds?.[0])
      // Without teacherIds nothing is filtered by teacher. An empty list is not the same: it is
      // truthy, so teacherOf gets undefined and refuses. With questionIds, a missing list keeps
      // all questions and an empty one keeps none.
      const teacher = teacherIds && teacherOf(call, teacherIds[0])
      return monitor.questions
        .filter(({ question }) => questionIds?.includes(question.id) ?? true)
        .filter(({ group }) => !teacher || monitor.teachers(group).includes(teacher))
        .map((watched) => monitor.questionProgress(watched, teacher))
    },
  ),
  bodyEndpoint(
    'POST',
    `${progress}/by_teacher_new`,
    { body: map({ examPaperId: id, questionIds: list(id), classIds: ids }) },
    (call, { examPaperId, questionIds, classIds }) => {
      const monitor = monitorOf(call, examPaperId, classIds?.[0])
      return monitor.teachersOfQuestion(monitor.question(questionIds[0]))
    },
  ),
  ...(['arbitration', 'exception'] as const).map((mode) =>
    endpoint(
      'POST',
      `${progress}/by_teacher_${mode === 'arbitration' ? mode : 'issue'}`,
      { query: { examPaperId: id, questionId: id, classId: optional(id) } },
      (call, { examPaperId, questionId, classId }) => {
        // The mode decides the path, the tally and the field names of the reply: arbitration is
        // served under by_teacher_arbitration, exception under by_teacher_issue.
        const monitor = monitorOf(call, examPaperId, classId)
        const { group } = monitor.question(questionId)
        const { total, done } = monitor.tally(mode, group)
        const userInfoList = monitor.deciders(mode, group).map((one) => {
          const schoolName = monitor.schoolOf(one).name
          return mode === 'arbitration'
            ? { arbitratorId: one.id, arbitratorName: one.name, schoolNames: [schoolName] }
            : { userId: one.id, userName: one.name, schoolName }
        })
        // With nobody to decide for this group the whole reply is null, and the two counts are
        // dropped as well.
        return userInfoList.length > 0
          ? { totalCount: total, markedCount: done, userInfoList }
          : null
      },
    ),
  ),
  endpoint(
    'POST',
    `${progress}/teacher_school_progress`,
    { query: { examPaperId: id, schoolId: optional(id) } },
    (call, { examPaperId, schoolId }) => monitorOf(call, examPaperId).teachersOfPaper(schoolId),
  ),
  endpoint(
    'POST',
    `${progress}/class_progress`,
    { query: { examPaperId: id, queryClassStatus: flag } },
    (call, { examPaperId }) => monitorOf(call, examPaperId).classes(),
  ),
  endpoint(
    'GET',
    'examcenter/teacher/marking/get_teacher_marking_class',
    { query: { examPaperId: id, teacherId: id } },
    (call, { examPaperId, teacherId }) => {
      // This monitor is not bound to a class, because the filter below asks it about one class
      // after another. No group is named there, so the question is put for the class as a whole.
      const monitor = monitorOf(call, examPaperId)
      const teacher = teacherOf(call, teacherId)
      return monitor.paper.plan.classes
        .filter(({ classorg }) => monitor.teachers(undefined, classorg.id).includes(teacher))
        .map(({ classorg }) => ({ id: classorg.id, name: classorg.name }))
    },
  ),
  endpoint('GET', `${progress}/monitoring/question_ids`, { query: ofClass }, (call, query) =>
    monitorOf(call, query.exampaperId).questions.map(({ question }) => ({
      questionId: question.id,
      seqName: question.onSheet.seqName,
    })),
  ),
  endpoint('GET', `${progress}/monitoring/total_review`, { query: ofClass }, (call, query) =>
    monitorOf(call, query.exampaperId, query.classId).totalReview(),
  ),
  endpoint(
    'GET',
    `${progress}/monitoring/question_review`,
    { query: { ...ofClass, questionId: id } },
    (call, { exampaperId, classId, questionId }) => {
      const monitor = monitorOf(call, exampaperId, classId)
      return monitor.questionReview(monitor.question(questionId))
    },
  ),
  endpoint(
    'GET',
    `${progress}/monitoring/doubleMarkQuestionInfo`,
    { query: { examPaperId: id } },
    (call, { examPaperId }) =>
      monitorOf(call, examPaperId)
        .questions.filter(({ group }) => isDouble(group))
        .map(({ group, question }) => ({
          questionId: question.id,
          seqName: question.onSheet.seqName,
          arbitrationScoreRange: group.exceptionDifference ?? null,
          score: fullScore(question.onSheet),
        })),
  ),
  bodyEndpoint(
    'POST',
    `${progress}/monitoring/saveDoubleMarkQuestionInfo`,
    { body: list(map({ questionId: id, score: nullable(real) })) },
    (call, rules) => {
      // checkedRule throws on a bad entry, so all rules are checked before the first is stored. If
      // the third of three is wrong, the first two are not saved either.
      const checked = rules.map(({ questionId, score }) => checkedRule(call, questionId, score))
      // A null score removes the rule: it is stored as undefined, which doubleMarkQuestionInfo
      // reports as null again. A score of 0 stays 0, since ?? replaces only null and undefined.
      for (const { group, score } of checked) group.exceptionDifference = score ?? undefined
    },
  ),
]

/**
 * The user serves twice, for finding the paper and for the monitor's own view of it. Leaving out
 * classId passes undefined on.
 */
function monitorOf({ state, user }: Call, paperId: QorId, classId?: QorId): MarkingMonitor {
  return new MarkingMonitor(state.exams.paper(user, paperId), user, classId)
}

/**
 * Searches all accounts, so being found does not mean that the teacher marks a given paper. An
 * undefined id, as from an empty list, matches nobody and ends in USER_NOT_FOUND.
 */
export function teacherOf({ state }: Call, teacherId: QorId | undefined) {
  const found = state.accounts.find((one) => one.id === teacherId)
  if (!found) throw new Refusal('USER_NOT_FOUND', '用户不存在')
  return found
}

/** The request names only the question, not its exam. */
export function paperAsking({ state, user }: Call, questionId: QorId) {
  // Only the user's own exams are searched, and the first one with the question in any of its
  // groups is taken. A question of someone else's exam is refused just like one that does not
  // exist.
  const paper = state.exams
    .of(user)
    .find(({ plan }) =>
      plan.groups.some(({ questions }) => questions.some((one) => one.id === questionId)),
    )
  if (!paper) throw new Refusal('FAILURE', '题目不存在')
  return paper
}

/**
 * Writes nothing: it returns the group with its new score, and the caller stores them once all
 * entries have passed.
 */
function checkedRule(call: Call, questionId: QorId, score: number | null) {
  const monitor = new MarkingMonitor(paperAsking(call, questionId), call.user)
  const { group, question } = monitor.question(questionId)
  if (!monitor.mayChange(group)) throw new Refusal('NO_PERMISSION', '只有组长可以设置判定规则')
  // null fits because it clears the rule. Otherwise both ends are allowed: with a full score of
  // 12, 0 and 12 fit, while -1 and 12.5 do not.
  const fits = score === null || (score >= 0 && score <= fullScore(question.onSheet))
  // A difference between two marks needs two marks, so groups without double marking are refused,
  // even for null.
  if (!isDouble(group) || !fits) throw new Refusal('FAILURE', '差值有误')
  return { group, score }
}
