/*
 * Serves the marking of a classwork: overviews by question and by student, the answers to mark,
 * the saving of marks and the preview of a question. Each request finds its classwork for the user
 * and goes on to a class, a student or a mission from there. The record functions turn these
 * objects into replies, and `AnswerPictures` is made anew for each request that shows answers,
 * since it needs that request's origin. Only saving writes marks, and it also marks the uploaded
 * files as used.
 */
import { AnswerPictures } from '../../classwork/answer_pictures'
import {
  overviewRecord,
  previewRecord,
  progressRecord,
  sectionRecords,
  shownAnswer,
  studentRecords,
  taskRecords,
} from '../../classwork/marking_records'
import { bodyEndpoint, endpoint, type Endpoint } from '../../server/endpoint'
import { flag, id, int, list, map, nullable, oneOf, optional, text } from '../../server/kinds'
import { Refusal } from '../../server/refusal'
import { classworkOf } from './classwork_of'

const marking = 'classworkcenter/teacher/markingV2'
const ofClass = { classId: id, classworkId: id }
const rect = map({ x: optional(int), y: optional(int), w: optional(int), h: optional(int) })
/**
 * One saved mark. `markingDataUrl` is also the name by which the uploaded file is looked up in
 * storage.
 */
const entry = map({
  needEmend: flag,
  missionId: id,
  rotate: int,
  markingDataUrl: text,
  correctFlag: oneOf('CORRECT', 'HALF_CORRECT', 'ERROR'),
  stuScore: text,
  itemScores: list(text),
})

export const markingEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    `${marking}/getByQuestion`,
    { query: { ...ofClass, emend: flag } },
    (call, { classworkId, classId }) => {
      const classwork = classworkOf(call, classworkId)
      const of = classwork.classOf(call.user, classId)
      // The sections come from the classwork's questions, and the callback fills in this class's
      // progress for each `seq`.
      const questionSections = sectionRecords(classwork, ({ seq }) => progressRecord(of, seq))
      return { ...overviewRecord(classwork, of), questionSections }
    },
  ),
  endpoint('GET', `${marking}/getByStudent`, { query: ofClass }, (call, params) => {
    const classwork = classworkOf(call, params.classworkId)
    const of = classwork.classOf(call.user, params.classId)
    // The same overview as by question, with the hand-ins split by the way they came in.
    return {
      ...overviewRecord(classwork, of),
      padStuDetailInfos: studentRecords(of, 'PAD'),
      paperStuDetailInfos: studentRecords(of, 'PAPER'),
    }
  }),
  endpoint(
    'GET',
    `${marking}/getAiQuestionInfo`,
    { query: { classworkId: id } },
    (call, { classworkId }) => ({
      startedQuestionInfos: classworkOf(call, classworkId).plan.aiSeqs.map((seq) => ({
        totalSeq: seq,
        questionName: String(seq),
      })),
    }),
  ),
  endpoint(
    'GET',
    `${marking}/stuQuestionInfoByStu`,
    { query: { classworkId: id, stuId: id } },
    (call, { classworkId, stuId }) => {
      const classwork = classworkOf(call, classworkId)
      // The hand-in is found from the student alone, so the request needs no class.
      const handIn = classwork.openStudent(call.user, stuId)
      const pictures = new AnswerPictures(call.state, call.origin, classwork)
      return {
        paperOriginUrl: pictures.sheets(handIn).join('@##@'),
        questionSections: sectionRecords(classwork, ({ seq }) => {
          // A question without an answer still gets its section, with just the default name,
          // because spreading undefined adds nothing.
          const answer = handIn.answerTo(seq)
          // here "name" is the student's sheet's own, and "questionName" the one to show
          return { name: '作答区', ...(answer && shownAnswer(answer, call.user, pictures)) }
        }),
      }
    },
  ),
  bodyEndpoint(
    'POST',
    `${marking}/questionMissions`,
    { body: map({ ...ofClass, questionSeqs: list(int), stuId: nullable(id) }) },
    (call, { classworkId, classId, questionSeqs, stuId }) =>
      classworkOf(call, classworkId)
        .classOf(call.user, classId)
        .handIns.filter(({ student }) => stuId === null || student.id === stuId)
        .flatMap((handIn) => taskRecords(handIn, questionSeqs)),
  ),
  bodyEndpoint(
    'POST',
    `${marking}/stuQuestionInfoV2`,
    {
      body: map({
        classworkId: id,
        missionDetailIds: list(id),
        questionRect: rect,
        rects: list(rect),
      }),
    },
    (call, { classworkId, missionDetailIds }) => {
      const classwork = classworkOf(call, classworkId)
      const pictures = new AnswerPictures(call.state, call.origin, classwork)
      return missionDetailIds
        .flatMap((wanted) => {
          // A mission can hold several answers, so the wanted one is picked out of it by id. The
          // reply follows the order of the ids in the request.
          const { mission } = classwork.missionOf(call.user, wanted)
          return mission.answers.filter((answer) => answer.id === wanted)
        })
        .map((answer) => shownAnswer(answer, call.user, pictures))
    },
  ),
  bodyEndpoint(
    'POST',
    `${marking}/batchSaveMarkingInfo`,
    { body: list(entry), query: { classworkId: id } },
    (call, entries, { classworkId }) => {
      // Files are looked up before the marks are saved and flagged after. If the lookup or the
      // save throws, no file is flagged as in use.
      const files = call.state.storage.named(entries.map(({ markingDataUrl }) => markingDataUrl))
      classworkOf(call, classworkId).save(call.user, entries)
      for (const file of files) file.inUse = true
    },
  ),
  endpoint(
    'POST',
    `${marking}/viewQuestion`,
    { query: { classworkId: id, totalSeq: int } },
    (call, { classworkId, totalSeq }) => {
      // `totalSeq` counts from 1, so 3 reads `questions[2]`. 0 or a number past the end finds
      // nothing and is refused.
      const question = classworkOf(call, classworkId).plan.worksheet.questions[totalSeq - 1]
      if (!question) throw new Refusal('QUESTION_NOT_FOUND', '题目不存在')
      return previewRecord(question)
    },
  ),
]
