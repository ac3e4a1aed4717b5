/*
 * Drives a `MarkingPageState` the way a teacher would and checks what reaches the server and what
 * is left on the screen. A test prepares replies on the fake server, calls `open`, acts through
 * the page's parts and waits with `settle` before it reads the outcome. The server and device are
 * renewed before each test, while `page` is set only by `open`, so nothing may touch it earlier.
 * Tests change a reply between two steps to show what the next load finds.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { QorJsonMap } from '../../json/qor_json'
import { setHost } from '../../host/current_host'
import { FakeServer } from '../../testing/fake_server'
import { answerRecord, missionRecord, questionRecord } from '../../testing/marking_records'
import { MemoryHost } from '../../testing/memory_host'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { MarkingPageBackEvent } from '../marking_events'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { alertProps, pressRight } from '../../testing/fake_school'
import { setSqliteEngine } from '../../sql/sqlite_database'
import { settle } from '../../testing/settle'
import { MarkingSetting, type MarkingSettingValues } from '../manager/marking_setting'
import { type MarkingPageArguments, MarkingPageState } from './marking_page_state'

/**
 * Used to answer, refuse or hold back the saving of results, and to read what was sent. The
 * arbitration test saves through another request.
 */
const save = 'batch_save_marking_exception_info'

let server: FakeServer
let device: MemoryHost
let page: MarkingPageState
/**
 * One object serves all tests, which is why its recorded calls are cleared after each of them.
 */
const layer = { isLive: true, close: vi.fn() }

beforeEach(() => {
  // Every query comes back without rows, so no test finds settings stored on the device.
  setSqliteEngine({ run: async () => [] })
  setHost((device = new MemoryHost()))
  // Must be in place before a page puts pictures on its board.
  vi.stubGlobal('Image', TestPicture)
  server = new FakeServer()
  server.reply('paper_marking_status', {
    examPaperStatus: 'MARKINGPROCESS',
    hasSubjectLeader: true,
  })
  // Two plain questions are the default. A test that needs others calls `ask` again before `open`.
  ask({}, {})
  // One answer for each id asked for, so a group of any size gets its answers. The ids are sent as
  // strings and become numbers here, which is how `shown` lists them.
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    (markingMissionDetailIds as string[]).map((id) => answerRecord(Number(id))),
  )
  server.reply('questionDetail', { assist: false })
  server.reply(save, null)
})

afterEach(() => {
  page.close()
  // A dialog left open would still be counted in `zvNavigator.live` by a later test.
  for (const one of zvNavigator.live) one.close()
  layer.close.mockClear()
})

/** The questions of the paper. */
function ask(...questions: QorJsonMap[]): void {
  // Questions are numbered from 1 by position. `more` is spread last, so a test can override the 9
  // unmarked answers.
  const records = questions.map((more, at) =>
    questionRecord(at + 1, { totalUnMarkedCount: 9, ...more }),
  )
  server.reply('question_info', records)
}

/** Pictures that are there at once. */
class TestPicture extends EventTarget {
  naturalWidth = 800
  naturalHeight = 600
  set src(_address: string) {
    // The event waits for a microtask, so a listener added right after `src` is set still hears
    // it.
    queueMicrotask(() => this.dispatchEvent(new Event('load')))
  }
  removeAttribute(): void {}
  async decode(): Promise<void> {}
}

/** The screen with its first answers. A mission is its score, or undefined: unmarked. */
async function open(
  scores: (number | undefined)[],
  setting: MarkingSettingValues = {},
  entry: Partial<MarkingPageArguments> = {},
): Promise<void> {
  // Missions are numbered by position: `[3, 3, _]` gives missions 1 and 2 a score of 3 and leaves
  // mission 3 unmarked.
  server.reply(
    'question_missions_app',
    scores.map((score, at) => missionRecord(at + 1, score)),
  )
  page = new MarkingPageState({ exam_paper_id: '7', ...entry }, layer)
  page.open()
  await settle()
  // Empty settings are not applied, because even an unchanged setting starts the timer that turns
  // the screen.
  if (Object.keys(setting).length > 0) change(setting)
  await settle()
}

