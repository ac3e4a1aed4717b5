/*
 * Drives a whole `MarkingPageState` against a fake server, a memory host and fake pictures, and
 * checks both what is on the screen and which requests went out. `beforeEach` lays down the
 * default replies, `open` builds the page and loads its first group, and small helpers then score,
 * submit and move as the controls would. The page, the server and `results` are module variables
 * that the helpers share, so replies for the first load must be set before `open`. A reply that is
 * replaced later plays a change at the school. Work started with `void` is still running until
 * `settle` has been awaited.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { QorJsonMap } from '../../json/qor_json'
import { setHost } from '../../host/current_host'
import { FakeServer } from '../../testing/fake_server'
import { answerRecord, missionRecord, questionRecord } from '../../testing/marking_records'
import { MemoryHost } from '../../testing/memory_host'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { toasts } from '../../testing/toasts'
import { MarkingPageBackEvent } from '../marking_events'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import { setSqliteEngine } from '../../sql/sqlite_database'
import { pictureFates, TestPicture } from '../../testing/test_picture'
import { settle } from '../../testing/settle'
import type { MarkingScoreBoardKey } from '../controls/keypad/marking_score_board_notify'
import { MarkingSetting, type MarkingSettingValues } from '../models/marking_setting'
import { type MarkingPageArguments, MarkingPageState } from './marking_page_state'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ExamMarkingNet } from '../../net/exam_marking_net'
import { ZVNetConfig } from '../../net/zv_net_config'
import { screenLife } from '../../testing/screen_life'
import type { MarkingPageScoring } from './marking_page_scoring'

/**
 * Carries scores as well as reports of ordinary papers. Arbitrations and decided problem papers go
 * out under other names, so `saved` doesn't count them.
 */
const save = 'batch_save_marking_exception_info'

let server: FakeServer
let device: MemoryHost
let page: MarkingPageState
let life: AbortController
/**
 * Closing the layer ends the life of the screen, as its signal would in the app. `life` is read
 * when the mock is called, so one mock serves the page of every test.
 */
const layer = { close: vi.fn(() => life.abort()) }

/** What the missions say: the results of the first answers. */
let results: readonly (number | undefined)[]
/**
 * Answer 1 reads `results[0]`, and an undefined result becomes null, which is no score. After
 * `open([3, _])` answer 1 has its 3 and answer 2 has nothing, in line with the mission list.
 */
const savedRecord = (id: number) =>
  answerRecord(id, { itemInfoList: [{ questionScore: 5, score: results[id - 1] ?? null }] })

beforeEach(() => {
  // Emptied first, because the reply for the answers reads it at each request and would otherwise
  // serve scores of the test before.
  results = []
  setSqliteEngine({ run: async () => [] })
  setHost((device = new MemoryHost()))
  vi.stubGlobal('Image', TestPicture)
  server = new FakeServer()
  server.reply('paper_marking_status', {
    examPaperStatus: 'MARKINGPROCESS',
    hasSubjectLeader: true,
  })
  // Two questions by default, so that the end of the first one can offer a next one. The server
  // must exist before this call.
  ask({}, {})
  // A function, not a fixed reply: a test that changes `results` after `open` changes what the
  // next load brings.
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    (markingMissionDetailIds as string[]).map((id) => savedRecord(Number(id))),
  )
  server.reply('questionDetail', { assist: false })
  server.reply(save, null)
})

afterEach(() => {
  // An alert left open would still be `ZVConfirm.shown` in the next test. The close mock and the
  // picture fates are module-wide too, and are emptied for the same reason.
  for (const one of zvNavigator.live) one.close()
  layer.close.mockClear()
  pictureFates.clear()
})

/** The questions of the paper. */
function ask(...questions: QorJsonMap[]): void {
  // Ids count from 1 in the order given. The fields of `more` come last and so override the 9
  // unmarked ones.
  const records = questions.map((more, at) =>
    questionRecord(at + 1, { totalUnMarkedCount: 9, ...more }),
  )
  server.reply('question_info', records)
}

/** The screen with its first answers. A mission is its score, or undefined: unmarked. */
async function open(
  scores: (number | undefined)[],
  setting: MarkingSettingValues = {},
  entry: Partial<MarkingPageArguments> = {},
): Promise<void> {
  // Set before the page loads, so that the mission list and the answers tell the same story.
  results = scores
  server.reply(
    'question_missions_app',
    scores.map((score, at) => missionRecord(at + 1, score)),
  )
  page = new MarkingPageState({ exam_paper_id: 7, ...entry }, layer)
  life = screenLife()
  page.open(life.signal)
  await settle()
  // Settings are changed on the loaded page, by the way of the sheet, since `change` needs an
  // answer to start from. A batch setting loads a new group, hence the second wait, and only then
  // are the ids known for which pictures can be shown.
  if (Object.keys(setting).length > 0) change(setting)
  await settle()
  showPictures()
}

/** In a batch, the list tells of them. */
function showPictures(ids = shown()): void {
  // Ids that aren't in `ids` are set to have no picture: `showPictures([1, 3])` with three
  // students holds back that of the second. A group that comes later needs its own call.
  for (const id of shown()) page.gate.setPicture(id, ids.includes(id))
}

/** As the sheet does. */
function change(values: MarkingSettingValues): void {
  const setting = page.missions.answers.shownSetting
  if (!setting) throw new Error('no question')
  // A copy is edited, because the page compares the confirmed setting with the one still in use to
  // find out what changed. The result isn't awaited, as an alert may come first.
  const edited = MarkingSetting.newSettingFromSetting(setting)
  edited.change(values)
  void page.confirmSetting(edited)
}

/**
 * Stands for an unmarked mission in the arguments of `open`.
 */
const _ = undefined
const shown = () =>
  page.missions.answers.currentStuQuestionInfos.map((one) => one.markingMissionDetailId)
/**
 * One flat list, student after student and item after item. An item without a score reads as an
 * empty string, not as null.
 */
const scores = () =>
  page.missions.answers.currentStuQuestionInfos.flatMap(({ itemInfoList }) =>
    itemInfoList.map(({ score }) => score),
  )
/**
 * One entry for each request, each a list of answers. `toMatchObject` overlooks additional fields
 * but not additional entries, so these checks also prove that nothing else was sent.
 */
const saved = () => (server.requests(save) as QorJsonMap[]).map(({ markingInfos }) => markingInfos)
/**
 * Hands over a finished text and bypasses what the keypad has collected; `press` below goes
 * through the keypad, where a key is added to earlier ones.
 */
const type = (...keys: Parameters<MarkingPageScoring['keypadCallBack']>) =>
  void page.run(() => page.scoring.keypadCallBack(...keys))
/** As the keypad does. */
function press(key: MarkingScoreBoardKey): void {
  const score = page.notifiers.keypad.tapKey(key)
  if (score !== undefined) type(score, key)
}
/**
 * With `rightWrong` all items get full marks or zero and the value itself isn't used, so
 * `give('5', true)` means "all right" whatever the items are worth.
 */
const give = (value: string, rightWrong?: boolean) =>
  void page.run(() => page.scoring.columnsCallBack(value, rightWrong))
/**
 * Starts the submit directly by its outcome, past the checks that the keypad's key makes.
 */
const submit = () => page.run(() => 'submitWanted')
/**
 * Tells the loading whether the question was reset, as that is another kind of refresh for it.
 */
const refresh = () => page.run(() => page.loading.refreshAction(page.view === 'reset'))

const submitKey = () => [page.scoring.submitKey, page.scoring.canConfirm]

/** Does not wait for an alert that follows. */
async function mark(): Promise<void> {
  give('3')
  // When the last student is done, the submit waits for the teacher's answer to an alert. The race
  // lets the test go on at that point and look at the alert.
  await Promise.race([submit(), settle()])
  await settle()
}

/** Where the screen asks. */
async function stay(): Promise<void> {
  await settle()
  // Does nothing when no alert is up, so it can be used where only some cases of a table ask.
  ZVConfirm.shown?.press('left')
  await settle()
}

/**
 * Leaves the answer and returns to it, so that it is put together again from the server's reply
 * and from what the page has kept.
 */
async function stepBackAndForth(): Promise<void> {
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  await page.run(() => page.moves.nextGroupStu())
  await settle()
}

// The save is held back so that the second submit key falls into the wait. It brings another
// score, 3, which must neither be sent nor land on the answer that is leaving or the one that
// comes.
test('a typed score is submitted once, and the next student is there', async () => {
  await open([_, _])
  expect(page.canSubmit).toBe(false)
  type('4', '4')
  expect(page.canSubmit).toBe(true)
  const release = server.hold(save)
  type('4', 'submit')
  type('3', 'submit')
  await release()
  expect(saved()).toMatchObject([[{ markingMissionDetailId: 1, stuScore: '4.0' }]])
  expect(shown()).toEqual([2])
  expect(scores()).toEqual([''])
  expect(page.notifiers.keypad.typed).toBe('')
  expect(page.markingContentReady).toBe(true)

  // sent back meanwhile: nothing of the old result is left
  await page.run(() => page.moves.lastGroupStu())
  // `results` is still empty, so the school reports no score for the first answer, and the 4 that
  // was sent must not come back from what the page remembers.
  expect([shown(), scores()]).toEqual([[1], ['']])
})

// The first case has only a message, which is shown as it is; the second has only a code, for
// which the page has its own words. The score must survive both, as the teacher will simply submit
// again.
test.each([
  ['', '服务器繁忙', '服务器繁忙'],
  ['MARKING_STATUS_INVALID', '', '考试不在批阅状态'],
])('refused with %j %j, everything stays on the screen', async (code, message, toast) => {
  await open([_, _])
  server.refuse(save, code, message)
  give('3')
  await submit()
  expect(toasts()).toEqual([toast])
  expect([shown(), scores(), page.canSubmit]).toEqual([[1], ['3'], true])
})

// The new list has lost mission 1, and its score of 1 goes with it. The 3 and the 4 were never
// saved, so they have to be found again by their answers and not by their places, which have moved
// up by one.
test.each([
  ['a colleague was faster', 'MARKING_MISSION_MARKED', '', '任务已被其他教师批阅'],
  ['the leader has moved one answer', 'NO_PERMISSION', '这不是您的批阅任务', '这不是您的批阅任务'],
])('%s: what is left comes, with its scores', async (_name, code, message, toast) => {
  await open([_, _, _], { batchMode: '1', appealCount: 3 })
  // The 1 is confirmed with its own key; the other two move on by themselves.
  for (const score of ['1', '3', '4'] as const) type(score, score === '1' ? 'finish' : score)
  server.refuse(save, code, message)
  server.reply('question_missions_app', [missionRecord(2), missionRecord(3)])
  await submit()
  await settle()
  expect(toasts()).toEqual([toast])
  expect([shown(), scores()]).toEqual([
    [2, 3],
    ['3', '4'],
  ])
})

