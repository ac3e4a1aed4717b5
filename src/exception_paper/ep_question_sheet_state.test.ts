/*
 * Follows a correction from the server's rows to the entries that are sent back. The first tests
 * build questions straight from rows and tap on them; the later ones drive a whole sheet through
 * `next` against a fake server. That server is made anew before each test, so replies and recorded
 * requests do not carry over.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { QorJsonMap } from '../json/qor_json'
import { ZVConfirm } from '../kit/alerts/zv_confirm'
import { ZVToast } from '../kit/feedback/zv_toast'
import { FakeSchool } from '../testing/fake_school'
import { EPQuestionSheetState } from './ep_question_sheet_state'
import { EPClassModel } from './models/ep_class_model'
import { EPStudentModel } from './models/ep_student_model'
import {
  type EPChoiceQuestion,
  type EPOptionalGroup,
  EPQuestions,
  type EPScoredQuestion,
  imagesOf,
  titleOf,
} from './models/ep_student_question_model'

let server: FakeSchool
beforeEach(() => {
  server = new FakeSchool()
})

/**
 * `id` and `questionShowSeq` follow from the position, counted from 1. The row is spread last, so
 * it can override each of the usual values.
 */
function cardOf(...rows: QorJsonMap[]) {
  const usual = { questiontypeCode: 'ANSWER', itemCount: 4, totalScore: 4, answered: true }
  return {
    stuQuestions: rows.map((row, at) => ({
      ...usual,
      id: at + 1,
      questionShowSeq: at + 1,
      ...row,
    })),
  }
}

const studentOf = (id: number) => ({ stuExampaperId: id, name: `学生${id}`, hasException: true })

/**
 * The sheet starts at the first of two students and the first of three classes, so `next` has
 * another student and then other classes to go on to.
 */
function sheetOf(...rows: QorJsonMap[]) {
  const [currentClass, student] = [EPClassModel({ classId: 1 }), EPStudentModel(studentOf(1))]
  const classes = [currentClass, EPClassModel({ classId: 2 }), EPClassModel({ classId: 3 })]
  const students = [student, EPStudentModel(studentOf(2))]
  const questions = EPQuestions(cardOf(...rows))
  return new EPQuestionSheetState(
    { classes, currentClass, students, student, questions },
    '7',
    vi.fn(),
  )
}

// The scores are those after each tap, and a tap adds to the choices instead of replacing them.
// With the key A, C, D at 1.1 an option, A gives 1.1, A and C 2.2, all three the full 4; B on top
// makes four choices against three, which gives 0.
test.each([
  ['SCHOICE', '2', {}, 'BABA', [4, 0, 0, 0]],
  ['MCHOICE', '1,3,4', { singleScore: 1.1 }, 'ACDB', [1.1, 2.2, 4, 0]],
  ['MCHOICE', '1,3,4', { lessScore: 2 }, 'AB', [2, 0]],
  ['CHUNK_CHOICE', '1,2', { singleScore: 1.5 }, 'ACBC', [1.5, 1.5, 0, 4]],
  ['INFO_MATCHING', '1,2', { singleScore: 2 }, 'BA', [0, 4]],
  ['JUDGE', '2', {}, 'FTF', [4, 0, 0]],
  ['CLOZE', '1,2', { lessScore: 2 }, 'AB', [4, 0]],
])(
  '%s with the key %s and %o: taps on %s give %j',
  (questiontypeCode, answers, more, taps, scores) => {
    const [question] = EPQuestions(cardOf({ questiontypeCode, answers, ...more })) as [
      EPChoiceQuestion,
    ]
    const given = taps.split('').map((label) => {
      question.toggle(label)
      return question.stuScore
    })
    expect(given).toEqual(scores)
  },
)

test.each([
  ['MCHOICE', '1,3,4', 'ca', 2.2, 4],
  ['MCHOICE', '1,3,4', 'ab', 0, 0],
  ['MCHOICE', '1,3,4', '', 0, 1.1],
  ['CHUNK_CHOICE', '1,2', 'ac', 1.1, 0],
  ['SCHOICE', '4', 'd', 4, 0],
])(
  '%s with the key %s, read as "%s", shows %d, which is sent only after a tap',
  (questiontypeCode, answers, stuAnswer, score, withD) => {
    const row = { questiontypeCode, answers, stuAnswer, singleScore: 1.1 }
    const [question] = EPQuestions(cardOf(row)) as [EPChoiceQuestion]
    const shownAndSent = () => [question.stuScore, question.entries[0]?.updatedStuScore]
    expect(shownAndSent()).toEqual([score, null])
    question.toggle('D')
    expect(shownAndSent()).toEqual([withD, withD])
    // The second tap on D restores the choices as they were read, yet the score is now sent:
    // `toggle` marks the question as corrected even if the choices end up the same.
    question.toggle('D')
    expect(shownAndSent()).toEqual([score, score])
  },
)

