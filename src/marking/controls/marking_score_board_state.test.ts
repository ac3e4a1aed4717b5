/*
 * Tests the keypad state together with real question and mission managers, fed by a fake server.
 * Each test opens a question, taps keys and checks what is typed, what is returned to the screen
 * and which toasts appear. The keypad doesn't save scores itself, so tests that need a saved one
 * call updateCurrentItemScore between the taps.
 */
import { beforeEach, expect, test } from 'vitest'
import type { QorJsonMap } from '../../json/qor_json'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { setSqliteEngine } from '../../sql/sqlite_database'
import { FakeServer } from '../../testing/fake_server'
import { answerRecord, missionRecord, questionRecord } from '../../testing/marking_records'
import { MissionManager } from '../manager/mission_manager'
import { QuestionManager } from '../manager/question_manager'
import type { MarkingContextValue } from '../pages/marking_context'
import { MarkingScoreBoardState } from './marking_score_board_state'
import {
  type MarkingScoreBoardKey,
  MarkingScoreBoardNotify,
} from '../models/marking_score_board_notify'

let server: FakeServer

beforeEach(() => {
  // Every query finds no rows, so the managers get nothing from a local database.
  setSqliteEngine({ run: async () => [] })
  server = new FakeServer()
})

/** The keypad for a question whose items have these full scores, with the first one under work. */
async function open(itemScores: number[], question: QorJsonMap = {}) {
  const itemInfoList = itemScores.map((questionScore) => ({ questionScore, score: null }))
  // The replies must be in place before the managers below start to load.
  server.reply('question_info', [questionRecord(1, { itemScores, ...question })])
  server.reply('question_missions_app', [missionRecord(1)])
  server.reply('stu_question_info', [answerRecord(1, { itemInfoList })])
  const questionManager = new QuestionManager()
  await questionManager.initManagerWithPaperid('7', 'exam', undefined)
  const missionManager = new MissionManager(questionManager)
  await missionManager.loading.initManagerWith()
  await missionManager.loading.loadCurrentGroupStuQuestionDetail()
  const scoreBoardNotify = new MarkingScoreBoardNotify()
  // Brings the notify to the current item; it has to follow the loading and be repeated after a
  // move to another item.
  scoreBoardNotify.updateDataSource(questionManager, missionManager)
  const marking = { questionManager, missionManager, scoreBoardNotify }
  const keypad = new MarkingScoreBoardState(marking as MarkingContextValue)
  return { ...marking, keypad }
}

const toasts = () => ZVToast.messages.map(({ text }) => text)

// Each row holds the full score, the keys, what is typed in the end and, if a key was refused with
// a message, its toast. A refused key leaves the typed text alone: 100 of 10 stays 10, and a half
// is taken for 4.5 but not for 10.
test.for<[number, MarkingScoreBoardKey[], string, string?]>([
  [8, ['0', '5'], '5'],
  [8, ['9'], '', '当前最大分值为8分'],
  [55, ['5', '5'], '55'],
  [10, ['1', '0', '0'], '10', '当前最大分值为10分'],
  [10, ['3', '.5'], '3'],
  [4.5, ['.5'], '0.5'],
  [4.5, ['3', '.5', '.5', '1'], '3.5'],
  [4.5, ['3', 'maxScore'], '4.5'],
  [4.5, ['3', 'clear', '2'], '2'],
])('of %s, %j types %j', async ([fullScore, keys, typed, toast]) => {
  const { keypad, scoreBoardNotify } = await open([fullScore])
  for (const key of keys) keypad.tapKey(key)
  expect(scoreBoardNotify.typed).toBe(typed)
  if (toast) expect(toasts()).toContain(toast)
})

// A digit starts a new score in place of the saved 1, while the half is added to it.
test.for<[MarkingScoreBoardKey[], string]>([
  [['2'], '2'],
  [['1', '2'], '12'],
  [['.5'], '1.5'],
])('after a saved 1, %j gives %j', async ([keys, typed]) => {
  const { keypad, scoreBoardNotify } = await open([15.5])
  scoreBoardNotify.showCurrentScore('1')
  expect(keys.map((key) => keypad.tapKey(key)).at(-1)).toBe(typed)
})

test('the last item is submitted, one before it confirmed; a second tap needs a new score', async () => {
  const { keypad, questionManager, missionManager, scoreBoardNotify } = await open([5, 5])
  expect(keypad.canSubmit).toBe(false)
  missionManager.updateCurrentItemScore(keypad.tapKey('4') ?? '')
  // The second tap falls within the gap of 1000 ms and gives undefined. Typing a key starts a new
  // gap, which is why the 3 further down can be submitted at once.
  expect([keypad.submitKey, keypad.tapSubmit(), keypad.tapSubmit()]).toEqual([
    'finish',
    '4',
    undefined,
  ])

  questionManager.jumpToNextItem()
  scoreBoardNotify.updateDataSource(questionManager, missionManager)
  expect([keypad.submitKey, keypad.canSubmit]).toEqual(['submit', false])
  missionManager.updateCurrentItemScore(keypad.tapKey('3') ?? '')
  expect(keypad.tapSubmit()).toBe('3')
})

test('only appointed scores reach the screen, and by themselves only to be submitted', async () => {
  const { keypad, questionManager } = await open([12], { appointScore: [[2, 10]] })
  // Without autoSubmit an appointed score is typed but not returned; it leaves the keypad only
  // through tapSubmit.
  expect([keypad.tapKey('2'), keypad.tapSubmit()]).toEqual([undefined, '2'])
  keypad.tapKey('clear')
  expect([keypad.tapKey('3'), keypad.tapSubmit()]).toEqual([undefined, undefined])
  expect(toasts()).toContain('仅可提交2,10')

  questionManager.changeAllItemSetting({ autoSubmit: true })
  keypad.tapKey('clear')
  // The 1 is only the beginning of 10 and not appointed itself, so it is held back; the 0
  // completes 10, which is returned.
  expect([keypad.tapKey('1'), keypad.tapKey('0')]).toEqual([undefined, '10'])
})