// The first item is worth 15, so a 1 may still become 10 to 15 while a 3 is finished. Confirming,
// or choosing from the columns, settles the 1 as well. "All right" fills both items at once, so no
// item is left to go to and the submit begins by itself.
test.each<[string, string, number, () => void]>([
  ['a complete typed score', '3', 1, () => type('3', '3')],
  ['a typed score that can grow', '1', 0, () => type('1', '1')],
  ['one that is confirmed', '1', 1, () => type('1', 'finish')],
  ['one from the columns', '1', 1, () => give('1')],
  ['all right', '15', 0, () => give('15', true)],
])('after %s the item is left, or not', async (_name, score, row, tap) => {
  ask({ itemScores: [15, 2] })
  const itemInfoList = [15, 2].map((questionScore) => ({ questionScore, score: null }))
  server.reply('stu_question_info', [answerRecord(1, { questionScore: 17, itemInfoList })])
  await open([_], { autoSubmit: true })
  tap()
  expect(scores()[0]).toBe(score)
  expect(page.questions.currentIndexPath.row).toBe(row)
  // Read before waiting: only the last case has nothing more to score, and so it alone has started
  // to submit.
  expect(page.missions.activity.status).toBe(score === '15' ? 'submitting' : 'none')
  await settle()
})

// With two missions, 3 and unmarked, the page opens on the second. Back at the first, a 4 is
// complete and `autoSubmit` is on, yet nothing may go out, because one slip of a key would replace
// a saved result.
test('a saved score is replaced by a submit, never by one key', async () => {
  await open([3, _], { autoSubmit: true })
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  press('4')
  await settle()
  expect([saved(), shown(), scores()]).toEqual([[], [1], ['4']])
  await submit()
  expect(saved()).toMatchObject([[{ stuScore: '4.0' }]])
})

// The right button submits and goes on, the left one gives the correction up and goes on, and
// closing the alert without an answer stays with the student.
test.each([
  ['left', []],
  ['right', [[{ stuScore: '4.0' }]]],
  [undefined, []],
] as const)('a correction is not left unasked; after %j', async (button, sent) => {
  serveResult(3)
  await open([3, _])
  const goOn = () => void page.leave(() => page.moves.nextGroupStu())
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  goOn()
  await settle()
  // Nothing was changed yet, so the first attempt to leave asks nothing.
  expect([ZVConfirm.shown, shown()]).toEqual([undefined, [2]])
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  press('4')
  goOn()
  expect(ZVConfirm.shown?.message).toBe('当前批改尚未提交')
  if (button) ZVConfirm.shown?.press(button)
  else zvNavigator.top?.close()
  await settle()
  // `sent` is empty in two cases for different reasons: once the correction was given up, once the
  // teacher is still on it.
  expect([saved(), shown()]).toMatchObject([sent, [button ? 2 : 1]])
  // a leader sends the answer back: what was given up is gone
  serveResult(null)
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  expect([shown(), scores()]).toEqual([[1], ['']])
})

/** The first answer has this result, the others none. */
function serveResult(score: number | null): void {
  // The ids may come as one value or as a list; `flat` makes both a list. `Number` then lets "1"
  // and 1 compare as equal.
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    [markingMissionDetailIds].flat().map((one) => {
      const [id, questionScore] = [Number(one), 5]
      return answerRecord(id, { itemInfoList: [{ questionScore, score: id === 1 ? score : null }] })
    }),
  )
}

// The fourth value is the right button of the alert, or undefined when the teacher can go unasked.
// A starting score is nobody's work and a 4 turned back into the saved 3 is no change. A cleared
// result can't be submitted, so the only offer is to go on marking.
test.each<[string, number | null, () => void, string | undefined]>([
  ['the starting score', null, () => {}, undefined],
  ['a score for an open answer', null, () => give('3'), '提交'],
  ['a correction that was taken back', 3, () => ['4', '3'].forEach((one) => give(one)), undefined],
  ['a result that was cleared', 3, () => press('clear'), '继续批阅'],
])('on the way out with %s', async (_name, score, act, offer) => {
  serveResult(score)
  await open([score ?? _, _], { appealType: 'click' })
  if (score) await page.run(() => page.moves.lastGroupStu())
  await settle()
  act()
  void page.leaveScreen()
  await settle()
  expect(ZVConfirm.shown?.right).toBe(offer)
  ZVConfirm.shown?.press('right')
  await settle()
  const isOut = offer !== '继续批阅'
  // A submit is expected only where one was offered, and the screen closes in every case but the
  // one in which the teacher chose to stay.
  expect([saved().length, layer.close.mock.calls.length]).toEqual([
    Number(offer === '提交'),
    Number(isOut),
  ])
})

// The reply for the questions is held, so the teacher leaves in the middle of that load. The
// correction must still be asked about and saved, and the list of questions must not open over the
// next student.
test('a correction is asked about also while the questions are read for their list', async () => {
  serveResult(3)
  await open([3, _])
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  press('4')
  const reply = server.hold('question_info')
  const showList = vi.fn()
  void page.run(() => page.loading.reloadQuestions(showList))
  void page.leave(() => page.moves.nextGroupStu())
  await reply()
  ZVConfirm.shown?.press('right')
  await settle()
  expect([saved(), shown()]).toMatchObject([[[{ stuScore: '4.0' }]], [2]])
  expect(showList).not.toHaveBeenCalled()
})

// The 2 may or may not have reached the school, so the saved result is no longer known. Even a 3,
// which equals the old score, is therefore a change that has to be sent.
test.each([
  ['a new score', _, '4'],
  ['the old score', 3, '3'],
])('%s after a submit without a reply is not left unasked', async (_name, old, score) => {
  serveResult(old ?? null)
  await open([old])
  // The only mission is marked already, so no answer is up until the teacher asks for the marked
  // ones.
  if (old) await page.run(() => page.moves.modifyMarkedAction())
  await settle()
  server.cut(save)
  give('2')
  await submit()
  give(score)
  void page.leave(() => page.moves.continueMarking())
  expect([ZVConfirm.shown?.message, shown()]).toEqual(['当前批改尚未提交', [1]])
})

// The list calls the mission unmarked while its answer arrives with a 3. The answer decides:
// replacing that 3 is a correction, and leaving it asks.
test('a result that the list did not know of is corrected like any other', async () => {
  serveResult(3)
  await open([_, _])
  give('4')
  void page.leave(() => page.moves.nextGroupStu())
  expect([ZVConfirm.shown?.message, shown()]).toEqual(['当前批改尚未提交', [1]])
})

/**
 * The two steps are separate because leaving an open answer for a neighbour asks nothing, while
 * leaving the screen does.
 */
async function lookBackAndOut(): Promise<void> {
  void page.leave(() => page.moves.lastGroupStu())
  await settle()
  void page.leaveScreen()
  await settle()
}

// The 4 belongs to the second answer while the first one is on the screen. The right button leads
// back to the 4 instead of closing; only the left button, on the second way out, lets it go.
test('on the way out an answer that was left is not forgotten with its score', async () => {
  serveResult(3)
  await open([3, _])
  press('4')
  await lookBackAndOut()
  expect([shown(), ZVConfirm.shown?.message]).toEqual([[1], '第1题还有批改尚未提交'])
  ZVConfirm.shown?.press('right')
  await settle()
  expect([shown(), scores(), layer.close.mock.calls]).toEqual([[2], ['4'], []])
  await lookBackAndOut()
  ZVConfirm.shown?.press('left')
  await settle()
  expect(layer.close).toHaveBeenCalledOnce()
})

// Answer 1 refuses to load and is still the first open one, so going to the first unmarked student
// would fail again. The way back must aim at answer 2, which has the unsent 4.
test('the way back leads to the very answer that was left, past one that can’t be loaded', async () => {
  const refusal = { code: 'FAILURE', msg: '作答数据异常' }
  server.reply('stu_question_info', ({ markingMissionDetailIds }) => {
    // `Number` of a list with one entry gives that entry, so `['2']` becomes 2. This works only
    // while one answer is asked for at a time.
    const id = Number(markingMissionDetailIds)
    return id === 1 ? { refusal } : [answerRecord(id)]
  })
  await open([_, _, _])
  await page.run(() => page.moves.nextGroupStu())
  await settle()
  press('4')
  await lookBackAndOut()
  expect([page.view, ZVConfirm.shown?.message]).toEqual(['failed', '第1题还有批改尚未提交'])
  ZVConfirm.shown?.press('right')
  await settle()
  expect([page.view, shown(), scores()]).toEqual(['answers', [2], ['4']])
})

const marked = (id: number) => answerRecord(id, { itemInfoList: [{ questionScore: 5, score: 5 }] })
/**
 * Full marks are 8 here and 5 in the default reply, so a score given for the old item no longer
 * fits.
 */
const worthMore = answerRecord(2, { itemInfoList: [{ questionScore: 8, score: null }] })

// The server changes its mind only after the answer was left, so the page can know of it solely by
// asking again on the way out. In all three cases the unsent 4 has lost its answer and the screen
// closes without a word.
test.each([
  ['marked by a colleague', () => server.reply('stu_question_info', [marked(2)])],
  ['given to a colleague', () => server.refuse('stu_question_info', 'NO_PERMISSION')],
  ['given other items', () => server.reply('stu_question_info', [worthMore])],
])('nothing is asked on the way out about an answer that was %s', async (_name, settleIt) => {
  serveResult(3)
  await open([3, _])
  press('4')
  void page.leave(() => page.moves.lastGroupStu())
  await settle()
  settleIt()
  void page.leaveScreen()
  await settle()
  expect([ZVConfirm.shown, layer.close.mock.calls.length]).toEqual([undefined, 1])
})

// A group of two means another load, which would carry the correction away. After the alert the 4
// is saved first, and the new layout then starts with the open students 2 and 3.
test('settings that lead to other answers ask about a correction, and hold all the same', async () => {
  serveResult(3)
  await open([3, _, _])
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  give('4')
  change({ batchMode: '1', appealCount: 2 })
  ZVConfirm.shown?.press('right')
  await settle()
  expect([saved(), shown()]).toMatchObject([[[{ stuScore: '4.0' }]], [2, 3]])
})

