/*
 * Serves the marking screen of an exam in three modes: ordinary marking, arbitration and
 * exceptions. Where the modes differ only in path, a table of paths by mode is turned into
 * endpoints. Nearly every request takes the same way: find the paper for the user, set up a
 * `MarkingDesk` for paper, teacher and mode, ask it for missions, and turn their details into
 * answer records. Some requests open answers by id, while the "efficient" ones have the desk hand
 * out the next that are waiting.
 */
import type { QorId, QorJsonValue } from '../../../src/json/qor_json'
import { answerRecord, missionRecord } from '../../exams/answer_record'
import type { ExamPaper } from '../../exams/exam_paper'
import { MarkingDesk } from '../../exams/marking_desk'
import type { MarkingMode } from '../../exams/mission'
import type { Mission, MissionDetail } from '../../exams/script'
import { isAssistOpen, questionRecords } from '../../exams/question_record'
import { bodyEndpoint, endpoint, type Call, type Endpoint } from '../../server/endpoint'
import { flag, id, int, list, map } from '../../server/kinds'
import { Refusal } from '../../server/refusal'
import { classText, idText } from './exam_kinds'

/**
 * The `Record` type makes the compiler ask for a path here whenever a marking mode is added.
 */
const questionPaths: Record<MarkingMode, string> = {
  exam: 'examcenter/teacher/marking/my_paper_task/question_info',
  arbitration: 'examcenter/teacher/arbitration/question_info',
  exception: 'examcenter/teacher/marking/exceptionQuestion/question_info',
}
const missionPaths: Record<MarkingMode, string> = {
  exam: 'examcenter/teacher/marking/my_mission/question_missions_app',
  arbitration: 'examcenter/teacher/arbitration/my_arbitration_missions',
  exception: 'examcenter/teacher/marking/exceptionQuestion/my_question_missions_app',
}
/**
 * Arbitration is absent because it opens its answers by POST, at `arbitration_mission_info`, with
 * the ids as the body.
 */
const answerPaths = {
  exam: 'examcenter/teacher/marking/my_mission/stu_question_info',
  exception: 'examcenter/teacher/marking/exceptionQuestion/stu_question_info',
}