function change(values: MarkingSettingValues): void {
  const setting = page.questionManager.getCurrentSetting()
  if (!setting) throw new Error('no question')
  // A copy is edited because `changeCurrentSetting` compares the new values with the current ones.
  // Edited in place, both would be equal and no change would be noticed.
  const edited = MarkingSetting.newSettingFromSetting(setting)
  edited.change(values)
  page.settings.changeCurrentSetting(edited)
}

const _ = undefined
const shown = () =>
  page.missionManager.currentStuQuestionInfos.map((one) => one.markingMissionDetailId)
/**
 * One flat list over all students on the screen: three students with one item each give three
 * scores.
 */
const scores = () =>
  page.missionManager.currentStuQuestionInfos.flatMap(({ itemInfoList }) =>
    itemInfoList.map(({ score }) => score),
  )
/**
 * The outer list has one entry per request, so matching it against a single entry also proves that
 * nothing was sent twice.
 */
const saved = () => (server.requests(save) as QorJsonMap[]).map(({ markingInfos }) => markingInfos)
const toasts = () => ZVToast.messages.map(({ text }) => text)
const pressLeft = () => {
  // The callback is taken while the dialog is up and called after it has closed, so a dialog that
  // the callback opens is not the one that gets closed.
  const { leftCallback } = alertProps()
  zvNavigator.top?.close()
  leftCallback?.()
}

test('a typed score is submitted once, and the next student is there', async () => {
  await open([_, _])
  expect(page.canSubmit).toBe(false)
  page.scoring.keypadCallBack('4', '4')
  expect(page.canSubmit).toBe(true)
  // The reply is held back so that the second submit arrives while the first is still under way.
  // Its 3 must neither replace the 4 nor cause another request.
  const release = server.hold(save)
  page.scoring.keypadCallBack('4', 'submit')
  page.scoring.keypadCallBack('3', 'submit')
  await release()
  expect(saved()).toMatchObject([[{ markingMissionDetailId: 1, stuScore: '4.0' }]])
  expect(shown()).toEqual([2])
  expect(scores()).toEqual([''])
  expect(page.scoreBoardNotify.typed).toBe('')
  expect(page.markingContentReady).toBe(true)
})

// A message from the server is shown as it came; without one, the code decides the text. Either
// way the student, the score and the chance to submit again must remain.
test.each([
  ['', '服务器繁忙', '服务器繁忙'],
  ['MARKING_STATUS_INVALID', '', '考试不在批阅状态'],
])('refused with %j %j, everything stays on the screen', async (code, message, toast) => {
  await open([_, _])
  server.refuse(save, code, message)
  page.scoring.columnsCallBack('3')
  await page.moves.submitAction()
  expect(toasts()).toEqual([toast])
  expect([shown(), scores(), page.canSubmit]).toEqual([[1], ['3'], true])
})

test('a colleague was faster: the missions are loaded again', async () => {
  await open([_, _])
  server.refuse(save, 'MARKING_MISSION_MARKED')
  // The new list lacks mission 1, so landing on student 2 shows that the missions were loaded
  // again.
  server.reply('question_missions_app', [missionRecord(2)])
  page.scoring.columnsCallBack('3')
  await page.moves.submitAction()
  expect(toasts()).toEqual(['任务已被其他教师批阅'])
  expect(shown()).toEqual([2])
})