// Full marks of 15 make the mistake visible: a key added to the old 1 would give 12. After a score
// from elsewhere the keypad starts from nothing, so the 2 stands alone, and the columns follow
// each key.
test.each<[string, string, () => void]>([
  ['the columns', '3', () => give('3')],
  ['"全对"', '15', () => give('15', true)],
  ['a tick', '0', () => void page.run(() => page.scoring.listCallBack('0'))],
])('after a score from %s a key begins anew', async (_name, score, tap) => {
  ask({ itemScores: [15] })
  const itemInfoList = [{ questionScore: 15, score: null }]
  server.reply('stu_question_info', [answerRecord(1, { questionScore: 15, itemInfoList })])
  await open([_])
  const { columns } = page.notifiers
  press('1')
  expect([scores(), columns.currentScore]).toEqual([['1'], '1'])
  tap()
  expect(scores()).toEqual([score])
  press('2')
  expect([scores(), columns.currentScore]).toEqual([['2'], '2'])
  // Clearing empties the answer and the columns together, and without a score nothing can be
  // submitted.
  press('clear')
  expect([scores(), columns.currentScore, page.canSubmit]).toEqual([[''], '', false])
})

// A report counts as a score of 0, and the keypad confirms that same 0 with its submit key. Since
// the two are equal the score isn't set again, which would have turned the report into an ordinary
// result.
test('a problem paper stays one when the keypad submits it', async () => {
  await open([_, _], { batchMode: '1', appealCount: 2 })
  type('3', '3')
  page.missions.answers.getCurrentQuestionInfo()?.reportAsProblem('1', '')
  type('0', 'submit')
  await settle()
  expect(server.requests(save)).toMatchObject([
    { markingInfos: [{ stuScore: '3.0' }], exceptionInfos: [{ messageLabel: '1' }] },
  ])
})

// Papers 1 and 3 of four are reported. The 2 goes to student 2, the next step jumps over 3, and
// the 4 lands on student 4. Without the jump it would replace the report of the third.
test('a steady hand passes the problem papers of a list', async () => {
  await open([_, _, _, _, _], { batchMode: '1', appealCount: 4 })
  const [first, , third] = page.missions.answers.currentStuQuestionInfos
  for (const answer of [first, third]) answer?.reportAsProblem('1', '')
  page.scoring.passReported()
  give('2')
  give('4')
  // Only reported papers could follow, so the current student counts as the last one.
  expect(page.scoring.submitKey).toBe('submit')
  await submit()
  expect(server.requests(save)).toMatchObject([
    {
      markingInfos: [{ markingMissionDetailId: 2 }, { markingMissionDetailId: 4, stuScore: '4.0' }],
      exceptionInfos: [{ markingMissionDetailId: 1 }, { markingMissionDetailId: 3 }],
    },
  ])
})

// The answer arrives as reported, with its 0, which no default score may replace. The submit ends
// as saved without any request, since the school already has what would be sent.
test.each<[string, MarkingSettingValues, Partial<MarkingPageArguments>]>([
  ['one student', {}, {}],
  ['a list', { batchMode: '1', appealCount: 2, defaultValue: 'right' }, {}],
  ['an arbitration', {}, { paper_type: 'arbitration' }],
])('in %s, a report that the school has is kept, though its reply was lost', async (...given) => {
  // The name is used by the title only; the other two are taken out of the rest parameter.
  const [, setting, entry] = given
  const itemInfoList = [{ questionScore: 5, score: 0 }]
  const reported = [answerRecord(1, { exception: true, itemInfoList })]
  server.reply('stu_question_info', reported)
  server.reply('my_arbitration_missions', { myMissions: [] })
  server.reply('arbitration_efficient_mission_info', reported)
  await open([_], setting, entry)
  expect([scores(), page.canSubmit]).toEqual([['0'], true])
  expect(await page.submitHere()).toBe('saved')
  expect(server.names.filter((name) => name.startsWith('batch_save'))).toEqual([])
})

// A report changes the teacher's progress just as a score does, so the host is told to refresh
// when the screen closes.
test('the host hears of a report as of any result', async () => {
  await open([_, _], {}, { class_id: 3 })
  for (const answer of page.missions.answers.currentStuQuestionInfos) answer.reportAsProblem('', '')
  await page.run(() => 'saved')
  page.backAction()
  await settle()
  expect(device.calls.map(({ method }) => method)).toContain('refresh')
})

// Without a reply nobody knows whether the report counts, so the answer must be read again before
// anything else can be done with it. That load is cut too, which leaves an empty screen on which a
// submit does nothing.
test.each<[string, number | undefined, boolean]>([
  ['open answer arrived', _, true],
  ['saved answer arrived', 5, true],
  ['open answer never arrived', _, false],
  ['saved answer never arrived', 5, false],
])('no reply came to a report: that of an %s, which shows at once', async (_name, old, isThere) => {
  serveResult(old ?? null)
  await open([old, _])
  if (old) await page.run(() => page.moves.lastGroupStu())
  await settle()
  give('3')
  server.cut('stu_question_info')
  await page.run(() => 'reportDoubted')
  await submit()
  expect([page.view, shown(), page.canSubmit, saved()]).toEqual(['failed', [], false, []])
  // What the school has now: the 0 of the report if it arrived, otherwise the earlier result or
  // none.
  const score = isThere ? 0 : (old ?? null)
  const itemInfoList = [{ questionScore: 5, score }]
  server.reply('stu_question_info', ({ markingMissionDetailIds }) => [
    answerRecord(Number(markingMissionDetailIds), { exception: isThere, itemInfoList }),
  ])
  void page.retry()
  await settle()
  const [answer] = page.missions.answers.currentStuQuestionInfos
  // If the report is there it replaces the 3. If it isn't, the 3 that was given before comes back
  // and can be submitted.
  expect([answer?.exception, scores(), page.canSubmit]).toEqual([
    isThere,
    [isThere ? '0' : '3'],
    true,
  ])
  const [mission] = page.missions.list.missions
  // The list shows the old 5 only where it still holds; a reported answer has no score in the
  // list.
  expect(mission?.score).toBe(old && !isThere ? '5' : '')
  await submit()
  // a report is left as it is
  expect(saved()).toMatchObject(isThere ? [] : [[{ stuScore: '3.0' }]])
})

// Missions 1 and 2 form the saved group. Only the 5 goes out at first, as the second student's 4
// is untouched.
test('of the saved results of a list only the changed ones go out', async () => {
  await open([3, 4, _], { batchMode: '1', appealCount: 2 })
  const goBack = async () => {
    await page.run(() => page.moves.lastGroupStu())
    await settle()
    showPictures()
  }
  await goBack()
  give('5')
  server.cut(save)
  await submit()
  // the school may have the 5
  page.missions.list.selectStuQuestionAtIndex(0)
  // The 3 equals the result that was loaded, but the lost reply leaves open which score the school
  // has, so it has to be sent all the same.
  give('3')
  server.reply(save, null)
  await submit()
  expect(saved()).toMatchObject([
    [{ markingMissionDetailId: 1, stuScore: '5.0' }],
    [{ markingMissionDetailId: 1, stuScore: '3.0' }],
  ])
  await goBack()
  await submit()
  // Looking at the group again and submitting it unchanged adds no third request and still leads
  // on to the open student.
  expect([saved().length, shown()]).toEqual([2, [3]])
})

// The list that arrives after the submit still calls 1 and 2 unmarked. The page must trust its own
// two zeros over it, or the teacher would mark both again; only mission 3 is new work.
test('who was just saved stays saved, though the new list is older than that', async () => {
  await open([_, _], { batchMode: '1', appealCount: 2, defaultValue: 'right' })
  for (const score of ['0', '0']) give(score)
  // one has come, or come back, which the school lists first
  server.reply('question_missions_app', [missionRecord(3), missionRecord(1), missionRecord(2)])
  await submit()
  const { list } = page.missions
  expect([shown(), scores()]).toEqual([[3], ['5']])
  // The saved ones keep their places in front, although the school lists the newcomer first.
  expect(list.missions.map(({ score }) => score)).toEqual(['0', '0', ''])

  server.reply('question_missions_app', [
    missionRecord(1, 0),
    missionRecord(2, 0),
    missionRecord(3),
  ])
  showPictures()
  void submit()
  await settle()
  expect(ZVConfirm.shown?.message).toContain('您本题任务量已完成')
  expect(saved()).toHaveLength(2)
})

// The server leaves out answer 2, so a group of three shows two students. They can be scored and
// submitted without the one that a colleague holds, and the fourth student follows.
test('a colleague has one of several students: the others are marked, and then the rest', async () => {
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    (markingMissionDetailIds as string[]).flatMap((id) => (id === '2' ? [] : answerRecord(+id))),
  )
  await open([_, _, _, _], { batchMode: '1', appealCount: 3 })
  for (const score of ['3', '4']) give(score)
  await submit()
  const results = [{ markingMissionDetailId: 1 }, { markingMissionDetailId: 3, stuScore: '4.0' }]
  expect([saved(), shown()]).toMatchObject([[results], [4]])
  const { records } = page.missions
  expect(records.missionListViewData().map(({ index }) => index)).toEqual([0, 1, 2])
  server.reply(
    'question_missions_app',
    [3, _, 4, 5].map((score, at) => missionRecord(at + 1, score)),
  )
  showPictures()
  await mark()
  expect(ZVConfirm.shown?.message).toBe('剩余任务已被其他教师锁定')
  await stay()
  // A record opens its group again, also with a gap in it, and the chosen student is the first one
  // up.
  const third = page.missions.list.missions[2]
  if (third) await page.selectMission(third, '全部分数')
  await settle()
  expect([page.view, shown(), page.missions.list.currentStuIndex]).toEqual(['answers', [3, 4], 0])
})

// The list still calls the reported mission 1 open, which by itself is no new work. Only after it
// was seen with a result, the 0, does a later open state mean that it was sent back.
test('a reported paper that the list leaves open does not come back by itself', async () => {
  await open([_, _])
  for (const answer of page.missions.answers.currentStuQuestionInfos) answer.reportAsProblem('', '')
  await page.run(() => 'saved')
  await settle()
  server.reply('question_missions_app', [missionRecord(2, 3), missionRecord(1)])
  await mark()
  expect(ZVConfirm.shown?.message).toContain('您本题任务量已完成')
  // decided meanwhile, and then sent back
  server.reply('question_missions_app', [missionRecord(2, 3), missionRecord(1, 0)])
  await page.run(() => 'questionChosen')
  expect(page.view).toBe('progress')
  server.reply('question_missions_app', [missionRecord(2, 3), missionRecord(1)])
  await page.run(() => 'questionChosen')
  expect([page.view, shown()]).toEqual(['answers', [1]])
})

