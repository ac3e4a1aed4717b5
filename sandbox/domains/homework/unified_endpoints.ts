/*
 * Runs the marking of homework whose plan is unified. Requests reach the module by homework id
 * through moduleFor or by answer id through toMarkWith, and both ways pass unifiedOnly. For one
 * question, AnswerPile.unified then tells what a marker has done, what their quota is and which
 * answer comes next. An answer that has been handed out is later opened or saved by its id, and
 * refuseUnlessOwn guards both.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import { AnswerPile, refuseUnlessOwn } from '../../homework/answer_pile'
import type { HomeworkModule } from '../../homework/homework_module'
import { totalOf } from '../../homework/marking'
import { anonymousRecord, sectionRecords } from '../../homework/records'
import type { WrittenAnswer } from '../../homework/written_answer'
import { bodyEndpoint, endpoint, type Call, type Endpoint } from '../../server/endpoint'
import { id, int, map } from '../../server/kinds'
import { Refusal } from '../../server/refusal'
import { markingEntry, ofQuestion } from './homework_kinds'

const unified = 'homework/teacher/marking/unified'
const ofHomework = { query: { homeworkId: id } }

/** The answers of all classes are shared among the markers, each of whom has a quota. */
export const unifiedEndpoints: Endpoint[] = [
  endpoint('GET', `${unified}/homework_marking_status`, ofHomework, (call, { homeworkId }) => {
    const { plan } = moduleFor(call, homeworkId)
    return { markingStatus: plan.markingStatus, allowAssist: plan.unified?.allowsAssist === true }
  }),
  endpoint(
    'GET',
    `${unified}/my_homework_question_mark_detail`,
    ofHomework,
    (call, { homeworkId }) => {
      const module = moduleFor(call, homeworkId)
      const { period, questions } = module.plan
      const questionSections = sectionRecords(questions, ({ seq, name }) => {
        const pile = AnswerPile.unified(module, seq)
        // A question without answers gets no record of its own, yet questionTotalCount below still
        // includes it.
        if (pile.size === 0) return undefined
        const myMarkedCount = pile.markedBy(call.user).length
        return {
          questionSeq: seq,
          questionName: name,
          myMarkedCount,
          myTaskCount: pile.quotaOf(call.user),
        }
      })
      return {
        endTime: period?.end ?? null,
        questionTotalCount: questions.length,
        questionSections,
      }
    },
  ),
  endpoint(
    'POST',
    `${unified}/my_homework_missions`,
    { query: ofQuestion },
    (call, { homeworkId, questionSeq }) => {
      const pile = AnswerPile.unified(moduleFor(call, homeworkId), questionSeq)
      return {
        totalMissionCount: pile.quotaOf(call.user),
        myMissions: pile
          .markedBy(call.user)
          .map((one) => ({ missionId: one.id, score: one.shownScore ?? null })),
      }
    },
  ),
  bodyEndpoint(
    'POST',
    `${unified}/homework_efficient_mission_info`,
    { body: map({ ...ofQuestion, fetchCount: int }) },
    (call, { homeworkId, questionSeq }) => {
      const module = moduleFor(call, homeworkId)
      module.refuseUnlessMarking()
      const pile = AnswerPile.unified(module, questionSeq)
      // A marker below their quota is due another answer. With a quota of 20, someone with 19
      // marked still gets one, while at 20 the pile is asked only if the plan allows assistance.
      // Otherwise the reply is an empty list.
      const isDue = pile.markedBy(call.user).length < pile.quotaOf(call.user)
      const answer =
        isDue || module.plan.unified?.allowsAssist ? pile.handOut(call.user) : undefined
      return answer ? [missionRecord(call, answer)] : []
    },
  ),
  endpoint(
    'POST',
    `${unified}/homework_mission_info`,
    { query: { missionId: id } },
    (call, { missionId }) => {
      // The mode is checked before the answer is looked up, and the ownership before the record is
      // built, so a refused user sees nothing of the answer.
      const answer = unifiedOnly(call.state.homework.toMarkWith(call.user, missionId)).answer(
        missionId,
      )
      refuseUnlessOwn(answer, call.user)
      return missionRecord(call, answer)
    },
  ),
  bodyEndpoint(
    'POST',
    `${unified}/save_question_marking_info`,
    { body: markingEntry },
    ({ state, user }, entry) => {
      const module = unifiedOnly(state.homework.toMarkWith(user, entry.missionDetailId))
      const answer = module.answer(entry.missionDetailId)
      // Both checks must come before the save, since the function from prepareSave is run straight
      // away.
      module.refuseUnlessMarking()
      refuseUnlessOwn(answer, user)
      answer.prepareSave(user, entry)()
    },
  ),
  bodyEndpoint(
    'POST',
    `${unified}/question_marking_progress`,
    { body: map(ofQuestion) },
    (call, { homeworkId, questionSeq }) => {
      const module = moduleFor(call, homeworkId)
      const pile = AnswerPile.unified(module, questionSeq)
      // All markers of the module are listed, including those who have not marked anything yet.
      return module.markers.map((marker) => {
        const results = pile.markedBy(marker).map(({ marking }) => marking)
        // The first result decides for all of them whether there are points. Without results it is
        // undefined, so the average becomes null and the division by zero is never reached. A
        // total of 11 over three results gives 3.67.
        const hasPoints = results[0]?.score !== undefined
        return {
          tchName: marker.name,
          missionCount: pile.quotaOf(marker),
          markedCount: results.length,
          averageScore: hasPoints ? Number((totalOf(results) / results.length).toFixed(2)) : null,
        }
      })
    },
  ),
]

function moduleFor({ state, user }: Call, homeworkId: QorId): HomeworkModule {
  return unifiedOnly(state.homework.toMark(user, homeworkId))
}

/**
 * Returns the module it was given, so the check can be wrapped around a lookup.
 */
function unifiedOnly(module: HomeworkModule): HomeworkModule {
  if (!module.plan.unified) throw new Refusal('WRONG_MARKING_MODE', '本次练习不是统一批改')
  return module
}

/**
 * missionId is the answer's own id, the one that the save route expects as missionDetailId.
 */
function missionRecord(call: Call, answer: WrittenAnswer): QorJsonMap {
  return { ...anonymousRecord(call, answer), missionId: answer.id }
}
