/*
 * Serves the handling of abnormal answer cards: which classes have some, which students they
 * belong to, and the correction of a single card. The class and student lists are worked out from
 * the cards on each request, so a correction shows in them at once. The update endpoint also
 * serves for reading, since an empty list of corrections changes nothing and still returns the
 * card's questions.
 */
import type { QorJsonMap } from '../../../src/json/qor_json'
import { type CardAnswer, fullScore } from '../../exams/cards/answer_card'
import { AnswerCards } from '../../exams/cards/answer_cards'
import { gradeNames } from '../../school/school'
import { bodyEndpoint, endpoint, type Endpoint } from '../../server/endpoint'
import { flag, id, list, map, nullable, optional, real, text } from '../../server/kinds'
import { Refusal } from '../../server/refusal'
import { idText } from './exam_kinds'

const root = 'examcenter/teacher/answercardexceptiondeal'

const correction = map({
  id,
  answered: flag,
  isChose: optional(flag),
  updatedAnswer: optional(text),
  updatedStuScore: nullable(real),
  itemScores: optional(text),
})

/** Abnormal answer cards. */
export const cardEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    `${root}/classlist`,
    {
      query: {
        exampaperId: idText,
        isScanMarking: flag,
        schoolId: text,
        semester: text,
        year: text,
      },
    },
    ({ state, user }, { exampaperId }) => {
      const paper = state.exams.paper(user, exampaperId)
      // The abnormal cards are counted for each class of the plan, and classes with a count of 0
      // are then left out.
      return paper.plan.classes
        .map(({ classorg }) => ({
          classId: classorg.id,
          className: classorg.name,
          gradeName: gradeNames[classorg.gradeCode] ?? '',
          exceptionCount: state
            .part(AnswerCards)
            .of(paper, classorg.id)
            .filter((card) => card.isAbnormal).length,
        }))
        .filter(({ exceptionCount }) => exceptionCount > 0)
    },
  ),
  endpoint(
    'GET',
    `${root}/stulist`,
    { query: { classId: id, exampaperId: idText } },
    ({ state, user }, { classId, exampaperId }) =>
      state
        .part(AnswerCards)
        .of(state.exams.paper(user, exampaperId), classId)
        .map((card) => {
          // Cards without a fault are listed too; `hasException` tells them apart.
          const { name, stuNo, id: stuUserId } = card.student
          return { hasException: card.isAbnormal, stuExampaperId: card.id, name, stuNo, stuUserId }
        }),
  ),
  bodyEndpoint(
    'PUT',
    `${root}/stuquestions/update`,
    { query: { stuExampaperId: id }, body: list(correction) },
    ({ state, user, origin }, corrections, { stuExampaperId }) => {
      const cards = state.part(AnswerCards)
      const card = cards.card(user, stuExampaperId)
      // Corrections are taken only while the class is being marked. An empty list gets past this
      // check, so a card can still be viewed after marking has ended.
      if (corrections.length > 0 && card.examClass.status !== 'MARKINGPROCESS') {
        throw new Refusal('FAILURE', '本场考试已结束，无法修改')
      }
      // Has to come before the records are built, so that the reply is made from the corrected
      // card.
      card.correct(corrections)
      const stuQuestions = card.answers.map((answer) => ({
        ...questionRecord(answer),
        stuAnswerImgurl: state.sheets
          .answerImages(origin, card.student, cards.sheet, [answer.question.onSheet])
          .join('@##@'),
      }))
      return { stuQuestions }
    },
  ),
]

/**
 * Describes one answer for the correction form. Objective questions have labels and a key; for
 * others those fields fall back to the item scores, an empty text or null.
 */
function questionRecord(answer: CardAnswer): QorJsonMap {
  const { question, letters } = answer
  const { onSheet, objective, optional: member } = question
  const { seqName, itemScores } = onSheet
  // Turns the key's letters into positions from 1. With labels A to D, the key 'BD' gives 2 and 4
  // and is sent as '2,4'.
  const key = objective?.key.split('').map((letter) => objective.labels.indexOf(letter) + 1)
  // Question 12 with three item scores is shown as '12(1)', '12(2)' and '12(3)', with a single one
  // as just '12'. A question without a key always counts as answered; an objective one does so
  // once it has letters.
  return {
    id: answer.id,
    questiontypeCode: onSheet.questionTypeCode,
    questionShowSeq: Number(seqName),
    questionItemShowNames: itemScores.map((_, at) =>
      itemScores.length > 1 ? `${seqName}(${at + 1})` : seqName,
    ),
    itemCount: objective?.labels.length ?? itemScores.length,
    itemScores: itemScores.join(),
    totalScore: fullScore(question),
    answers: key?.join() ?? '',
    singleScore: objective?.singleScore ?? null,
    lessScore: objective?.lessScore ?? null,
    choosingInfo: member ? `${member.group}-${member.count}` : '',
    isChose: answer.isChose,
    answered: !objective || letters !== '',
    // the scanner's own form
    stuAnswer: letters.split(''),
    stuScore: answer.score,
    stuItemScores: answer.itemScores.join(),
  }
}
