/*
 * Serves the exam lists and the status records of single papers. The two list routes differ only
 * in who may call: one turns staff away, the other turns away everyone else, and both then go
 * through the same filter and pager. The remaining routes look a paper up for the calling user and
 * shape its plan or classes into a record.
 */
import type { QorJsonMap } from '../../../src/json/qor_json'
import { classRecord } from '../../exams/class_record'
import type { ExamPlan } from '../../exams/exam_plan'
import { isStaff, taskRecord } from '../../exams/task_record'
import type { Call } from '../../server/endpoint'
import { bodyEndpoint, endpoint, type Endpoint } from '../../server/endpoint'
import { id, int, map, oneOf, optional, text, type Values } from '../../server/kinds'
import { page } from '../../server/page'
import { Refusal } from '../../server/refusal'

/**
 * Shared by both list routes, one reading it from the query and the other from the body, so a
 * field added here reaches both.
 */
const taskQuery = {
  pageNum: int,
  pageSize: int,
  gradeCode: text,
  subject: text,
  startDateTime: text,
  endDateTime: text,
  examType: oneOf('ONLINE', 'HAND'),
}

/** The lists of exams and of an exam's classes. */
export const taskEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    'examcenter/teacher/marking/my_paper_task',
    { query: taskQuery },
    (call, query) => {
      if (isStaff(call.user)) throw new Refusal('NO_PERMISSION', '您没有阅卷任务')
      return tasks(call, query)
    },
  ),
  bodyEndpoint(
    'POST',
    'examcenter/operation_specialist/marking/operation_paper_task',
    { body: map(taskQuery) },
    (call, query) => {
      if (!isStaff(call.user)) throw new Refusal('NO_PERMISSION', '仅限运营人员查看')
      return tasks(call, query)
    },
  ),
  endpoint(
    'GET',
    'examcenter/teacher/marking/paper_marking_status',
    { query: { examPaperId: id, classId: optional(id) } },
    ({ state, user }, { examPaperId, classId }) => {
      const paper = state.exams.paper(user, examPaperId)
      // Without a classId the status is that of the whole paper, otherwise that of the one class.
      const { status } = classId === undefined ? paper : paper.classOf(classId)
      return { ...staffRecord(paper.plan), examPaperStatus: status }
    },
  ),
  endpoint(
    'POST',
    'examcenter/teacher/markingprogress/my_class_progress',
    { query: { examPaperId: id } },
    ({ state, user }, { examPaperId }) => {
      const paper = state.exams.paper(user, examPaperId)
      return paper.plan.classes.map((examClass) => classRecord(paper, examClass, user))
    },
  ),
  endpoint(
    'GET',
    'examcenter/teacher/markingset/get_paper_bind_exam_info',
    { query: { examPaperId: id } },
    ({ state, user }, { examPaperId }) =>
      state.exams
        .paper(user, examPaperId)
        .plan.combinedExams.map((name, at) => ({ id: at + 1, name })),
  ),
]

function tasks({ state, user }: Call, query: Values<typeof taskQuery>): QorJsonMap {
  const { gradeCode, subject, examType, startDateTime, endDateTime } = query
  // An empty gradeCode, subject or endDateTime sets no limit, and an empty startDateTime becomes
  // 0. Both bounds are inclusive and compare the start of the exam: with '400' and '500', an exam
  // starting at 500 stays, even if it ends later. Text that is no number becomes NaN, which fails
  // the comparison and empties the list.
  const found = state.exams
    .of(user)
    .filter(
      ({ plan }) =>
        plan.isScanned === (examType === 'ONLINE') &&
        ['', plan.gradeCode].includes(gradeCode) &&
        ['', ...plan.subjectCodes].includes(subject) &&
        plan.startTime >= Number(startDateTime) &&
        (endDateTime === '' || plan.startTime <= Number(endDateTime)),
    )
  return page(found, query, (paper) => taskRecord(paper, user))
}

/** Who can decide about problem papers. */
function staffRecord({ subjectLeader, questionLeaders, reviewer }: ExamPlan): QorJsonMap {
  // Joins the questions of all leaders into one flat list, whose ids are sent instead of a yes or
  // no.
  const led = [...questionLeaders.values()].flat().flatMap(({ questions }) => questions)
  return {
    hasSubjectLeader: subjectLeader !== undefined,
    hasQuestionLeader: led.map((question) => question.id),
    reviewerException: reviewer ? true : null,
    showMarkingCount: true,
    showStuName: false,
  }
}