// Here the report was followed by a score, so the reason for holding the mission back is gone. The
// unchanged list calls it open, and it is shown again at once, unlike in the test before.
test('a reported paper that was scored after all comes back when it is sent back', async () => {
  await open([_, 3])
  for (const answer of page.missions.answers.currentStuQuestionInfos) answer.reportAsProblem('', '')
  await page.submitHere()
  await mark()
  await page.run(() => 'questionChosen')
  expect([page.view, shown()]).toEqual(['answers', [1]])
})

// After the question is done the teacher stays and looks at the saved pair. A submit without
// changes sends nothing, but it does read the list again, where mission 1 is now open.
test('one that is sent back while the teacher looks at it comes again at once', async () => {
  await open([_, _], { batchMode: '1', appealCount: 2 })
  for (const score of ['3', '4']) give(score)
  results = [3, 4]
  server.reply('question_missions_app', [missionRecord(1, 3), missionRecord(2, 4)])
  void submit()
  await stay()
  showPictures()
  expect([shown(), page.canSubmit]).toEqual([[1, 2], true])
  results = [_, 4]
  server.reply('question_missions_app', [missionRecord(1), missionRecord(2, 4)])
  void submit()
  await settle()
  // One request in all, that of the first submit.
  expect([saved().length, shown()]).toEqual([1, [1, 2]])
})

// Answer 1 brings a score of 3 and a comment though its mission is open, so the second student is
// up first. The 4 makes the scores complete, but the 3 wasn't given on this screen, and so
// `autoSubmit` holds back until the teacher taps.
test('in a list an answer that came back with its old score is submitted as it is, by a tap', async () => {
  const itemInfoList = [{ questionScore: 5, score: 3 }]
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    (markingMissionDetailIds as string[]).map((id) =>
      answerRecord(Number(id), id === '1' ? { comment: '偏高', itemInfoList } : {}),
    ),
  )
  await open([_, _, _], { batchMode: '1', appealCount: 2, autoSubmit: true })
  expect(page.missions.list.currentStuIndex).toBe(1)
  give('4')
  await settle()
  expect([scores(), saved(), page.canSubmit]).toEqual([['3', '4'], [], true])
  await submit()
  const both = [[{ stuScore: '3.0' }, { stuScore: '4.0' }]]
  expect([saved(), shown()]).toMatchObject([both, [3]])
  // the comment is still there, and the school waits no longer
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  // Once it was submitted with the others, mission 1 counts as marked.
  expect([page.missions.list.getCurrentMissionInfo()?.hasMarked, scores()[0]]).toEqual([true, '3'])

  // what it is given instead waits for its submit, also when the list is loaded anew
  await open([_, _, _], { batchMode: '1', appealCount: 2 })
  page.missions.list.selectStuQuestionAtIndex(0)
  give('5')
  await page.run(() => 'questionChosen')
  await settle()
  // The given 5 outlives the reload and stands in place of the 3 that the server still sends.
  expect(scores()).toEqual(['5', ''])
})

// All answers arrive with a 0 although their missions are open. Scoring only the third must not
// send the two zeros by itself; a tap accepts them.
test('new answers that came with a score are marked like any other', async () => {
  const itemInfoList = [{ questionScore: 5, score: 0 }]
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    (markingMissionDetailIds as string[]).map((id) => answerRecord(Number(id), { itemInfoList })),
  )
  await open([_, _, _, _], { batchMode: '1', appealCount: 3, autoSubmit: true })
  page.missions.list.selectStuQuestionAtIndex(2)
  give('4')
  await settle()
  // nobody has given the others their zeros yet
  expect([scores(), saved()]).toEqual([['0', '0', '4'], []])
  await submit()
  const all = [{ stuScore: '0.0' }, { stuScore: '0.0' }, { stuScore: '4.0' }]
  expect([saved(), shown()]).toMatchObject([[all], [4]])
  showPictures()
  give('3')
  await settle()
  // The last student is alone in his group, so his 3 completes it and goes out without a tap.
  expect(saved()).toMatchObject([all, [{ stuScore: '3.0' }]])
})

// Positions count from 0 here and ids from 1, so `report(2)` is about answer 3.
test('after a report somebody without a score is up, or the list is complete', async () => {
  await open([_, _, _, _, _], { batchMode: '1', appealCount: 4, autoSubmit: true })
  const { list, answers } = page.missions
  const report = (at: number) => {
    answers.currentStuQuestionInfos[at]?.reportAsProblem('1', '')
    void page.run(() => page.scoring.passReported())
    return list.currentStuIndex
  }
  // the first is left for later
  list.selectStuQuestionAtIndex(1)
  // Student 2 still needs a score and stays up while a neighbour is reported. Once he is reported
  // himself, the first one who was left out is next.
  expect(report(2)).toBe(1)
  expect(report(1)).toBe(0)
  give('4')
  // From student 1 the next step skips the two reported papers and reaches the fourth. His report
  // leaves nobody without a score, so the group submits itself.
  expect(list.currentStuIndex).toBe(3)
  report(3)
  await settle()
  expect(server.requests(save)).toMatchObject([
    {
      markingInfos: [{ markingMissionDetailId: 1, stuScore: '4.0' }],
      exceptionInfos: [2, 3, 4].map((markingMissionDetailId) => ({ markingMissionDetailId })),
    },
  ])
  expect(shown()).toEqual([5])
})

// Each search for help takes one entry from the queue: answer 8, then 9, then none. The wording of
// the alert follows this: as long as help is possible it offers to go on with the question,
// afterwards only the next one.
test('after the last student: help for colleagues, then the next question', async () => {
  await open([_])
  const help = 'multi_stu_question_info_efficient'
  const waiting = [[[answerRecord(8)]], [[answerRecord(9)]], []]
  server.reply(help, () => {
    const stuAnswers = waiting.shift() ?? []
    return { hasAssistMission: stuAnswers.length > 0, stuAnswers }
  })
  server.reply('questionDetail', { assist: true })
  server.reply('question_missions_app', [missionRecord(1, 3)])
  await mark()
  expect(ZVConfirm.shown?.message).toBe('您本题任务量已完成，继续批阅本题或切换到下一题')
  ZVConfirm.shown?.press('left')
  await settle()
  expect(shown()).toEqual([8])

  // a gap in the network
  server.cut('question_missions_app')
  await mark()
  // The mission list can't be read at this moment, but help comes from another request and isn't
  // held up by it.
  expect(shown()).toEqual([9])

  server.reply('question_missions_app', [missionRecord(1, 3)])
  await mark()
  expect(ZVConfirm.shown?.message).toBe('您本题任务量已完成，是否切换到下一题')
  server.reply('question_missions_app', [missionRecord(5)])
  ZVConfirm.shown?.press('right')
  await settle()
  expect(page.questions.currentQuestionName()).toBe('第2题')
  expect(shown()).toEqual([5])
})

// The result was saved and only the list failed, so the page ends the question rather than showing
// an error, and the answer stays on the screen.
test('whether more waits is not known without the network: then the question is done', async () => {
  await open([_])
  server.cut('question_missions_app')
  await mark()
  expect([ZVConfirm.shown?.message, page.view]).toEqual([
    '您本题任务量已完成，是否切换到下一题',
    'answers',
  ])
})

// The page looks for help by itself at the end of a question, and a failure there is no news for
// the teacher. Only the search that the teacher asks for later speaks up, which makes one toast in
// all.
test.each(['refused', 'cut'])('a search for help that is %s ends the question', async (fate) => {
  const help = 'multi_stu_question_info_efficient'
  await open([_])
  server.reply('questionDetail', { assist: true })
  server.reply('question_missions_app', [missionRecord(1, 3)])
  if (fate === 'cut') server.cut(help)
  else server.refuse(help, 'FAILURE', '不可')
  await mark()
  expect([ZVConfirm.shown?.message, page.view]).toEqual([
    '您本题任务量已完成，是否切换到下一题',
    'answers',
  ])
  // who asks is told
  await stay()
  await page.run(() => page.assisting.assistAction())
  expect([ZVConfirm.shown, toasts().length]).toEqual([undefined, 1])
})

// The spy puts this code among those that are handled elsewhere. The alert for the end of the
// question would lie on top of that, so it has to stay away.
test('the end of the login at the end of a question is not covered by another alert', async () => {
  vi.spyOn(ZVNetConfig.instance, 'ignoreToastCode', 'get').mockReturnValue(['AUTH_ANOTHERNEW'])
  await open([_])
  server.reply('questionDetail', { assist: true })
  server.reply('question_missions_app', [missionRecord(1, 3)])
  server.refuse('multi_stu_question_info_efficient', 'AUTH_ANOTHERNEW')
  await mark()
  expect(ZVConfirm.shown).toBeUndefined()
})

// All missions have a score, so the page opens on its progress view instead of an answer. The
// message has both halves, done and ready to help, because the question allows assistance.
test('nothing of the teacher’s own is left', async () => {
  ask({ assist: true })
  await open([3, 4])
  expect(page.view).toBe('progress')
  expect(page.notifiers.ui.assistViewModel).toMatchObject({
    message: '本题批阅任务已完成，可协助批阅本题或选择其他题目批阅',
    showModifyMarked: true,
    showAssist: true,
  })
  server.reply('stu_question_info', [answerRecord(1, { itemInfoList: [{ score: 3 }] })])
  await page.run(() => page.moves.modifyMarkedAction())
  // The marked ones are opened from the first mission on.
  expect([page.view, shown(), scores()]).toEqual(['answers', [1], ['3']])
})

// Two of three students have a 3. Sifting only narrows the list, so the outcome that follows is
// needed to load a group of the band.
test('the last student of a score band was marked again', async () => {
  await open([3, 3, _])
  const { missions } = page
  missions.list.siftByScore('3')
  await page.run(() => 'groupChosen')
  await settle()
  give('4')
  void submit()
  await settle()
  expect(ZVConfirm.shown?.message).toBe(
    '当前为3分段最后一位学生，确定后将切换至本题待批阅或最后一题',
  )
  ZVConfirm.shown?.press('left')
  await settle()
  // The left button stays in the band, where student 1 still has a 3. After he gets a 5 the band
  // is empty, and so the second alert has other words.
  expect(shown()).toEqual([1])
  give('5')
  void submit()
  await settle()
  expect(ZVConfirm.shown?.message).toBe('该分段已无学生，确定后将切换至本题待批阅或最后一题')
  ZVConfirm.shown?.press('right')
  await settle()
  // Leaving the band goes on with the open student, not with another band.
  expect(shown()).toEqual([3])
})

