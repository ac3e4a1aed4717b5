/*
 * Runs the report state against a fake server, once for each way of reporting. With one student,
 * everything goes to the server at once, and refusal, lost reply and success are tried in turn on
 * the same state. With several students, nothing may be sent, and the reports must be found on the
 * answers themselves. Both tests start through `open`, which loads the reasons and picks the
 * first.
 */
import { beforeEach, expect, test } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { FakeServer } from '../../../testing/fake_server'
import { answerRecord } from '../../../testing/marking_records'
import { settle } from '../../../testing/settle'
import { MissionInfo } from '../../models/mission_info'
import type { PaperType } from '../../models/paper_type'
import { StuQuestionInfo, StuQuestionRecord } from '../../models/stu_question_info'
import { MarkingErrorPaperViewState } from './marking_error_paper_view_state'
import { screenLife } from '../../../testing/screen_life'

/**
 * This is 2^53 + 1, the smallest positive integer that a plain number can't hold: it would become
 * 9007199254740992. The expected request therefore shows that ids keep all their digits.
 */
const longId = 9007199254740993n

let server: FakeServer
beforeEach(() => {
  server = new FakeServer()
  server.reply('labels', [{ key: 3, value: '图片模糊' }])
})

/**
 * Gives each answer its own mission, marked exactly when the answer is already an exception, so
 * `exception: true` stands for a problem paper the server knows. The reasons must have settled
 * before the first one can be picked.
 */
async function open(answers: StuQuestionInfo[], isBatchMode: boolean, paperType: PaperType) {
  const groupMissions = answers.map(
    ({ markingMissionDetailId, exception }) =>
      new MissionInfo({ missionDetailIds: [markingMissionDetailId], hasMarked: exception }),
  )
  const state = new MarkingErrorPaperViewState({
    stuQuestionInfos: answers,
    groupMissions,
    isBatchMode,
    examPaperId: 7,
    paperType,
  })
  state.open(screenLife().signal)
  await settle()
  state.setReason(state.reasons.value?.[0]?.key ?? '')
  return state
}

const report = ({ exception, messageLabel, exceptionComment, isScored }: StuQuestionInfo) => [
  exception,
  messageLabel,
  exceptionComment,
  isScored,
]

const answer = (id: number, more: QorJsonMap = {}) =>
  new StuQuestionInfo(StuQuestionRecord(answerRecord(id, more)))

// The ids travel as one comma-separated value, under a different name for each paper type, and
// only the exam report carries the exam paper id.
test.each<[PaperType, QorJsonMap]>([
  ['exam', { markingMissionDetailIds: [`1,${longId}`], examPaperId: ['7'] }],
  ['arbitration', { arbitrationId: [`1,${longId}`] }],
])('one student: %s reports all answers at once', async (paperType, ids) => {
  const answers = [answer(1), answer(2, { markingMissionDetailId: longId })]
  const state = await open(answers, false, paperType)
  // A refusal is a definite answer: `confirm` gives false and the scores stay untouched.
  server.refuse('submit', 'BUSY')
  expect(await state.confirm()).toBe(false)
  expect(answers.map(({ totalScore, isScored }) => [totalScore, isScored])).toEqual([
    ['0', false],
    ['0', false],
  ])
  // A cut connection leaves the outcome open, so besides the false result `isDoubted` becomes
  // true, and still no answer is changed.
  server.cut('submit')
  expect([await state.confirm(), state.isDoubted]).toEqual([false, true])
  expect(answers.some(({ exception }) => exception)).toBe(false)
  for (const name of ['stu_question_info', 'arbitration_mission_info'])
    server.reply(name, [{ markingMissionDetailId: 1 }, { markingMissionDetailId: longId }])
  server.reply('submit', null)
  // Two calls at the same moment: the first makes the report, and the second gets false instead of
  // making another.
  expect(await Promise.all([state.confirm(), state.confirm()])).toEqual([true, false])
  expect(answers.every(({ isScored }) => isScored)).toBe(true)
  expect(server.requests('submit')[1]).toEqual({ comment: [''], messageLabel: ['3'], ...ids })
})

test('several students: the chosen ones go out with the next submission', async () => {
  // `known` is marked and has no label, so it can't be chosen. With the reason set but nothing
  // chosen yet, `canConfirm` is false too.
  const [known, reported, other] = [answer(1, { exception: true }), answer(2), answer(3)]
  const state = await open([known, reported, other], true, 'exam')
  expect([state.canConfirm, state.canChoose(known)]).toEqual([false, false])
  // `other` is toggled twice and so ends up outside the choice, leaving only `reported`.
  state.toggle(other)
  state.toggle(reported)
  state.toggle(other)
  state.setComment('第二行')
  expect([state.canConfirm, await state.confirm()]).toEqual([true, true])
  expect(report(reported)).toEqual([true, '3', '第二行', true])
  expect(report(other)).toEqual([false, '', '', false])
  // The new report has the label '3', which keeps it choosable although it is now an exception.
  // The empty request list proves that batch mode sent nothing.
  expect([state.canChoose(reported), server.requests('submit')]).toEqual([true, []])
})