// The number is the row expected afterwards. With 15 points to give, a typed 3 is complete, while
// a 1 may become 10 to 15 and must wait until it is confirmed. Setting all items right submits
// instead of moving on, so the row stays 0.
test.each<[string, string, number, () => void]>([
  ['a complete typed score', '3', 1, () => page.scoring.keypadCallBack('3', '3')],
  ['a typed score that can grow', '1', 0, () => page.scoring.keypadCallBack('1', '1')],
  ['one that is confirmed', '1', 1, () => page.scoring.keypadCallBack('1', 'finish')],
  ['one from the columns', '1', 1, () => page.scoring.columnsCallBack('1')],
  ['all right', '15', 0, () => page.scoring.columnsCallBack('15', true)],
])('after %s the item is left, or not', async (_name, score, row, give) => {
  // Question and answer must describe the same two items, worth 15 and 2 and therefore 17
  // together.
  ask({ itemScores: [15, 2] })
  const itemInfoList = [15, 2].map((questionScore) => ({ questionScore, score: null }))
  server.reply('stu_question_info', [answerRecord(1, { questionScore: 17, itemInfoList })])
  await open([_], { autoSubmit: true })
  give()
  expect(scores()[0]).toBe(score)
  expect(page.questionManager.currentIndexPath.row).toBe(row)
  // Read before `settle`, while the submission is still running.
  expect(page.missionManager.activity.status).toBe(score === '15' ? 'submitting' : 'none')
  await settle()
})

test('a problem paper stays one when the keypad submits it', async () => {
  await open([_, _], { batchMode: '1', appealCount: 2 })
  page.scoring.keypadCallBack('3', '3')
  page.missionManager.getCurrentQuestionInfo()?.reportAsProblem('1', '')
  // Confirming 0 must not write a score over the report: the first student goes out with 3.0, the
  // second as a problem paper.
  page.scoring.keypadCallBack('0', 'submit')
  await settle()
  expect(server.requests(save)).toMatchObject([
    { markingInfos: [{ stuScore: '3.0' }], exceptionInfos: [{ messageLabel: '1' }] },
  ])
})

test('after the last student: help for colleagues, then the next question', async () => {
  await open([_])
  const help = 'multi_stu_question_info_efficient'
  // The first request for help brings student 8; later ones bring nothing, and `hasAssistMission`
  // turns false with them.
  const waiting = [[[answerRecord(8)]], []]
  server.reply(help, () => {
    const stuAnswers = waiting.shift() ?? []
    return { hasAssistMission: stuAnswers.length > 0, stuAnswers }
  })
  server.reply('questionDetail', { assist: true })
  // A reload now finds the teacher's own mission marked, so no work of their own is left.
  server.reply('question_missions_app', [missionRecord(1, 3)])
  const submit = async () => {
    page.scoring.columnsCallBack('3')
    // `submitAction` can stay pending while its dialog waits for a press; the race lets the test
    // go on and answer it.
    await Promise.race([page.moves.submitAction(), settle()])
    await settle()
  }
  await submit()
  expect(alertProps().message).toBe('您本题任务量已完成，继续批阅本题或切换到下一题')
  pressLeft()
  await settle()
  expect(shown()).toEqual([8])

  await submit()
  // No more help is available, so the dialog now offers only the next question.
  expect(alertProps().message).toBe('您本题任务量已完成，是否切换到下一题')
  // Set before the press, because the press starts loading the next question.
  server.reply('question_missions_app', [missionRecord(5)])
  pressRight()
  await settle()
  expect(page.questionManager.currentQuestionName()).toBe('第2题')
  expect(shown()).toEqual([5])
})

test('nothing of the teacher’s own is left', async () => {
  ask({ assist: true })
  await open([3, 4])
  // With every mission marked and help allowed, the page shows progress instead of an answer.
  expect(page.view).toBe('progress')
  expect(page.uiNotify.assistViewModel).toMatchObject({
    message: '本题批阅任务已完成，可协助批阅本题或选择其他题目批阅',
    showModifyMarked: true,
    showAssist: true,
  })
  server.reply('stu_question_info', [answerRecord(1, { itemInfoList: [{ score: 3 }] })])
  await page.assisting.modifyMarkedAction()
  expect([page.view, shown(), scores()]).toEqual(['answers', [1], ['3']])
})