// The refused save already raises the alert. Another outcome of the same kind arrives while it is
// up and must not open a second one on top.
test('a reset question is said once, and can be waited for', async () => {
  const missions = 'my_arbitration_missions'
  const next = 'arbitration_efficient_mission_info'
  server.reply(missions, { myMissions: [] })
  server.reply(next, [answerRecord(1)])
  await open([], {}, { paper_type: 'arbitration', entry_pending_count: 3 })
  expect(shown()).toEqual([1])
  server.refuse('batch_save_arbitration_info_unlock', 'MARKING_MISSION_NOT_PRESENT')
  give('3')
  void submit()
  await settle()
  void page.run(() => 'questionReset')
  expect(zvNavigator.live).toHaveLength(1)
  expect(ZVConfirm.shown?.message).toBe('当前题目已重置，仲裁清0，请先处理其他题目待仲裁的任务')
  ZVConfirm.shown?.press('right')
  await settle()
  expect(page.view).toBe('reset')

  ask({ unMarkedCount: 2 })
  server.reply(next, [answerRecord(4)])
  // From the reset view a refresh asks for the counts and for new work, and finds answer 4.
  await refresh()
  expect([page.view, shown()]).toEqual(['answers', [4]])
})

// Both questions belong to group 5 and share one problem paper. The first picture fails, and the
// replacement is picked while the item of the second question is up; it must serve the group as a
// whole.
test('a picture in place of a wrong one is the whole group’s', async () => {
  ask({ unMarkedCount: 1, groupId: 5 }, { unMarkedCount: 1, groupId: 5 })
  server.reply('my_question_missions_app', [])
  server.reply('stu_question_info_efficient', [answerRecord(1), answerRecord(11)])
  server.reply('stu_question_list', [{}, answerRecord(77)])
  server.reply('deal_un_lock', null)
  pictureFates.set('/files/1.jpg', 'error')
  await open([], {}, { paper_type: 'exception' })
  page.questions.selectedQuestionItemAtIndexPath({ section: 1, row: 0 })
  const answer = page.missions.answers.getCurrentQuestionInfo()
  // one that was never handed out has no picture to lend
  const lending = answer && (await page.loading.loadAnswersOf(answer.record))
  // The empty record of the list is dropped, so only answer 77 can lend its picture.
  expect(lending?.map((one) => one.markingMissionDetailId)).toEqual([77])
  page.replacePicture(['/files/77.jpg'], 77)
  await settle()
  give('5', true)
  await Promise.race([submit(), settle()])
  expect(server.requests('deal_un_lock')).toMatchObject([{ replacementMarkingMissionDetailId: 77 }])
})

// What counts is whether papers are left beyond the one decided here. A fresh count of 0 or 1
// settles the first two cases. If the count is refused, the 3 from the beginning still leaves
// others. In the last case the only paper was this one, and a count that hasn't caught up changes
// nothing.
test.each<[string, number, QorJsonMap, string]>([
  ['decided by colleagues', 3, { unMarkedCount: 0 }, '本题问题卷已处理完成，是否切换到下一题'],
  ['left with colleagues', 3, { unMarkedCount: 1 }, '剩余任务已被其他教师锁定'],
  ['not counted for the screen', 3, { refusal: { code: 'NO' } }, '剩余任务已被其他教师锁定'],
  ['none, and counted late', 1, { unMarkedCount: 1 }, '本题问题卷已处理完成，是否切换到下一题'],
])('the other shared problem papers are %s', async (_name, unMarkedCount, reply, message) => {
  ask({ unMarkedCount }, { unMarkedCount: 1 })
  server.reply('my_question_missions_app', [])
  server.reply('stu_question_info_efficient', [answerRecord(1)])
  server.reply('deal_un_lock', null)
  await open([], {}, { paper_type: 'exception' })
  const counted = [questionRecord(1, { dealtCount: 1, ...reply }), questionRecord(2)]
  // A refusal replaces the whole reply; otherwise the fields go into the record of the first
  // question.
  server.reply('question_info', reply['refusal'] ? reply : counted)
  server.reply('stu_question_info_efficient', [])
  await mark()
  expect([ZVConfirm.shown?.message, toasts()]).toEqual([message, []])
})

// Answer 2 can't be shown, either with an error or because nothing comes back. An open answer
// normally holds the teacher, but here waiting would lead nowhere, so the way on is opened and
// leads to the third.
test.each([
  ['refused', { refusal: { code: 'FAILURE', msg: '作答数据异常' } }, '作答数据异常'],
  ['empty', [], '剩余任务已被其他教师锁定'],
])('an answer whose load is %s can be passed', async (_name, reply, message) => {
  server.reply('stu_question_info', ({ markingMissionDetailIds }) => {
    const id = Number(markingMissionDetailIds)
    return id === 2 ? reply : [answerRecord(id)]
  })
  await open([_, _, _])
  expect(page.canPassGroup).toBe(false)
  await mark()
  // Only one of the two cases may bring an alert, which is why the helper accepts that there is
  // none.
  await stay()
  expect([page.view, page.failure?.message, shown()]).toEqual(['failed', message, []])
  expect([page.canPassGroup, page.notifiers.ui.showNavControllerBtn]).toEqual([true, true])
  await page.run(() => page.moves.nextGroupStu())
  await settle()
  expect([page.view, shown(), page.canPassGroup]).toEqual(['answers', [3], false])
  void page.run(() => page.moves.lastGroupStu())
  await stay()
  const [first] = page.missions.list.missions
  if (first) await page.run(() => page.moves.selectMission(first, '全部分数'))
  await settle()
  // After failing on answer 2 once more, a record still leads out of the failed view.
  expect([page.view, shown()]).toEqual(['answers', [1]])
})

// A refused save bars the student, and only then may the group be passed. Student 2 isn't barred
// yet, so passing ends there until his save is refused as well.
test('a student whose result the server refuses can be passed, and keeps the score', async () => {
  await open([_, _])
  server.refuse(save, 'FAILURE', '保存失败')
  give('3')
  await submit()
  expect([shown(), page.canPassGroup, page.submit.submittedScore]).toEqual([[1], true, ''])
  await page.run(() => page.moves.nextGroupStu())
  expect([shown(), page.canPassGroup]).toEqual([[2], false])
  give('4')
  await submit()
  void page.run(() => page.moves.nextGroupStu())
  // Both are barred now, so there is no one to go to. Having answered this once, the teacher can
  // walk through the barred ones again and finds the 3 as it was given.
  expect(ZVConfirm.shown?.message).toBe('这份作答暂时无法批改，是否切换到下一题')
  ZVConfirm.shown?.press('left')
  await settle()
  await page.run(() => page.moves.nextGroupStu())
  await settle()
  expect([shown(), scores()]).toEqual([[1], ['3']])
  server.reply(save, null)
  await submit()
  await settle()
  // Student 1 is accepted now and leads back to the second, who is refused again and once more has
  // nobody to give way to.
  expect(shown()).toEqual([2])
  server.refuse(save, 'FAILURE', '保存失败')
  await submit()
  void page.run(() => page.moves.nextGroupStu())
  expect(ZVConfirm.shown?.message).toBe('这份作答暂时无法批改，是否切换到下一题')
})

// One question only, so the alert offers the task list instead of a next question. A correction is
// asked about before the way is looked for, an open answer afterwards, hence the reversed order.
test.each([
  ['an open answer', _],
  ['a correction', 3],
])('%s that bars the way is not lost with the screen, and asked about once', async (_name, old) => {
  ask({})
  serveResult(old ?? null)
  await open([old])
  if (old) await page.run(() => page.moves.modifyMarkedAction())
  await settle()
  server.refuse(save, 'FAILURE', '保存失败')
  give('4')
  await submit()
  void page.leave(() => page.moves.nextGroupStu())
  const asked = ['这份作答暂时无法批改，是否返回任务列表', '当前批改尚未提交']
  for (const message of old ? asked.toReversed() : asked) {
    await settle()
    // The screen must still be there while either question is open, and no question may come
    // twice.
    expect([ZVConfirm.shown?.message, layer.close.mock.calls]).toEqual([message, []])
    ZVConfirm.shown?.press(message === asked[0] ? 'right' : 'left')
  }
  await settle()
  expect([ZVConfirm.shown, layer.close.mock.calls.length]).toEqual([undefined, 1])
})

// The list still has the 3, but the answer arrives without a score. It is therefore treated as
// open, and the 4 submits itself, which it wouldn't do over a saved result.
test('an answer that was sent back meanwhile is open again', async () => {
  await open([3, _], { autoSubmit: true })
  results = []
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  give('4')
  await settle()
  expect(saved()).toMatchObject([[{ markingMissionDetailId: 1, stuScore: '4.0' }]])
})

// Answer 1 was handed out, left for an earlier one, and is refused on return. It has to leave the
// list, otherwise it would stand in the way of answer 4.
test.each([
  ['withdrawn', { code: 'FAILURE', msg: '仲裁任务不存在' }],
  ['taken by a colleague', { code: 'MISSION_LOCKED_BY_OTHERS', msg: '任务已被其他教师锁定' }],
])('an arbitration that was %s makes room for new work', async (_name, refusal) => {
  const next = 'arbitration_efficient_mission_info'
  ask({ unMarkedCount: 2 })
  server.reply('my_arbitration_missions', { myMissions: [missionRecord(5, 3)] })
  server.reply(next, [answerRecord(1)])
  server.reply('arbitration_mission_info', (ids) => {
    const id = Number(ids)
    return id === 1 ? { refusal } : [answerRecord(id)]
  })
  await open([], {}, { paper_type: 'arbitration' })
  expect(shown()).toEqual([1])
  await page.run(() => page.moves.lastGroupStu())
  server.reply(next, [answerRecord(4)])
  void page.run(() => page.moves.nextGroupStu())
  await settle()
  // New work may need a refresh first; a page that already found it isn't asked again.
  if (page.view === 'nothing') void refresh()
  await settle()
  expect([page.view, shown()]).toEqual(['answers', [4]])
})

// The same empty result is silent when the page opens and is said aloud when the teacher asked for
// it. A refusal with this message means no more than an empty list.
test.each([
  ['by none', []],
  ['by a refusal', { refusal: { code: 'FAILURE', msg: '仲裁任务不存在' } }],
])('who asks for arbitrations again is told %s that nothing waits', async (_name, reply) => {
  const next = 'arbitration_efficient_mission_info'
  ask({ unMarkedCount: 1 })
  server.reply('my_arbitration_missions', { myMissions: [] })
  server.reply(next, { refusal: { code: 'FAILURE', msg: '仲裁任务不存在' } })
  await open([], {}, { paper_type: 'arbitration' })
  expect([page.view, toasts()]).toEqual(['nothing', []])
  ask({ unMarkedCount: 0 })
  server.reply(next, reply)
  await refresh()
  expect([page.view, toasts()]).toEqual(['nothing', ['暂无仲裁任务']])
})