/** The questions, missions and answers that the marking screen loads. */
export const answerEndpoints: Endpoint[] = [
  ...entriesOf(questionPaths).map(([mode, path]) =>
    endpoint(
      'GET',
      path,
      { query: { examPaperId: id, needMarkedDetail: flag, userId: id, classId: classText } },
      ({ state, user }, { examPaperId, userId, classId }) => {
        const paper = state.exams.paper(user, examPaperId)
        // The paper is looked up for the user who asks, but the desk is that of the teacher named
        // by `userId`. The two can differ, so the account has to be found first and an unknown one
        // is refused.
        const teacher = state.accounts.find((account) => account.id === userId)
        if (!teacher) throw new Refusal('USER_NOT_FOUND', '用户不存在')
        return questionRecords(state.sheets, new MarkingDesk(paper, teacher, mode), classId)
      },
    ),
  ),
  ...entriesOf(missionPaths).map(([mode, path]) =>
    bodyEndpoint(
      'POST',
      path,
      { body: map({ examPaperId: idText, questionIds: list(id), classId: classText }) },
      ({ state, user }, { examPaperId, questionIds, classId }) => {
        const paper = state.exams.paper(user, examPaperId)
        // The questions are turned into their group on the paper, and desk calls take that group
        // together with the class.
        const part = { group: paper.groupOf(questionIds), classId }
        const desk = new MarkingDesk(paper, user, mode)
        // what several may decide is handed out one by one
        const waiting = mode === 'exam' ? desk.waiting(part) : []
        // Finished missions come first and waiting ones after them. In arbitration and exception
        // mode the list holds finished ones only; the waiting ones are given out through
        // `handedOut`.
        const missions = [...desk.finished(part), ...waiting].map(missionRecord)
        // Arbitration wraps the list in an object, while the other modes send it bare.
        return mode === 'arbitration' ? { myMissions: missions } : missions
      },
    ),
  ),
  ...entriesOf(answerPaths).map(([mode, path]) =>
    endpoint(
      'GET',
      path,
      { query: { examPaperId: id, isFullPicture: flag, markingMissionDetailIds: list(id) } },
      (call, { examPaperId, isFullPicture, markingMissionDetailIds }) => {
        const paper = call.state.exams.paper(call.user, examPaperId)
        const details = new MarkingDesk(paper, call.user, mode).open(markingMissionDetailIds)
        return answers(call, paper, details, isFullPicture)
      },
    ),
  ),
  bodyEndpoint(
    'POST',
    'examcenter/teacher/arbitration/arbitration_mission_info',
    { query: { isFullPicture: flag }, body: list(id) },
    (call, ids, { isFullPicture }) => {
      // The request names no paper, so it is found from the first id. The ids therefore have to
      // belong to one paper.
      const paper = call.state.exams.paperWith(call.user, ids[0])
      const details = new MarkingDesk(paper, call.user, 'arbitration').open(ids)
      return answers(call, paper, details, isFullPicture)
    },
  ),
  bodyEndpoint(
    'POST',
    'examcenter/teacher/arbitration/arbitration_efficient_mission_info',
    { body: map({ examPaperId: idText, isFullPicture: flag, questionIds: list(id) }) },
    (call, request) => handedOut(call, 'arbitration', request),
  ),
  endpoint(
    'GET',
    'examcenter/teacher/marking/exceptionQuestion/stu_question_info_efficient',
    {
      query: {
        examPaperId: id,
        isFullPicture: flag,
        questionIds: list(id),
        classId: classText,
      },
    },
    (call, request) => handedOut(call, 'exception', request),
  ),
  endpoint(
    'GET',
    'examcenter/teacher/marking/my_mission/multi_stu_question_info_efficient',
    {
      query: {
        examPaperId: id,
        fetchCount: int,
        onlyNew: flag,
        questionIds: list(id),
        isFullPicture: flag,
        classId: classText,
      },
    },
    (call, { examPaperId, fetchCount, onlyNew, questionIds, isFullPicture, classId }) => {
      const paper = call.state.exams.paper(call.user, examPaperId)
      const desk = new MarkingDesk(paper, call.user, 'exam')
      // Unlike `handedOut`, this draws on what can be assisted, not on what waits for the user.
      const free = desk.assistable({ group: paper.groupOf(questionIds), classId })
      const missions = desk.handOut(free, fetchCount, { onlyNew })
      // `stuAnswers` holds one list of answers for each mission, so it is a list of lists. With
      // nothing to hand out it is empty and `hasAssistMission` is false.
      return {
        hasAssistMission: missions.length > 0,
        stuAnswers: missions.map(({ details }) => answers(call, paper, details, isFullPicture)),
      }
    },
  ),
  endpoint(
    'GET',
    'examcenter/teacher/markingset/questionDetail',
    { query: { examPaperId: id, questionId: id } },
    ({ state, user }, { examPaperId, questionId }) => {
      const paper = state.exams.paper(user, examPaperId)
      // Whether assisting is open is decided for the whole group of the question, so the single id
      // goes in as a list of one.
      const group = paper.groupOf([questionId])
      return { questionId, assist: isAssistOpen(new MarkingDesk(paper, user, 'exam'), group) }
    },
  ),
  endpoint(
    'GET',
    'examcenter/teacher/marking/exceptionQuestion/stu_question_list',
    { query: { examPaperId: id, stuUserId: id } },
    (call, { examPaperId, stuUserId }) => {
      const paper = call.state.exams.paper(call.user, examPaperId)
      const scripts = paper.openScripts().filter(({ student }) => student.id === stuUserId)
      // Takes the first mission of each of the student's scripts. A script without missions adds
      // nothing.
      const details = scripts.flatMap(({ missions }) => missions[0]?.details ?? [])
      return answers(call, paper, details, false)
    },
  ),
]

/**
 * `Object.entries` widens the keys to string; the cast gives the mode its type back. It holds as
 * long as the tables carry no keys beyond their type.
 */
function entriesOf<K extends string>(paths: Record<K, string>): [K, string][] {
  return Object.entries(paths) as [K, string][]
}

/** The next answer that waits for anybody's decision; empty when others have the rest. */
function handedOut(
  call: Call,
  mode: MarkingMode,
  request: {
    examPaperId: QorId
    questionIds: QorId[]
    isFullPicture: boolean
    classId?: QorId | undefined
  },
): QorJsonValue {
  const paper = call.state.exams.paper(call.user, request.examPaperId)
  const desk = new MarkingDesk(paper, call.user, mode)
  // Arbitration requests carry no class, so `classId` is undefined for them.
  const part = { group: paper.groupOf(request.questionIds), classId: request.classId }
  // Asks for one mission, yet the reply can hold several answers, because all details of that
  // mission are sent.
  const missions: Mission[] = desk.handOut(desk.waiting(part), 1, { onlyNew: false })
  const details = missions.flatMap((mission) => mission.details)
  return answers(call, paper, details, request.isFullPicture)
}

function answers(
  { state, origin }: Call,
  paper: ExamPaper,
  details: readonly MissionDetail[],
  isFullPicture: boolean,
): QorJsonValue[] {
  // The sheets and the request's origin are all that the records need of the call. Order is kept,
  // and no details give an empty list.
  const view = { sheets: state.sheets, origin }
  return details.map((detail) => answerRecord(view, paper, detail, isFullPicture))
}