test('the last student of a score band was marked again', async () => {
  await open([3, 3, _])
  const { missionManager } = page
  // The band of 3 holds missions 1 and 2. Once one of them is given 4, the left button stays in
  // the band with mission 1; once that has 5, the band is empty and the right button leads to the
  // unmarked mission 3.
  missionManager.siftByScore('3')
  await page.loading.loadCurrentGroupInfo()
  await settle()
  page.scoring.columnsCallBack('4')
  void page.moves.submitAction()
  await settle()
  expect(alertProps().message).toBe('当前为3分段最后一位学生，确定后将切换至本题待批阅或最后一题')
  pressLeft()
  await settle()
  expect(shown()).toEqual([1])
  page.scoring.columnsCallBack('5')
  void page.moves.submitAction()
  await settle()
  expect(alertProps().message).toBe('该分段已无学生，确定后将切换至本题待批阅或最后一题')
  pressRight()
  await settle()
  expect(shown()).toEqual([3])
})

test('a reset question is said once, and can be waited for', async () => {
  const missions = 'my_arbitration_missions'
  const next = 'arbitration_efficient_mission_info'
  // The teacher has no missions of their own here, so student 1 comes from the second request.
  server.reply(missions, { myMissions: [] })
  server.reply(next, [answerRecord(1)])
  await open([], {}, { paper_type: 'arbitration', entry_pending_count: 3 })
  expect(shown()).toEqual([1])
  server.refuse('batch_save_arbitration_info_unlock', 'MARKING_MISSION_NOT_PRESENT')
  page.scoring.columnsCallBack('3')
  void page.moves.submitAction()
  await settle()
  // Asking for the alert again while it is up must not put a second one on top.
  void page.moves.showResetAlert()
  expect(zvNavigator.live).toHaveLength(1)
  expect(alertProps().message).toBe('当前题目已重置，仲裁清0，请先处理其他题目待仲裁的任务')
  pressRight()
  await settle()
  expect(page.view).toBe('reset')

  // The question has work again, and a refresh must lead from the reset view back to an answer.
  ask({ unMarkedCount: 2 })
  server.reply(next, [answerRecord(4)])
  await page.navigation.refreshAction()
  expect([page.view, shown()]).toEqual(['answers', [4]])
})

test('a question without problem papers has nothing of the one before it', async () => {
  ask({ unMarkedCount: 1 }, { unMarkedCount: 0 })
  const next = 'stu_question_info_efficient'
  server.reply('my_question_missions_app', [])
  server.reply(next, [answerRecord(1)])
  await open([], {}, { paper_type: 'exception' })
  expect(shown()).toEqual([1])
  void page.moves.selectQuestion(1)
  await settle()
  expect(alertProps().message).toBe('本题问题卷已处理完成，是否返回任务列表')
  pressLeft()
  await settle()
  // Staying on the finished question must not leave student 1 of the question before it on the
  // screen.
  expect([page.view, shown()]).toEqual(['nothing', []])
  server.reply(next, [answerRecord(4)])
  await page.navigation.refreshAction()
  // A count of 1 shows that the new mission did not join an old list.
  expect([shown(), page.missionManager.missions.length]).toEqual([[4], 1])
})

// The two names fail at different stages, the state of the paper and the loading of the answers;
// `retry` has to recover from both.
test.each(['paper_marking_status', 'stu_question_info'])('%s is asked for again', async (name) => {
  const replies = {
    paper_marking_status: { examPaperStatus: 'MARKINGPROCESS' },
    stu_question_info: [answerRecord(1)],
  }
  server.refuse(name, '', '请检查您的网络连接')
  await open([_, _])
  expect([page.view, toasts()]).toEqual(['failed', ['请检查您的网络连接']])
  server.reply(name, replies[name as keyof typeof replies])
  page.retry()
  await settle()
  expect([page.view, shown()]).toEqual(['answers', [1]])
})

test('click marks make the score, and their value is chosen anew when others are on offer', async () => {
  await open([_, _], { appealType: 'click', clickType: 'sub' })
  const { boardController, scoreColumnNotify } = page
  // Deducting starts from full marks, here 5. Choosing -2 changes no score yet: it only sets the
  // value for the next tap, after which the board reports 2.5.
  expect(scores()).toEqual(['5'])
  page.scoring.columnsCallBack('-2')
  boardController.clickChangeCallback?.(2.5, 2.5)
  expect([scores(), boardController.clickText]).toEqual([['2.5'], '-2'])
  // The chosen -2 is dropped although the new list still has it, since only values for adding are
  // kept over such a change.
  change({ selectedClickSubScoreStr: '-1,-2' })
  expect([boardController.clickText, scoreColumnNotify.currentScore]).toEqual(['', ''])
  // Adding starts from 0, so the deductions made so far are gone.
  change({ clickType: 'plus' })
  expect([scores(), boardController.clickType]).toEqual([['0'], 'addition'])
  page.scoring.columnsCallBack('+1')
  change({ appealType: 'score' })
  expect([scores(), boardController.clickText, boardController.clickType]).toEqual([
    [''],
    '',
    'none',
  ])
})