// The first count promises one paper, but none is handed out and the second count is 0. With a
// single question there is nowhere else to go, so the alert offers the task list.
test('a colleague decides the only problem paper before it is handed out', async () => {
  const counts = [{ unMarkedCount: 1 }, { unMarkedCount: 0 }]
  server.reply('question_info', () => [questionRecord(1, counts.shift())])
  server.reply('my_question_missions_app', [])
  server.reply('stu_question_info_efficient', [])
  await open([], {}, { paper_type: 'exception' })
  expect(ZVConfirm.shown?.message).toBe('本题问题卷已处理完成，是否返回任务列表')
})

// The first question leaves an answer and a mission behind. Both must be gone after the change, or
// they would be marked under the wrong question.
test('a question without problem papers has nothing of the one before it', async () => {
  ask({ unMarkedCount: 1 }, { unMarkedCount: 0 })
  const next = 'stu_question_info_efficient'
  server.reply('my_question_missions_app', [])
  server.reply(next, [answerRecord(1)])
  await open([], {}, { paper_type: 'exception' })
  expect(shown()).toEqual([1])
  void page.run(() => page.selectQuestion(1))
  await settle()
  expect(ZVConfirm.shown?.message).toBe('本题问题卷已处理完成，是否返回任务列表')
  ZVConfirm.shown?.press('left')
  await settle()
  expect([page.view, shown()]).toEqual(['nothing', []])
  server.reply(next, [answerRecord(4)])
  await refresh()
  // One mission in all proves that the new answer wasn't added to the list of the other question.
  expect([shown(), page.missions.list.missions.length]).toEqual([[4], 1])
})

// Either of two requests of the start can fail. The reply is repaired under the same name, and one
// retry has to run whatever the start still lacks.
test.each(['paper_marking_status', 'stu_question_info'])('%s is asked for again', async (name) => {
  const replies = {
    paper_marking_status: { examPaperStatus: 'MARKINGPROCESS' },
    stu_question_info: [answerRecord(1)],
  }
  server.refuse(name, '', '请检查您的网络连接')
  await open([_, _])
  expect([page.view, toasts()]).toEqual(['failed', ['请检查您的网络连接']])
  server.reply(name, replies[name as keyof typeof replies])
  void page.retry()
  await settle()
  expect([page.view, shown()]).toEqual(['answers', [1]])
})

// Choosing a question also starts the load, past the retry button. The paper's status must be
// asked for again there; while it fails, the page stays failed.
test('who gets past a failed start has the paper’s status all the same', async () => {
  server.refuse('paper_marking_status', '', '请检查您的网络连接')
  await open([_, _])
  expect(page.view).toBe('failed')
  const choose = async () => {
    void page.leave(() => page.selectQuestion(0))
    await settle()
  }
  await choose()
  expect(page.view).toBe('failed')
  server.reply('paper_marking_status', { examPaperStatus: 'MARKINGPROCESS' })
  await choose()
  give('3')
  expect([shown(), page.canSubmit]).toEqual([[1], true])
})

// It is the same student and the same group, but the answer was never shown, so choosing him must
// load it instead of ending as already there.
test('the student who is up can be chosen again when the answer was not loaded', async () => {
  server.refuse('stu_question_info', 'FAILURE', '作答数据异常')
  await open([_])
  server.reply('stu_question_info', [answerRecord(1)])
  const { list } = page.missions
  const [mission] = list.missions
  if (mission) void page.selectMission(mission, list.selectedScore)
  await settle()
  expect([page.view, shown()]).toEqual(['answers', [1]])
})

// Deductions start from full marks, so the score is 5 before any click. Choosing "-2" only picks
// the value; the score follows when the marks report their total.
test('click marks make the score, and their value is chosen anew when others are on offer', async () => {
  await open([_, _], { appealType: 'click', clickType: 'sub' })
  const { boardController, notifiers } = page
  expect(scores()).toEqual(['5'])
  give('-2')
  boardController.clickChangeCallback?.(2.5, 2.5)
  expect([scores(), boardController.clickText]).toEqual([['2.5'], '-2'])
  change({ selectedClickSubScoreStr: '-1,-2' })
  // "-2" is still among the new values, but a change of what is on offer empties a chosen
  // deduction all the same.
  expect([boardController.clickText, notifiers.columns.currentScore]).toEqual(['', ''])
  change({ clickType: 'plus' })
  // Adding starts from 0. Back to plain scores, the marks go and their sum goes with them, and as
  // nothing was saved the item is empty.
  expect([scores(), boardController.clickType]).toEqual([['0'], 'addition'])
  give('+1')
  change({ appealType: 'score' })
  expect([scores(), boardController.clickText, boardController.clickType]).toEqual([
    [''],
    '',
    'none',
  ])
})

/** The first answer was marked with "-1" on its picture, for 4 of 5; the question is set to scores. */
async function lookBackAtClicked(score: number | undefined, next = ''): Promise<void> {
  const scored = [{ sub: 0, text: '-1', x: 0, y: 40 }]
  const clicked = {
    clickInfo: { sections: [{ imgIndex: 0, scores: scored }] },
    itemInfoList: [{ questionScore: 5, score: 4 }],
  }
  // The first load still has the plain replies; the click marks come with the load below. That way
  // a score for the second answer can be given in between, to see later whether it survives.
  await open([score, _])
  page.notifiers.ui.change({ scoreBoardShow: true })
  if (next) give(next)
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    [markingMissionDetailIds]
      .flat()
      .map((id) => answerRecord(Number(id), id === '1' ? clicked : {})),
  )
  // `showGroup` only moves the list, and the outcome after it loads the answer.
  page.missions.list.showGroup(0)
  await page.run(() => 'groupChosen')
  await settle()
}

async function goOn(): Promise<void> {
  await page.run(() => page.moves.nextGroupStu())
  await settle()
}

/**
 * The setting of the question and the way of the answer on screen are two things: an old answer
 * can show deductions while the question stays with scores.
 */
const way = () => [page.questions.getCurrentSetting()?.appealType, page.boardController.clickType]

// The second case is known as clicked only from the answer itself, as the list has no score for
// it. The keypad hides for such an answer and returns with the next one, which proves that the
// question's own setting wasn't touched.
test.each([
  ['a record', 4],
  ['a result that was saved, though the reply was lost,', _],
])('%s is shown as it was marked; the next answer as the question is set', async (_name, score) => {
  await lookBackAtClicked(score)
  expect([scores(), ...way()]).toEqual([['4'], 'score', 'subtraction'])
  expect(page.boardController.clickMarks.all).toMatchObject([{ text: '-1' }])
  expect(page.notifiers.ui.scoreBoardShow).toBe(false)
  await goOn()
  expect([shown(), scores(), ...way()]).toEqual([[2], [''], 'score', 'none'])
  expect(page.notifiers.ui.scoreBoardShow).toBe(true)
})

// Expected are the score, the number of marks, the way of the question and that of the board; the
// last value is the score waiting in the next answer. Another picture keeps the borrowed way to
// this answer alone. Plain scores agree with the question, so the waiting 3 stays. Only adding is
// a new way for the question, and it resets that 3 to a starting 0.
test.each<[string, () => void, unknown[], string]>([
  [
    'another picture',
    () => change({ picDirenction: 'horizontal' }),
    ['4', 1, 'score', 'subtraction'],
    '3',
  ],
  ['scores', () => change({ appealType: 'score' }), ['4', 0, 'score', 'none'], '3'],
  ['adding', () => change({ clickType: 'plus' }), ['0', 0, 'click', 'addition'], '0'],
  ['"重阅"', () => void page.markAnew(), ['', 0, 'score', 'none'], '3'],
])('%s, chosen on an answer with click marks of its own', async (_name, choose, expected, next) => {
  await lookBackAtClicked(4, '3')
  choose()
  ZVConfirm.shown?.press('right')
  await settle()
  expect([...scores(), page.boardController.clickMarks.all.length, ...way()]).toEqual(expected)
  await goOn()
  expect(scores()).toEqual([next])
})

// The 3 was given as a number and has no marks, so it can't be taken apart into deductions and the
// board offers no clicks. Choosing clicks, or starting again, begins at the full 5.
test.each<[string, () => void, unknown[]]>([
  ['another picture', () => change({ picDirenction: 'horizontal' }), ['3', 'click', 'none']],
  ['clicks', () => change({ appealType: 'click' }), ['5', 'click', 'subtraction']],
  ['"重阅"', () => void page.markAnew(), ['5', 'click', 'subtraction']],
])('among clicks a saved number stays one; %s, chosen on it', async (_name, choose, expected) => {
  await open([5, 3, _], { appealType: 'click', clickType: 'sub' })
  await page.run(() => page.moves.lastGroupStu())
  expect([...scores(), ...way()]).toEqual(['3', 'click', 'none'])
  choose()
  ZVConfirm.shown?.press('right')
  await settle()
  expect([...scores(), ...way()]).toEqual(expected)
  // full marks need no click
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  ZVConfirm.shown?.press('left')
  await settle()
  // Full marks are the exception: 5 with no deduction is just what untouched click marking looks
  // like, so the board can go on from there.
  expect([...scores(), ...way()]).toEqual(['5', 'click', 'subtraction'])
})

// Entering click marking shows zeros, but the saved 2 and 2 are still known and return as long as
// nothing was clicked.
test('who only looks at click marking finds the saved scores again', async () => {
  ask({ itemScores: [2, 3] })
  const itemInfoList = [2, 3].map((questionScore) => ({ questionScore, score: 2 }))
  server.reply('stu_question_info', [answerRecord(1, { itemInfoList })])
  await open([_])
  change({ appealType: 'click' })
  expect(scores()).toEqual(['0', '0'])
  change({ appealType: 'score' })
  expect(scores()).toEqual(['2', '2'])
  change({ appealType: 'click' })
  page.boardController.clickChangeCallback?.(1, 1)
  change({ appealType: 'score' })
  // After a click the teacher has begun anew, so the 1 and the untouched 0 hold and the saved
  // scores don't return.
  expect(scores()).toEqual(['1', '0'])
})

// The 0 from the server isn't a usable result in either case: once it belongs to a report that the
// 3 took back, once a save without a reply may have replaced it. Going through click marking must
// therefore end empty and unsubmittable.
test.each<[string, QorJsonMap, () => unknown]>([
  ['a report that was taken back', { exception: true }, () => give('3')],
  [
    'a save without a reply',
    {},
    async () => {
      give('1')
      server.cut(save)
      await submit()
    },
  ],
])('after %s no saved score comes back from click marking', async (_name, more, act) => {
  const itemInfoList = [{ questionScore: 5, score: 0 }]
  server.reply('stu_question_info', [answerRecord(1, { ...more, itemInfoList })])
  await open([_])
  await act()
  change({ appealType: 'click' })
  change({ appealType: 'score' })
  expect([scores(), page.canSubmit]).toEqual([[''], false])
})

