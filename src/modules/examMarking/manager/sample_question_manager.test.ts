/*
 * Tests the sampling of marked answers against a fake school server: when a used up sample is
 * drawn anew, what sending an answer back does to the history, and which of several overlapping
 * draws counts. Each test sets the server's replies first, then opens a manager on them and steps
 * through the answers by id.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { FakeSchool } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { MarkingExceptionRuleChangeEvent } from '../monitor/exam_monitor_events'
import { SampleQuestionManager } from './sample_question_manager'

const draws = 'extract_stu_question_info'
let server: FakeSchool
let manager: SampleQuestionManager

const answers = (...ids: number[]) =>
  ids.map((id) => ({ markingMissionDetailId: id, stuAnswerImgUrl: 'a', markingTeacherName: '师' }))
const shown = () => manager.draw?.current?.markingMissionDetailId

/**
 * The reply has to be set before `initManager`, which starts loading at once. After `settle` the
 * first draw is on the board.
 */
async function open(...ids: number[]): Promise<void> {
  server.reply(draws, answers(...ids))
  manager = new SampleQuestionManager({ exam_paper_id: 1, teacher_id: 9 })
  manager.initManager(screenLife().signal)
  await settle()
}

/**
 * Sends nothing when no answer is shown.
 */
async function sendBack(): Promise<void> {
  const answer = manager.draw?.current
  if (answer) await manager.markingRollBack(answer, '漏判')
}

beforeEach(() => {
  // A random value of 0 makes each pick take the first candidate, so answers appear in the order
  // in which they were sent.
  vi.spyOn(Math, 'random').mockReturnValue(0)
  server = new FakeSchool()
  // Question 54 has no marked answers, so the manager passes on to 55, which has some from both
  // sources.
  server.reply('by_question_new', [
    { questionId: 54 },
    { questionId: 55, markingedCount: 3, markedArbitrationCount: 1 },
  ])
  server.reply('sample_question_info', { questionTypeCode: 'ANSWER', score: '10.0' })
  server.reply('marking_roll_back')
})
afterEach(() => vi.restoreAllMocks())

/** Looks at each answer of the draw, and asks for one more. */
async function lookThrough(count: number) {
  // The first answer is already shown, so `count` answers allow `count` - 1 steps; the call after
  // them finds the sample used up.
  for (let seen = 1; seen < count; seen++) expect(await manager.changeNext()).toBeUndefined()
  return manager.changeNext()
}

test('a used up sample is drawn anew only if the question has more answers, and stays when that fails', async () => {
  const full = Array.from({ length: 50 }, (_, at) => at + 1)
  const marked = (markingedCount: number) =>
    server.reply('by_question_new', [{ questionId: 55, markingedCount }])
  // 50 marked answers fit into one full draw, so nothing is left to fetch. With 51 another draw is
  // worth asking for.
  marked(50)
  await open(...full)
  expect(await lookThrough(50)).toBe('exhausted')
  marked(51)
  await open(...full)
  // there are only so many in the range
  server.reply(draws, answers(1, 2))
  await manager.setScoreFilter('3', '')
  expect(await lookThrough(2)).toBe('exhausted')
  server.reply(draws, answers(...full))
  await manager.setScoreFilter('', '')
  // The next draw fails, so answer 50 stays on the board and the status is still ready.
  server.cut(draws)
  expect([await lookThrough(50), shown(), manager.status]).toEqual([undefined, 50, 'ready'])
  server.reply(draws, answers(2))
  await manager.changeNext()
  expect([shown(), manager.draw?.hasLast]).toEqual([2, false])
})

test('an answer that was shown twice is gone from the history once it is sent back', async () => {
  const monitor = vi.fn<() => void>()
  ZVEventBus.on(MarkingExceptionRuleChangeEvent, monitor, screenLife().signal)
  await open(1, 2)
  await manager.changeNext()
  // Going back to 1 and then on again picks 2 a second time, so the history is 1, 2, 2.
  manager.draw?.lastStuQuestion()
  await manager.changeNext()
  expect(shown()).toBe(2)
  // Two calls at once send a single request, which is why two requests are counted at the end and
  // not three.
  await Promise.all([sendBack(), sendBack()])
  expect([shown(), manager.draw?.hasLast, manager.draw?.hasNext]).toEqual([1, false, false])
  await sendBack()
  expect(shown()).toBeUndefined()
  expect(server.requests('marking_roll_back')).toHaveLength(2)
  await settle()
  expect(monitor).toHaveBeenCalledTimes(2)
})

test('another source or range clears the board, and only the newest draw counts', async () => {
  await open(1)
  const arrive = server.replyLate(draws, answers(7))
  void manager.setScoreFilter('1.5', '')
  expect([shown(), manager.scoreFilterText]).toEqual([undefined, '1.5-10'])
  await settle()
  server.cut(draws)
  await manager.chooseSource(manager.typeList[1])
  // The answer to the replaced query arrives after the newer one has failed, and must not show up.
  await arrive()
  expect([shown(), manager.status]).toEqual([undefined, 'failed'])
  server.reply(draws, answers(8))
  await manager.retry()
  const last = server.requests(draws).at(-1)
  expect(last).toMatchObject({ questionId: 55, type: 2, lowScore: '1.5' })
  expect(last).not.toHaveProperty('highScore')
  await sendBack()
  expect(server.requests('marking_roll_back')).toMatchObject([{ missionId: ['8'], type: ['2'] }])
})