// In the second case the mission counts as unmarked but its answer already has a score. It must
// keep the 4 and not be set back to the full 5, as a fresh answer marked by deduction would be.
test.each([
  ['a record', 4],
  ['a result that was saved, though the reply was lost,', _],
])('%s is shown in the way in which it was marked', async (_name, score) => {
  // One deduction of 1 from 5 points agrees with the stored score of 4.
  const scored = [{ sub: 0, text: '-1', x: 0, y: 40 }]
  const clickInfo = { sections: [{ imgIndex: 0, scores: scored }] }
  const itemInfoList = [{ questionScore: 5, score: 4 }]
  await open([score, _], { appealType: 'click', clickType: 'sub' })
  server.reply('stu_question_info', [answerRecord(1, { clickInfo, itemInfoList })])
  page.missionManager.showGroup(0)
  await page.loading.loadCurrentGroupInfo()
  await settle()
  expect([scores(), page.boardController.clickType]).toEqual([['4'], 'subtraction'])
  expect(page.boardController.clickMarks.all).toMatchObject(scored)
})

test('settings for several students regroup, and complete scores submit themselves', async () => {
  await open([_, _, _, _], { batchMode: '1', appealCount: 3, defaultValue: 'right' })
  expect([shown(), scores()]).toEqual([
    [1, 2, 3],
    ['5', '5', '5'],
  ])
  // the device has stored nothing
  await page.questionManager.loadDataFromAPI(1)
  page.missionManager.selectStuQuestionAtIndex(1)
  // In a batch a score leads to the next student, here from index 1 to 2.
  page.scoring.listCallBack('0')
  expect(page.missionManager.currentStuIndex).toBe(2)
  // Going down to two students and back to three loads the group again. The 0 given to the second
  // student must survive both, as the saved results show.
  for (const appealCount of [2, 3]) {
    change({ appealCount })
    await settle()
  }
  // All three scores are complete by now, so turning this on submits them without another press,
  // and student 4 follows.
  change({ autoSubmit: true })
  await settle()
  expect(saved()).toMatchObject([[{ stuScore: '5.0' }, { stuScore: '0.0' }, { stuScore: '5.0' }]])
  expect(shown()).toEqual([4])
})

test('the screen lies on its side where the question wants it, and stands up when it is left', async () => {
  const back = vi.fn()
  ZVEventBus.on(MarkingPageBackEvent, back)
  await open([_, _], {}, { class_id: '3' })
  page.scoring.columnsCallBack('3')
  const release = server.hold(save)
  void page.moves.submitAction()
  // the results are on their way
  page.backAction()
  // Leaving has to wait for the results, so the event may not be sent yet.
  expect(back).not.toHaveBeenCalled()
  await release()
  // Installed before the change, so that the 300 ms timer it starts is a fake one. Leaving must
  // cancel that timer; otherwise `runAllTimers` would turn the screen to landscape a second time
  // and add to the calls listed below.
  vi.useFakeTimers()
  change({})
  page.backAction()
  vi.runAllTimers()
  vi.useRealTimers()
  await settle()
  const calls = device.calls.map(({ method, argument }) => [method, argument])
  expect(calls).toEqual([
    ['setSystemBars', false],
    ['setOrientation', 'landscape'],
    ['setSystemBars', true],
    ['setOrientation', 'portrait'],
    ['refresh', undefined],
  ])
  // Going back was pressed twice, yet the event is sent once and the layer closed once.
  expect([back.mock.calls.length, layer.close.mock.calls.length]).toEqual([1, 1])
})