/**
 * Choosing clicks only looks at them, while `click` reports a total of 1 as the marks would. The
 * next table depends on this difference.
 */
const chooseClicks = () => change({ appealType: 'click' })
const click = () => page.boardController.clickChangeCallback?.(1, 1)

// The first list of steps is taken on the saved answer before the doubtful report, the second on
// the next student afterwards. As long as nobody clicked, the saved 3 is what counts and is shown
// as a number. A click is work of the teacher, and its 1 comes back.
test.each<[string, (() => void)[], (() => void)[], unknown[]]>([
  ['clicks were chosen for it', [chooseClicks], [], ['3', 'click', 'none']],
  ['clicks were chosen for the next one since', [], [chooseClicks], ['3', 'click', 'none']],
  ['it was clicked on', [chooseClicks, click], [], ['1', 'click', 'addition']],
])('the report of a saved answer never arrived, and %s', async (_name, here, next, expected) => {
  serveResult(3)
  await open([3, _])
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  for (const act of here) act()
  server.cut('stu_question_info')
  await page.run(() => 'reportDoubted')
  serveResult(3)
  await goOn()
  for (const act of next) act()
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  expect([...scores(), ...way(), page.canSubmit]).toEqual([...expected, true])
})

// Choosing deductions would normally start at 2 and 3, but a report keeps its zeros and stays
// complete. The first click ends the report: the clicked item has the 1, and the other one starts
// with its full 3.
test('a problem paper stays one until it is clicked on, and then begins as any answer', async () => {
  ask({ itemScores: [2, 3] })
  const itemInfoList = [2, 3].map((questionScore) => ({ questionScore, score: 0 }))
  const reported = answerRecord(1, { exception: true, itemInfoList })
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    [markingMissionDetailIds]
      .flat()
      .map((id) => (id === '1' ? reported : answerRecord(Number(id)))),
  )
  await open([0, _])
  await page.run(() => page.moves.lastGroupStu())
  await settle()
  change({ appealType: 'click', clickType: 'sub' })
  expect([scores(), page.submit.isComplete]).toEqual([['0', '0'], true])
  page.boardController.clickChangeCallback?.(1, 1)
  expect([scores(), page.submit.isComplete]).toEqual([['1', '3'], true])
})

// All three open with a default 5. The first two are then scored by hand, with a 5 and a 0, so
// only the third still stands on its default.
test('settings for several students regroup, and complete scores submit themselves', async () => {
  await open([_, _, _, _], { batchMode: '1', appealCount: 3, defaultValue: 'right' })
  expect([shown(), scores()]).toEqual([
    [1, 2, 3],
    ['5', '5', '5'],
  ])
  // the device has stored nothing
  await page.questions.loadDataFromAPI(1)
  const mark = (score: string) => void page.run(() => page.scoring.listCallBack(score))
  for (const score of ['5', '0']) mark(score)
  expect(page.missions.list.currentStuIndex).toBe(2)
  // a default waits for a look and a tap
  change({ autoSubmit: true })
  await settle()
  // Turning on `autoSubmit` with complete scores would send them, but the third 5 was never given
  // by the teacher.
  expect(saved()).toEqual([])
  change({ autoSubmit: false })
  page.missions.list.selectStuQuestionAtIndex(2)
  // The same number as the default, but now given on purpose, which is what the submit below
  // depends on.
  mark('5')
  // Two students and then three again: each change loads the group anew, and the given scores must
  // still count as given afterwards.
  for (const appealCount of [2, 3]) {
    change({ appealCount })
    await settle()
  }
  change({ autoSubmit: true })
  await settle()
  expect(saved()).toMatchObject([[{ stuScore: '5.0' }, { stuScore: '0.0' }, { stuScore: '5.0' }]])
  expect(shown()).toEqual([4])
})

// The host records each call, so the list at the end shows the order and also that nothing was
// turned twice.
test('the screen lies on its side where the question wants it, and stands up when it is left', async () => {
  const back = vi.fn()
  ZVEventBus.on(MarkingPageBackEvent, back, screenLife().signal)
  await open([_, _], {}, { class_id: 3 })
  give('3')
  const release = server.hold(save)
  void submit()
  // the results are on their way
  page.backAction()
  // The back button is ignored while the save is held, since the teacher would miss a failure.
  expect(back).not.toHaveBeenCalled()
  await release()
  // Timers that are set from here on run only in `runAllTimers`, after the way back. Whatever the
  // confirmed sheet has put off until then must not lay the screen on its side again once it has
  // been stood up.
  vi.useFakeTimers()
  change({})
  page.backAction()
  vi.runAllTimers()
  vi.useRealTimers()
  await settle()
  const calls = device.calls.map(({ method, argument }) => [method, argument])
  expect(calls).toEqual([
    ['setSystemBars', 'none'],
    ['setOrientation', 'landscape'],
    ['setSystemBars', 'all'],
    ['setOrientation', 'portrait'],
    ['refresh', undefined],
  ])
  expect([back.mock.calls.length, layer.close.mock.calls.length]).toEqual([1, 1])
})

// A 1 of 15 may grow, so it waits for the key, which confirms on the first item and submits on the
// second. The boolean shows that the key has no use before there is a score.
test('the last item is submitted, one before it confirmed', async () => {
  ask({ itemScores: [15, 15] })
  const itemInfoList = [15, 15].map((questionScore) => ({ questionScore, score: null }))
  server.reply('stu_question_info', ({ markingMissionDetailIds }) => [
    answerRecord(Number(markingMissionDetailIds), { itemInfoList }),
  ])
  await open([_, _])
  expect(submitKey()).toEqual(['finish', false])
  type('1', '1')
  expect(submitKey()).toEqual(['finish', true])
  type('1', 'finish')
  expect(submitKey()).toEqual(['submit', false])
  type('3', '3')
  expect(submitKey()).toEqual(['submit', true])
  await submit()
  // One request carries both items, and the next student begins with the first item again.
  expect([saved().length, page.questions.currentIndexPath.row]).toEqual([1, 0])
})

// Right or wrong needs no values, clicks offer the selected ones for their direction, and
// deductions come with three when nothing was selected.
test.each<[MarkingSettingValues, string]>([
  [{ appealType: 'right' }, ''],
  [{ appealType: 'click', selectedClickPlusScoreStr: '+1,+2' }, '+1 +2'],
  [{ appealType: 'click', clickType: 'sub' }, '-1 -2 -3'],
])('with %o the columns offer %j', async (setting, values) => {
  await open([_], setting)
  expect(page.notifiers.columns.scores.join(' ')).toBe(values)
})

// Click marking gives each new student a starting score, so the page can submit as soon as he is
// up. The second half of a double tap would save that 0; the gate swallows it because it comes too
// soon after the change.
test('the second tap on "提交" does not give the next student the starting score', async () => {
  await open([_, _], { appealType: 'click' })
  // The gate needs time after an answer has appeared before it lets a tap through.
  await settle(400)
  const tap = () => page.gate.tapSubmit(() => void submit())
  tap()
  await settle()
  expect([shown(), scores(), page.canSubmit]).toEqual([[2], ['0'], true])
  tap()
  await settle()
  expect(saved()).toHaveLength(1)
  expect(page.boardController.takesScore()).toBe(false)
})

// Whether the picture fails or just doesn't arrive, nobody has seen the answer. Neither the
// columns, the keypad nor a direct submit may act on it, and the 0 left is only the starting
// score.
test.each(['error', 'silence'] as const)('a picture with %s takes no score', async (fate) => {
  pictureFates.set('/files/1.jpg', fate)
  await open([_, _], { appealType: 'click' })
  give('5', true)
  type('0', 'submit')
  await submit()
  expect([scores(), page.canSubmit, saved()]).toEqual([['0'], false, []])
  // the top bar can report it
  expect(page.markingContentReady).toBe(true)
})

// "All right" reaches students 1 and 3 and skips the one without a picture. It doesn't move on, so
// the 4 goes to the first student; then the second is up and refuses the 3.
test('in a batch an answer without its picture takes no score, and holds the others up', async () => {
  await open([_, _, _], { batchMode: '1', appealCount: 3, defaultValue: 'wrong' })
  showPictures([1, 3])
  await settle(450)
  give('5', true)
  give('4')
  give('3')
  expect([scores(), page.canSubmit]).toEqual([['4', '0', '5'], false])
  page.missions.list.selectStuQuestionAtIndex(2)
  type('5', 'submit')
  await settle()
  // The two visible students are complete, but the submit is for the whole group and says why it
  // can't go.
  expect([saved(), toasts()]).toEqual([[], ['部分作答图片尚未加载，暂不能提交']])
  page.missions.answers.currentStuQuestionInfos[1]?.reportAsProblem('1', '')
  // A report needs no picture, so with it the group is complete.
  expect(page.canSubmit).toBe(true)
  // it stays reported, and the next key begins anew with the same student
  page.missions.list.selectStuQuestionAtIndex(1)
  press('3')
  // The refused key is wiped, and the keypad shows the 0 of the report again instead of the 3.
  expect([scores(), page.notifiers.keypad.typed]).toEqual([['4', '0', '5'], '0'])
  expect(page.missions.list.currentStuIndex).toBe(1)
})

// The full marks and the flag exist only on the page when the student is left and come back with
// him. `autoSubmit` is on, and still the one request goes out only with the submit at the end.
test('a score in click marking, and the flag, wait with their answer', async () => {
  await open([3, _], { appealType: 'click', autoSubmit: true })
  const { ui } = page.notifiers
  give('5', true)
  page.scoring.toolCallBack('right', ui.tapTool('right'))
  await stepBackAndForth()
  expect([shown(), scores(), ui.answerFlag]).toEqual([[2], ['5'], 'EXCELLENT'])
  void submit()
  await settle()
  expect(saved()).toMatchObject([
    [{ stuScore: '5.0', stuQuestionTag: { answerFlag: 'EXCELLENT' } }],
  ])
})

