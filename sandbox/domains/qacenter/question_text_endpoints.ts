/*
 * Delivers the HTML of a single question, found through a homework, through the id of a homework's
 * video plan, or through an exam paper. The first two routes end in homeworkQuestion, which looks
 * among the questions of the plan; the third uses paperQuestion, which looks on the printed sheet.
 * Lookups start from the calling user in each case.
 */
import type { QorId } from '../../../src/json/qor_json'
import { questionHtml } from '../../classwork/question_text'
import { type Homework, moduleOf } from '../../homework/homework'
import { videoPlanId } from '../../questions/answer_tasks'
import { graphQuestion } from '../../questions/graph_question'
import { QuestionRefusal } from '../../questions/question_refusal'
import { type Call, endpoint, type Endpoint } from '../../server/endpoint'
import { id, oneOf, text } from '../../server/kinds'

/** A homework's question goes by its number. Null: it has not been entered. */
function homeworkQuestion(homework: Homework, questionId: string): string | null {
  // seq is a number and the request sends text, so the number is turned into text: "3" finds
  // question 3, "03" finds none.
  const question = moduleOf(homework).plan.questions.find(({ seq }) => String(seq) === questionId)
  return question ? question.parts.map(questionHtml).join('') : null
}

/**
 * Searches all boxes of the sheet for the printed name of the question. If none has it, the one
 * fixed graph question is tried, and only then is the request refused.
 */
function paperQuestion({ state, user }: Call, paperId: QorId, questionId: string) {
  const { sheet } = state.exams.paper(user, paperId).plan
  const printed = sheet.boxes.flat().find(({ seqName }) => seqName === questionId)
  if (printed) return { questionContent: questionHtml(printed) }
  // Takes seqName out for the comparison, which also keeps it out of the answer.
  const { seqName, ...question } = graphQuestion
  if (seqName !== questionId) throw new QuestionRefusal('QUESTION_NOT_PRESENT')
  return question
}

export const questionTextEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    'homework/common/holidaytask/question/content/html',
    { query: { id, questionId: text } },
    ({ state, user }, sent) =>
      homeworkQuestion(state.homework.find(user, sent.id), sent.questionId),
  ),
  endpoint(
    'GET',
    'resources/exampaper/question/content/html',
    { query: { exampaperId: id, resourceSource: oneOf('HOLIDAY_COMMON'), questionId: text } },
    ({ state, user }, { exampaperId, questionId }) => {
      // The paper id in this request is that of a video plan. It is compared with the plan id
      // worked out for each homework of the user, and the first match is used.
      const homework = state.homework
        .of(user)
        .find((one) => videoPlanId(state, one) === exampaperId)
      if (!homework) throw new QuestionRefusal('QUESTION_NOT_PRESENT')
      return homeworkQuestion(homework, questionId)
    },
  ),
  endpoint(
    'POST',
    'qacenter/teacher/question/viewQuestion',
    { query: { paperId: id, questionId: text, resourceType: text, stuId: id } },
    (call, { paperId, questionId }) => ({
      questionId,
      paperId,
      courseCode: 'J_MATH',
      ...paperQuestion(call, paperId, questionId),
    }),
  ),
]