test('a card lists what lacks a score and what must be chosen, and sends just that', () => {
  const { questions } = sheetOf(
    { choosingInfo: 'a-1', stuScore: 3, isChose: true, stuAnswerImgurl: 'p@##@@##@q' },
    { stuScore: 2, stuItemScores: '2,-1' },
    { questiontypeCode: 'MCHOICE', stuAnswer: ['c', 'aE'] },
    { choosingInfo: 'a-1', stuAnswerImgurl: 'r' },
    { choosingInfo: 'b-1', stuScore: 1 },
    { itemScores: '2,2', stuItemScores: '2,-1', questionItemShowNames: ['6(1)', '6(2)'] },
  ).card
  // The second row drops out because it has a `stuScore`, whatever its items say. The fifth is a
  // group of one with one to choose and a score, so it is settled. The fourth belongs to the group
  // that stands at the first row.
  expect(questions.map(titleOf)).toEqual(['（第1~4题 二选一）', '（第3题）', '（第6题）'])
  expect(questions.flatMap(imagesOf)).toEqual(['p', 'q', 'r'])
  const split = questions[2] as EPScoredQuestion
  expect(split.isComplete).toBe(false)
  // Only the second item is empty, so the scores become 2 and 1.5, sent as the sum 3.5 and as
  // "2.0,1.5".
  for (const score of split.scores) score.text ||= '1.5'
  expect(questions.flatMap(({ entries }) => entries)).toEqual([
    { id: 1, answered: true, isChose: true, updatedStuScore: 3 },
    { id: 4, answered: true, isChose: false, updatedStuScore: null },
    { id: 3, answered: true, updatedAnswer: 'AC', updatedStuScore: null },
    { id: 6, answered: true, updatedStuScore: 3.5, itemScores: '2.0,1.5' },
  ])
})

test('a group is saved only with the right number chosen, and a score for each', async () => {
  const chosen = { choosingInfo: 'a-2', isChose: true }
  const sheet = sheetOf({ ...chosen, stuScore: 3 }, chosen, chosen)
  // Three are chosen where two are needed, and one score is enough for `next` to tell of it. The
  // promise is left unawaited so that the dialog can be pressed while `next` is still under way.
  const told = sheet.next()
  expect(ZVConfirm.shown).toBeDefined()
  ZVConfirm.shown?.press('right')
  await told
  for (const member of (sheet.currentQuestion as EPOptionalGroup).members.slice(2)) {
    member.isChose = false
  }
  // Now two are chosen, but the second has no score: `next` returns before any dialog or request.
  await sheet.next()
  expect([ZVConfirm.shown, server.names]).toEqual([undefined, []])
})

test('a failed read keeps the saved card; empty cards and classes are passed over', async () => {
  const sheet = sheetOf({ questiontypeCode: 'SCHOICE', answers: '1' })
  // The same request with an empty list serves to read a card, so just those with entries count as
  // saves.
  const saves = () => server.requests('update').filter((sent) => (sent as []).length > 0)
  server.reply('update', cardOf({ stuScore: 1 }))
  server.cut('stulist')
  // The second call comes while the first is running and adds no save. The third finds the card
  // saved and goes straight to reading what follows.
  await Promise.all([sheet.next(), sheet.next()])
  await sheet.next()
  expect([saves().length, sheet.card.student.name]).toEqual([1, '学生1'])
  expect(await sheet.mayClose()).toBe(true)

  // An edit ends the saved state, so the card is sent once more.
  sheet.edit(() => (sheet.currentQuestion as EPChoiceQuestion).toggle('A'))
  // Class 2 has no student with an exception, so the sheet moves on to class 3. The card reply
  // changes only there: student 2 must still be read as having nothing to correct.
  server.reply('stulist', ({ classId }) => {
    if (Number(classId) === 2) return [{ ...studentOf(3), hasException: false }]
    server.reply('update', cardOf({ questiontypeCode: 'JUDGE' }))
    return [studentOf(4)]
  })
  await sheet.next()
  expect(saves()[1]).toMatchObject([{ updatedAnswer: 'A', updatedStuScore: 4 }])
  expect(sheet.card).toMatchObject({ student: { name: '学生4' }, currentClass: { classId: 3 } })

  // An untouched choice question counts as complete, so this card is saved too, as the third. No
  // class is left after it.
  await sheet.next()
  expect([saves().length, ZVToast.messages.at(-1)?.text]).toEqual([3, '异常卷已全部处理完毕'])
})