// Unsent work returns only to the same answer. Other signatures, another cut or "3.0" for 3 change
// nothing about it, and an absent sheet address proves nothing. A new scan of the back, or one
// item of 8 in place of 3 and 5, makes it another answer.
test.each<[string, QorJsonMap, string[]]>([
  ['the same', {}, ['3', '2']],
  [
    'the same, signed anew and cut out otherwise',
    {
      stuExampaperImgUrl: 'front.jpg?Expires=2&Signature=b@##@back.jpg?Expires=2&Signature=c',
      stuAnswerImgUrl: 'front.jpg?x-oss-process=image/crop,x_9,y_9,w_9,h_9',
      itemInfoList: ['3.0', '5.0'].map((questionScore) => ({ questionScore, score: null })),
    },
    ['3', '2'],
  ],
  ['without the address of its sheet', { stuExampaperImgUrl: null }, ['3', '2']],
  ['scanned anew', { stuExampaperImgUrl: 'front.jpg@##@new.jpg' }, ['', '']],
  ['with its items joined', { itemInfoList: [{ questionScore: 8, score: null }] }, ['']],
])('scores and ink wait for their answer, if it comes back %s', async (_name, change, left) => {
  const sheet = 'front.jpg?Expires=1&Signature=a@##@back.jpg?Expires=1&Signature=a'
  const itemInfoList = [3, 5].map((questionScore) => ({ questionScore, score: null }))
  let more: QorJsonMap = {}
  server.reply('stu_question_info', ({ markingMissionDetailIds }) => {
    const [id] = [markingMissionDetailIds].flat().map(Number)
    return id === 1
      ? [answerRecord(1, { itemInfoList: [{ questionScore: 8, score: 3 }] })]
      : [answerRecord(2, { stuExampaperImgUrl: sheet, itemInfoList, ...more })]
  })
  ask({ itemScores: [3, 5] })
  await open([3, _])
  const { boardController: board, missions } = page
  const [image] = board.images
  // A stroke has to be ended before it counts as ink on the answer.
  image?.penDown({ x: 1, y: 1 })
  image?.penMove({ x: 50, y: 50 })
  if (image) board.endTrace(image)
  missions.answers.updateAllItemScore(true)
  missions.answers.updateCurrentItemScore('3')
  page.questions.jumpToNextItem()
  missions.answers.updateCurrentItemScore('2')
  // The reply reads `more` at each request, so the altered answer comes only with the return.
  // Within this test `change` is the table's value, not the helper.
  more = change
  await stepBackAndForth()
  expect([shown(), scores()]).toEqual([[2], left])
  // Ink and scores share their fate: where the 2 is gone, no stroke may be left either.
  expect(missions.answers.getCurrentQuestionInfo()?.strokeFile !== '').toBe(left.includes('2'))
})

// Both open students start with a default 5. The default is changed while the group with the saved
// 3 is up; that 3 isn't a default and stays. The waiting group, which had only its old defaults,
// must come back with zeros.
test('another default takes the place of the old one, also in a group that waits', async () => {
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    (markingMissionDetailIds as string[]).map((id) =>
      answerRecord(Number(id), {
        itemInfoList: [{ questionScore: 5, score: id === '1' ? 3 : null }],
      }),
    ),
  )
  await open([3, _, _], { batchMode: '1', appealCount: 2, defaultValue: 'right' })
  expect(scores()).toEqual(['5', '5'])
  await page.run(() => page.moves.lastGroupStu())
  change({ defaultValue: 'wrong' })
  expect(scores()).toEqual(['3'])
  await page.run(() => page.moves.nextGroupStu())
  expect(scores()).toEqual(['0', '0'])
})

// The mark takes 2 of 5, and both survive leaving the student. Starting again returns to 5 in
// deductions, and the change to adding starts at 0; in both the mark has to go, or its sum would
// disagree with the score.
test.each([
  ['"重阅"', ['5'], () => void page.markAnew()],
  ['adding in place of taking away', ['0'], () => change({ clickType: 'plus' })],
])('after %s no click mark is left', async (_name, score, begin) => {
  const clickInfo = { sections: [{ imgIndex: 0, scores: [] }] }
  server.reply('stu_question_info', ({ markingMissionDetailIds }) => [
    answerRecord(Number(markingMissionDetailIds), { clickInfo }),
  ])
  await open([3, _], { appealType: 'click', clickType: 'sub' })
  await settle(400)
  const { clickMarks } = page.boardController
  give('-2')
  const [image] = page.boardController.images
  // Placed through the marks themselves, so the score follows as from a real click.
  if (image) clickMarks.place(image, { x: 100, y: 100 })
  await stepBackAndForth()
  expect([scores(), clickMarks.all.map(({ text }) => text)]).toEqual([['3'], ['-2']])
  begin()
  ZVConfirm.shown?.press('right')
  await settle()
  expect([scores(), clickMarks.all]).toEqual([score, []])
})

// The picture of the second student is silent at first, so he is left before his earlier strokes
// could be drawn. They must not be taken for deleted then, and are there on the return.
test('earlier strokes that were all taken back stay away', async () => {
  const histories = [
    {
      imageIndex: 0,
      type: 'LINE',
      points: [
        [1, 1],
        [50, 50],
      ],
    },
  ]
  server.replyRaw('old.json', () => ({ histories }))
  server.reply('stu_question_info', ({ markingMissionDetailIds }) => [
    answerRecord(Number(markingMissionDetailIds), {
      tchMarkingDataUrl: 'https://school.test/old.json',
    }),
  ])
  pictureFates.set('/files/2.jpg', 'silence')
  await open([3, _])
  const { boardController: board } = page
  // left before it was seen
  pictureFates.clear()
  await stepBackAndForth()
  expect(board.traceHistory).toHaveLength(1)
  board.withdrawLastTrace()
  await stepBackAndForth()
  // Now they were taken back by the teacher. The server still offers the file, but the empty
  // history is the newer state and is sent as an empty address.
  expect(board.traceHistory).toEqual([])
  await mark()
  expect(saved()).toMatchObject([[{ markingDataUrl: '' }]])
})

// The bad number raises an error while the answer is being read. The page has to end up in its
// failed view and not show half an answer.
test('a full score that is no number fails the load', async () => {
  vi.stubGlobal('reportError', vi.fn())
  server.reply('stu_question_info', [answerRecord(1, { questionScore: '5分' })])
  await open([_])
  expect([page.view, shown()]).toEqual(['failed', []])
})

// The call throws once before any request is made, so no reply will ever end the submit. The page
// must leave that state by itself, keep the 3 and let the teacher try again.
test('an error of our own during a submit ends the wait', async () => {
  vi.stubGlobal('reportError', vi.fn())
  await open([_, _])
  vi.spyOn(ExamMarkingNet, 'submitMarkingInfo').mockImplementationOnce(() => {
    throw new Error('ours')
  })
  give('3')
  await submit()
  expect([toasts(), scores(), page.canSubmit]).toEqual([['提交失败，请稍后再试'], ['3'], true])
})

// The credentials are asked for when the first stroke begins, ahead of the upload. With ink on the
// answer the submit depends on that upload, and its failure must lead to one message, not one for
// each step that failed.
test('the first stroke asks for credentials; without network a submit says one thing', async () => {
  await open([_, _])
  server.cut('generate')
  const { boardController: board } = page
  const [image] = board.images
  if (!image) throw new Error('no picture')
  board.beginTrace()
  await settle()
  expect(server.requests('generate')).toHaveLength(1)
  image.penDown({ x: 1, y: 1 })
  image.penMove({ x: 50, y: 50 })
  board.endTrace(image)
  give('3')
  await submit()
  expect(toasts()).toEqual(['上传失败,请稍后再试'])
})

// The reply is held, and the move to the other student is refused meanwhile. So the failure is
// shown with the very answer it is about.
test('while results are on their way the student stays, to hear of their failure', async () => {
  await open([3, _])
  server.refuse(save, '', '服务器繁忙')
  const release = server.hold(save)
  give('3')
  void submit()
  await page.run(() => page.moves.lastGroupStu())
  await release()
  expect([shown(), toasts()]).toEqual([[2], ['服务器繁忙']])
})

// Missions 2 to 4 form the open group. Coming back, the first of them has his 4, so the second is
// up. A record is a choice of a certain student, and then he is up whether he has a score or not.
test('a batch that comes again goes on with the first student who needs a score', async () => {
  await open([3, _, _, _], { batchMode: '1', appealCount: 3 })
  const { list, records } = page.missions
  give('4')
  await stepBackAndForth()
  expect([scores(), list.currentStuIndex]).toEqual([['4', '', ''], 1])
  await page.run(() => page.moves.lastGroupStu())
  const [, chosen] = records.missionListViewData()
  if (chosen) await page.run(() => page.moves.selectMission(chosen, list.selectedScore))
  expect([shown(), list.currentStuIndex]).toEqual([[2, 3, 4], 0])
})

// Ids below 10 belong to the first question and the others to the second, each with one mission in
// its list. Changing the setting of the second question leaves the unsent 4 of the first as it
// was.
test('another way to score empties what waits in this question, and in no other', async () => {
  ask({}, {})
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    (markingMissionDetailIds as string[]).map((id) =>
      answerRecord(Number(id), { questionId: Number(id) < 10 ? 1 : 2 }),
    ),
  )
  const choose = async (question: 1 | 2) => {
    server.reply('question_missions_app', [missionRecord(question === 1 ? 1 : 11)])
    void page.run(() => page.selectQuestion(question - 1))
    await settle()
  }
  await open([_, _])
  give('4')
  await choose(2)
  give('3')
  change({ appealType: 'right' })
  await choose(1)
  expect([shown(), scores()]).toEqual([[1], ['4']])
})

// Only the student at this position loses his score, and the group is incomplete until he has a
// new one. The place matters because the next score must go to him even when others follow or
// precede.
test.each([
  ['first', 0, ['', '2', '3']],
  ['middle', 1, ['1', '', '3']],
  ['last', 2, ['1', '2', '']],
])(
  '"重阅" clears the %s of several students, and his is the next score',
  async (_name, at, left) => {
    await open([_, _, _], { batchMode: '1', appealCount: 3 })
    for (const score of ['1', '2', '3']) give(score)
    page.missions.list.selectStuQuestionAtIndex(at)
    void page.markAnew()
    ZVConfirm.shown?.press('right')
    await settle()
    expect([scores(), page.canSubmit]).toEqual([left, false])
    give('5')
    // The empty place is the only one that differs, so the 5 went to him and not to a neighbour.
    expect([scores(), page.canSubmit]).toEqual([left.map((score) => score || '5'), true])
  },
)

// "All right" passes over a reported answer, whose 0 stays with its report. Marking it anew takes
// the report back on purpose, and only then does the same tap give it the 5.
test('in a list "全对" scores a problem paper only after "重阅"', async () => {
  const itemInfoList = [{ questionScore: 5, score: 0 }]
  server.reply('stu_question_info', [answerRecord(1, { exception: true, itemInfoList })])
  await open([_], { batchMode: '1', appealCount: 2 })
  await settle(450)
  give('5', true)
  expect(scores()).toEqual(['0'])
  void page.markAnew()
  ZVConfirm.shown?.press('right')
  await settle()
  give('5', true)
  expect([scores(), page.canSubmit]).toEqual([['5'], true])
})
