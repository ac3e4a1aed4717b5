/*
 * Lets markers work through the answers that were reported as problems. For one question,
 * AnswerPile.problems yields the user's counts and hands out the next answer. Requests about a
 * single answer name it by an id, which ownProblem resolves to module and answer once it has
 * checked that there is a problem and that the user may handle it. Dealing with it saves the marks
 * through prepareSave, if need be with photos from another answer of the same student.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import { MarkingRefusal } from '../../exams/marking_refusal'
import { AnswerPile, refuseUnlessOwn } from '../../homework/answer_pile'
import { answerRecord } from '../../homework/records'
import type { WrittenAnswer } from '../../homework/written_answer'
import { bodyEndpoint, endpoint, type Call, type Endpoint } from '../../server/endpoint'
import { flag, id, int, map, oneOf, optional } from '../../server/kinds'
import { page } from '../../server/page'
import { Refusal } from '../../server/refusal'
import { markingEntry, ofQuestion } from './homework_kinds'

const exception = 'homework/teacher/homework/exception'

/** Answers that were reported as problem papers. Every marker of the homework may deal with them. */
export const problemEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    `${exception}/question_info`,
    { query: { homeworkId: id } },
    ({ state, user }, { homeworkId }) => {
      const module = state.homework.toMark(user, homeworkId)
      return module.plan.questions.flatMap(({ seq, name }) => {
        const pile = AnswerPile.problems(module, seq)
        const counts = {
          myMarkedCount: pile.markedBy(user).length,
          allTaskCount: pile.quotaOf(user),
        }
        // An empty list vanishes in flatMap, so questions in which the user has no quota are left
        // out.
        return counts.allTaskCount > 0 ? [{ questionSeq: seq, questionName: name, ...counts }] : []
      })
    },
  ),
  bodyEndpoint(
    'POST',
    `${exception}/my_question_missions`,
    { body: map(ofQuestion) },
    ({ state, user }, { homeworkId, questionSeq }) => {
      const pile = AnswerPile.problems(state.homework.toMark(user, homeworkId), questionSeq)
      return {
        allTaskCount: pile.quotaOf(user),
        myMarkedExceptionIds: pile.markedBy(user).flatMap(({ problem }) => problem?.id ?? []),
      }
    },
  ),
  bodyEndpoint(
    'POST',
    `${exception}/stu_exception_info_efficient`,
    { body: map({ ...ofQuestion, fetchCount: int, onlyNew: flag }) },
    (call, { homeworkId, questionSeq }) => {
      const module = call.state.homework.toMark(call.user, homeworkId)
      // This must precede handOut, so that a refused request has not already taken an answer from
      // the pile.
      module.refuseUnlessMarking()
      const answer = AnswerPile.problems(module, questionSeq).handOut(call.user)
      return answer ? [problemRecord(call, answer)] : []
    },
  ),
  endpoint(
    'GET',
    `${exception}/stu_exception_info`,
    { query: { exceptionId: id } },
    (call, { exceptionId }) => {
      const { answer } = ownProblem(call, exceptionId)
      // ownProblem does not compare the given id with that of the problem, so an answer found
      // under a different id is refused here.
      if (answer.problem?.id !== exceptionId)
        throw new MarkingRefusal('MARKING_MISSION_NOT_PRESENT')
      return problemRecord(call, answer)
    },
  ),
  bodyEndpoint(
    'POST',
    `${exception}/deal_un_lock`,
    { body: map({ markingInfo: markingEntry, replacementMarkingMissionDetailId: optional(id) }) },
    (call, { markingInfo, replacementMarkingMissionDetailId }) => {
      const { module, answer } = ownProblem(call, markingInfo.missionDetailId)
      module.refuseUnlessMarking()
      // Without a replacement the answer stands in for itself and passes the writer check. A
      // replacement is looked up in the same module.
      const shown = module.answer(replacementMarkingMissionDetailId ?? answer.id)
      if (shown.writer !== answer.writer)
        throw new Refusal('WRONG_REPLACEMENT', '只能置换同一学生的图片')
      // prepareSave returns a function, and the last pair of brackets runs it at once.
      answer.prepareSave(call.user, markingInfo, shown.photos)()
    },
  ),
  endpoint(
    'GET',
    `${exception}/history`,
    { query: { pageNum: int, pageSize: int, homeworkId: id, status: oneOf('SUBMIT', 'DEAL') } },
    ({ state, user }, params) => {
      // Answers without a problem fall out, then the status picks the dealt or the open ones.
      // Dealt problems come latest first. Open ones all count as time 0, so the stable sort keeps
      // them in the order of the module's answers.
      const found = state.homework
        .toMark(user, params.homeworkId)
        .answers.flatMap(({ question, problem }) => (problem ? [{ question, ...problem }] : []))
        .filter(({ dealt }) => (dealt ? 'DEAL' : 'SUBMIT') === params.status)
        .toSorted((one, other) => (other.dealt?.time ?? 0) - (one.dealt?.time ?? 0))
      return page(found, params, ({ question, reason, reporter, dealt }) => ({
        questionName: question.name,
        message: reason,
        submitUserName: reporter.name,
        dealUserName: dealt?.teacher.name ?? null,
        dealTime: dealt?.time ?? null,
      }))
    },
  ),
]

/**
 * Finds the module that holds the answer, then the answer itself. The problem is checked before
 * the ownership, so an answer without one is refused with MARKING_MISSION_NOT_PRESENT whoever
 * asks.
 */
function ownProblem({ state, user }: Call, id: QorId) {
  const module = state.homework.toMarkWith(user, id)
  const answer = module.answer(id)
  if (!answer.problem) throw new MarkingRefusal('MARKING_MISSION_NOT_PRESENT')
  refuseUnlessOwn(answer, user)
  return { module, answer }
}

/**
 * missionId carries the problem's id, not the answer's. It stands after the spread, so it would
 * replace a value of that name from answerRecord.
 */
function problemRecord(call: Call, answer: WrittenAnswer): QorJsonMap {
  const { id = null, reason = '', reporter } = answer.problem ?? {}
  return {
    ...answerRecord(call, answer),
    missionId: id,
    exceptionMessage: reason,
    submitUserName: reporter?.name ?? '',
  }
}
