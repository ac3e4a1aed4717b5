/*
 * These tests drive one HomeworkMarkingPageState against a scripted server and check what is
 * shown, what is saved and which question is asked. A result that the scripted server accepts goes
 * into the shared map of results, and the answers and mission lists it serves afterwards are built
 * from that map, so a later load sees an earlier save. What makes an answer special, and any cut,
 * refusal or held reply, must be set before the step that fetches it. The helpers start a step
 * without awaiting it and then let pending work settle, because a step may be waiting for an alert
 * that the test itself has to answer. Each test begins with a new server and empty results, and
 * the page exists once one of the opening helpers has run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { OssManager } from '../../../common/upload/oss_manager'
import { setHost } from '../../../host/current_host'
import type { QorJsonMap, QorJsonValue } from '../../../json/qor_json'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { zvNavigator } from '../../../kit/navigation/zv_navigator'
import { setSqliteEngine } from '../../../sql/sqlite_database'
import { FakeServer } from '../../../testing/fake_server'
import { MemoryHost } from '../../../testing/memory_host'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { pictureFates, TestPicture } from '../../../testing/test_picture'
import { toasts } from '../../../testing/toasts'
import { HomeworkMarkingPageBackEvent } from '../homework_marking_events'
import {
  defaultHomeworkMarkingSetting,
  type HomeworkMarkingSetting,
} from '../settings/homework_marking_setting'
import {
  type HomeworkMarkingArguments,
  HomeworkMarkingPageState,
} from './homework_marking_page_state'

const save = 'batch_save_marking_info'
const newWork = 'homework_efficient_mission_info'

let server: FakeServer
let page: HomeworkMarkingPageState
/** What is special about the answers, by their id. */
let special: Record<number, QorJsonMap>
/** What was saved, by the answer's id. */
let results: Map<number, QorJsonMap>
/** Otherwise the list of a mission's answers comes empty. */
let isThere: boolean

/**
 * Later parts win: the basic answer, then the stored result, then what is special about the id,
 * then the caller's extras. With '3.0' stored for 1 and a special stuScore of 5, the record says
 * 5. A record passed to a reply as a value is fixed at that moment; one built inside a reply
 * function follows the results.
 */
function record(id: number, more: QorJsonMap = {}): QorJsonMap {
  const answer = {
    totalSeq: 1,
    questionName: '第1题',
    questionScore: 30,
    stuAnswerImgUrl: [`${id}.jpg`],
  }
  // Without a stored result the score and the verdict are null, which is how an unmarked answer
  // looks.
  const { stuScore = null, correctFlag = null, markingDataUrl = '' } = results.get(id) ?? {}
  const ids = { homeWorkStudentAnswerId: id, missionId: id, tchMarkingDataUrl: markingDataUrl }
  return { ...answer, ...ids, stuScore, correctFlag, ...special[id], ...more }
}

/** By question, an answer is read under another id than it is saved, and doesn't tell its question. */
function mission(id: number, hasMarked = false): QorJsonMap {
  // Mission 1 is read under 101 and saved under 1, so a mix-up of the two ids shows.
  return { hasMarked, missionDetailIds: [100 + id] }
}

/**
 * Stores each entry of a batch under its answer's id. Tests call it again to let saves through
 * after they were cut or refused.
 */
function serveSave(): void {
  server.reply(save, (entries) => {
    for (const entry of Object.values(entries) as QorJsonMap[])
      results.set(Number(entry['missionDetailId']), entry)
    return null
  })
}

beforeEach(() => {
  // The database finds no rows for any statement, so nothing kept from earlier use plays a part.
  setSqliteEngine({ run: async () => [] })
  setHost(new MemoryHost())
  // Pictures load through TestPicture, and a test makes one fail through pictureFates.
  vi.stubGlobal('Image', TestPicture)
  vi.spyOn(OssManager, 'prepare').mockReturnValue()
  // Every upload yields this address, so 'new.json' in a saved result means that ink was uploaded
  // for it.
  vi.spyOn(OssManager, 'uploadFiles_v2').mockResolvedValue(['new.json'])
  special = {}
  results = new Map()
  isThere = true
  server = new FakeServer()
  const questions = [1, 2, 3].map((totalSeq) => ({ totalSeq, markedCount: 0, totalCount: 3 }))
  for (const path of ['get', 'my_homework_question_mark_detail']) {
    server.reply(path, { questionSections: [{ questions }] })
  }
  // Built anew for each request: a mission counts as marked while it has a stored result, and
  // deleting that result opens it again.
  server.reply('question_missions', () => [1, 2, 3].map((id) => mission(id, results.has(id))))
  server.reply('stu_question_info', ({ missionDetailIds }) => {
    const id = Number(missionDetailIds) - 100
    // An id below 100 is refused. Asking with the saved id 1 instead of 101 gives -99 and fails.
    if (id < 0) return { refusal: { code: 'FAILURE', subCode: 'MARKING_MISSION_NOT_PRESENT' } }
    // The mission id 9 and the missing question number are there so that the page can't rely on
    // either; the answer's own id stays right.
    return isThere ? [record(id, { missionId: 9, totalSeq: null })] : []
  })
  // The extras win over stored results, so mission 1 comes with the score 4 even after a
  // correction, in keeping with the list of the teacher's own missions below.
  server.reply('homework_mission_info', ({ missionId }) =>
    record(Number(missionId), Number(missionId) === 1 ? { stuScore: 4 } : {}),
  )
  server.reply('homework_marking_status', {})
  server.reply('my_homework_missions', {
    totalMissionCount: 3,
    myMissions: [{ missionId: 1, score: 4 }],
  })
  // Under a quota a result travels alone and not in a batch, but it lands in the same map.
  server.reply('save_question_marking_info', (entry) => {
    results.set(Number(entry['missionDetailId']), entry)
    return null
  })
  server.reply('get_by_student', {})
  serveSave()
})

afterEach(() => {
  // The navigator and the picture fates are shared by all tests, so an alert or a broken picture
  // left behind would reach into the next one.
  for (const one of zvNavigator.live) one.close()
  pictureFates.clear()
  vi.restoreAllMocks()
})

async function open(entry: Partial<HomeworkMarkingArguments> = {}): Promise<void> {
  const life = screenLife()
  // Closing the page aborts the same signal it was opened with, so page.signal.aborted tells
  // whether the screen was left.
  page = new HomeworkMarkingPageState({ homework_id: '7', ...entry }, { close: () => life.abort() })
  page.open(life.signal)
  await settle()
}

/** Student 1 has answered the questions 1 and 2, student 2 the questions 2 and 3. Question 2 has no points. */
function openByPerson(entry: Partial<HomeworkMarkingArguments> = {}): Promise<void> {
  // Answers by student come from another path; a request on the path used by question would fail
  // here.
  server.refuse('stu_question_info', 'FAILURE')
  // The id is ten times the student plus the question: student 1 has 11 and 12, student 2 has 22
  // and 23. Of these, 12 and 22 take a verdict instead of points.
  server.reply('stu_question_info_by_stu', ({ stuId }) =>
    [Number(stuId), Number(stuId) + 1].map((totalSeq) =>
      record(Number(stuId) * 10 + totalSeq, { totalSeq, questionScore: totalSeq === 2 ? null : 2 }),
    ),
  )
  // Both students start with 0.5, so a test can tell whether a total is replaced, added to or left
  // alone.
  const stu_list = [1, 2].map((stuId) => ({ stuId, stuName: '', marked: false, stuScore: 0.5 }))
  return open({ marking_mode: 'byPerson', stu_list, stu_id: 1, ...entry })
}

/** Does not wait for an alert that follows. */
async function run(step: Parameters<typeof page.run>[0]): Promise<void> {
  void page.run(step)
  await settle()
}

/**
 * A score from the columns is complete with one tap, while one from the keypad may still grow.
 */
const give = (score: string) => run(() => page.scoring.columnsCallBack(score))
const type = (score: string) => run(() => page.scoring.keypadCallBack(score, score))
const submit = () => run(() => 'submitWanted')
/**
 * Moves at once, without the question about unsaved work that page.leave may ask first.
 */
const goTo = (index: number) => run(() => page.moves.selectMission(index))
/** As the teacher does. */
async function leave(index: number): Promise<void> {
  void page.leave(() => page.moves.selectMission(index))
  await settle()
}
/**
 * Sends a whole setting, so values named in an earlier call fall back to their defaults unless
 * they are named again.
 */
const set = (values: Partial<HomeworkMarkingSetting>) =>
  run(() => page.changeCurrentSetting({ ...defaultHomeworkMarkingSetting, ...values }))
/**
 * Undefined while no answer is up, for instance during a load or after a failed one.
 */
const shown = () => page.missions.answer?.record.id
/**
 * Lists the entries of all batch saves that were sent, in order, including those that were cut or
 * refused. Results saved under a quota go to another path and don't appear here.
 */
const saved = () => server.requests(save).flat() as QorJsonMap[]

/**
 * Draws one stroke from (1,1) to (50,50) on the first picture. Without lifting, the stroke is
 * still under way when the next step comes.
 */
function draw(isLifted = true): void {
  const { boardController: board } = page
  const [image] = board.images
  if (!image) throw new Error('no picture')
  image.penDown({ x: 1, y: 1 })
  image.penMove({ x: 50, y: 50 })
  if (isLifted) board.endTrace(image)
}

// The flag follows from the score: full points give 1, none give 0, anything between gives 2, as 3
// of 30 does. With points the score is sent as text with one decimal; without points the verdict
// itself is sent as a number.
test.each([
  [30, '3', { correctFlag: 2, stuScore: '3.0', itemScores: ['3.0'] }],
  [2.5, '2.5', { correctFlag: 1, stuScore: '2.5', itemScores: ['2.5'] }],
  [5, '0', { correctFlag: 0, stuScore: '0.0', itemScores: ['0.0'] }],
  [null, '1', { correctFlag: 1, stuScore: 1, itemScores: [1] }],
])('full score %s: %s in the columns is saved at once', async (questionScore, score, result) => {
  special = { 1: { questionScore } }
  await open()
  await give(score)
  expect(saved()).toEqual([{ missionDetailId: 1, markingDataUrl: '', ...result }])
})

test('a typed score waits until it is complete, or until automatic submission is switched on', async () => {
  await open()
  // Of 30 points, 2 may still become 20 to 29, so it is not sent yet.
  await type('2')
  await type('')
  // The score was emptied just before, so even an explicit submit sends nothing.
  await submit()
  await set({ autoSubmit: false })
  await type('25')
  expect(saved()).toEqual([])
  // 25 can't grow within 30 and is complete; switching automatic submission on sends the score
  // that was waiting.
  await set({ autoSubmit: true })
  expect(saved()).toMatchObject([{ stuScore: '25.0' }])
})

test('marking again needs a tap and counts once; leaving tells the lists', async () => {
  const heard = vi.fn()
  ZVEventBus.on(HomeworkMarkingPageBackEvent, heard, screenLife().signal)
  await open()
  await give('3')
  await goTo(0)
  await give('4')
  // Answer 1 already has a result, so the 4 is entered but not sent until the submit.
  expect(saved()).toHaveLength(1)
  await submit()
  // A correction replaces a result, so the count of marked answers stays at 1.
  expect(page.questions.getCurrentQuestion()?.markedCount).toBe(1)
  page.backAction()
  // Going back a second time must not send the event again.
  page.backAction()
  await settle()
  expect(heard.mock.calls).toMatchObject([[{ homeworkId: 7 }]])
})

test('after a submit that got no reply, leaving tells the lists too', async () => {
  const heard = vi.fn()
  ZVEventBus.on(HomeworkMarkingPageBackEvent, heard, screenLife().signal)
  await open()
  // The request goes out but no reply comes. The server may have stored the result, so the lists
  // have to be told as if it had.
  server.cut(save)
  await give('3')
  page.backAction()
  await settle()
  expect(heard.mock.calls).toMatchObject([[{ homeworkId: 7 }]])
})

test('a new score after a submit without a reply is not left unasked', async () => {
  await open()
  await set({ autoSubmit: false })
  server.cut(save)
  await give('3')
  await submit()
  // The 4 differs from the 3 that was sent, so the unanswered submit doesn't cover it and leaving
  // has to ask.
  await give('4')
  await leave(1)
  expect([ZVConfirm.shown?.message, shown()]).toEqual(['当前批改尚未提交', 1])
})

test('a stroke on a marked answer is not left unasked, one on an open answer waits there', async () => {
  await open()
  draw()
  await leave(1)
  // Answer 1 has no result yet: its stroke is kept with it, and the move to 2 goes through without
  // a question.
  expect([ZVConfirm.shown, shown()]).toEqual([undefined, 2])
  special = { 1: { stuScore: 5, tchMarkingDataUrl: '' } }
  await leave(0)
  draw()
  // With its only new stroke withdrawn the marked answer is unchanged, so leaving it asks nothing.
  page.boardController.withdrawLastTrace()
  await leave(1)
  expect([ZVConfirm.shown, shown()]).toEqual([undefined, 2])
  await leave(0)
  draw()
  await leave(2)
  expect(ZVConfirm.shown?.message).toBe('当前批改尚未提交')
  // The right button submits and then carries out the move: the stored score 5 goes out again with
  // the new ink, and answer 3 comes up.
  ZVConfirm.shown?.press('right')
  await settle()
  expect([shown(), saved()]).toMatchObject([3, [{ stuScore: '5.0', markingDataUrl: 'new.json' }]])
})

// Both ways of changing a marked answer are given up with the left button. Afterwards the stored 2
// and its ink must be back, with nothing counted as changed.
test.each([
  ['another score', () => give('1')],
  ['marking anew', () => run(() => (page.missions.answer?.clearMarking(), 'answerCame'))],
])('by student: who gives up a correction sees what is stored: %s', async (_, correct) => {
  await openByPerson()
  draw()
  await give('2')
  await leave(0)
  await correct()
  await leave(1)
  ZVConfirm.shown?.press('left')
  await settle()
  await leave(0)
  expect([ZVConfirm.shown, page.missions.answer]).toMatchObject([
    undefined,
    { score: '2', tchMarkingDataUrl: 'new.json', isChanged: false },
  ])
})

test('by student: work that was given back meanwhile makes room for the next student', async () => {
  await openByPerson()
  await give('2')
  await leave(0)
  await give('1')
  await leave(1)
  // The reply changes while the question is still open, so the load that follows giving up finds
  // student 1 without answers. The page goes on to student 2, whose first answer is now 22.
  server.reply('stu_question_info_by_stu', ({ stuId }) =>
    Number(stuId) === 1 ? [] : [record(22, { totalSeq: 2 })],
  )
  ZVConfirm.shown?.press('left')
  await settle()
  await leave(0)
  expect([page.view, shown()]).toEqual(['answers', 22])
})

test('by student: whether a save without a reply was stored is seen when the answer is up again', async () => {
  await openByPerson()
  server.cut(save)
  // Set after the page has loaded, this plays a save that was stored although its reply was lost.
  // The page learns of it with the next load.
  results.set(11, { stuScore: 2 })
  await give('2')
  await leave(1)
  ZVConfirm.shown?.press('left')
  await settle()
  await leave(0)
  // The reloaded answer counts as marked, and so the second attempt to leave it asks nothing.
  expect([shown(), page.missions.list.current?.hasMarked]).toEqual([11, true])
  await leave(1)
  expect([ZVConfirm.shown, shown()]).toEqual([undefined, 12])
})

test.each([
  ['by question', open, () => leave(1), 1],
  ['by student', openByPerson, () => run(() => page.moves.selectStudent(1)), 11],
])('on the way out an answer that was left is not forgotten with its ink: %s', async (...row) => {
  const [, start, goAway, id] = row
  await start()
  draw()
  await goAway()
  // The stroke sits on an answer that is no longer up, so the question names it by its number, and
  // the right button leads back to it.
  void page.run(() => 'leaveWanted')
  await settle()
  expect(ZVConfirm.shown?.message).toBe('第1题还有批改尚未提交')
  ZVConfirm.shown?.press('right')
  await settle()
  expect([shown(), page.missions.answer?.strokeFile]).toEqual([
    id,
    expect.stringContaining('[50,50]'),
  ])
})

test('the way back to an answer that was left can be tried again', async () => {
  await open()
  await type('1')
  await leave(1)
  void page.leaveScreen()
  await settle()
  // The way back needs the mission list again, and this load fails.
  server.cut('question_missions')
  ZVConfirm.shown?.press('right')
  await settle()
  expect(page.view).toBe('failed')
  server.reply('question_missions', [mission(1)])
  // The retry resumes the way back to the answer, and the half-entered 1 is still with it.
  void page.retry()
  await settle()
  expect([ZVConfirm.shown, shown(), page.missions.answer?.score]).toEqual([undefined, 1, '1'])
})

test('what was fetched ahead serves its own mission only, and a late reply none', async () => {
  await open()
  // From here on replies wait until the test lets them go; answer 2 was fetched before that.
  const reply = server.hold('stu_question_info')
  await goTo(2)
  expect([shown(), page.gate.isAnswerShown]).toEqual([undefined, false])
  await goTo(1)
  // Answer 2 comes up although no reply has been let through, so it is the one fetched ahead. It
  // was not shown for mission 3 in the step before.
  expect(shown()).toBe(2)
  // The reply for mission 3 arrives when 2 is up and must not take its place.
  await reply()
  expect(shown()).toBe(2)
})

test('no score for an answer that has failed, or whose picture has', async () => {
  await open()
  server.cut('stu_question_info')
  await goTo(2)
  await give('3')
  // The score is dropped as there is no answer to put it on, yet the question still counts as one
  // with points.
  expect([page.view, shown(), page.missions.hasPoints]).toEqual(['failed', undefined, true])
  server.reply('stu_question_info', [record(3)])
  // Now the answer itself arrives but its picture doesn't, and a score is still not taken.
  pictureFates.set('3.jpg', 'error')
  await page.retry()
  await settle()
  await give('3')
  expect([shown(), page.missions.answer?.score, saved()]).toEqual([3, '', []])
})

test('a failed upload or save is told, and all that was entered waits with its answer', async () => {
  await open()
  // the other hand turns the picture under the pen
  draw(false)
  page.board.rotateSelectedPics([0], true)
  await settle()
  // The first upload alone fails. No save is sent then, which is why a single entry is found at
  // the end.
  vi.spyOn(OssManager, 'uploadFiles_v2').mockResolvedValueOnce(undefined)
  await give('3')
  expect(toasts()).toContain('上传失败,请稍后再试')
  // Leaving and coming back has to keep the score, the turn and the ink for the submit below.
  await goTo(1)
  await goTo(0)
  server.refuse(save, 'MARKING_MISSION_MARKED')
  await submit()
  expect(toasts()).toContain('任务已被其他教师批阅')
  // A quarter turn of an 800 by 600 picture takes (x, y) to (600 - y, x): the stroke from (1,1) to
  // (50,50) becomes (599,1) to (550,50). The points that were drawn before the turn must follow
  // it.
  expect(page.missions.answer?.strokeFile).toContain(
    '"points":[[599,1],[550,50]]}],"imageUrls":["1.jpg?x-oss-process=image/rotate,90"],"sizes":[{"w":800,"h":600}]',
  )
  expect([shown(), saved()]).toMatchObject([1, [{ stuScore: '3.0', rotates: [90] }]])
})

// Ink that could not be loaded keeps its stored address when the score is saved, so it isn't lost;
// clearing the marking is what empties the address. The picture can't be turned in this state.
test.each([
  ['as it is', () => {}, 'old.json'],
  ['cleared', () => page.missions.answer?.clearMarking(), ''],
  ['that can’t be turned then', () => page.board.rotateSelectedPics([0], false), 'old.json'],
])('earlier ink that could not be loaded, on an answer %s', async (_, change, markingDataUrl) => {
  special = { 1: { tchMarkingDataUrl: 'old.json' } }
  server.cut('old.json')
  await open()
  change()
  await settle()
  await give('3')
  expect(saved()).toMatchObject([{ markingDataUrl }])
})

// The picture's address tells whether the lost save took effect. A new file already has the turn
// in it, so the second request asks for 0; the same file with another query still needs its 90.
test.each([
  ['was stored', 'turned.jpg', [0]],
  ['never arrived', '1.jpg?auth_key=2', [90]],
])('a save without a reply that %s turns the picture once', async (_, picture, rotates) => {
  await open()
  page.board.rotateSelectedPics([0], true)
  await settle()
  server.cut(save)
  await give('3')
  // Changed between the two submits, so the second one has to look at the answer again before it
  // settles the turn.
  special = { 1: { stuAnswerImgUrl: [picture] } }
  serveSave()
  await submit()
  expect(saved()).toMatchObject([{ rotates: [90] }, { rotates }])
})

test('by student: verdicts add nothing, common scores fit the question, and the next student follows', async () => {
  await openByPerson()
  // The question has 2 points, so the common score 8 is dropped, while 1.5 stays and comes before
  // the regular 0, 1 and 2.
  await set({ pointsStr: '1.5,8' })
  page.ui.change({ scoreBoardShow: true })
  expect(page.scoring.columns.scores).toEqual(['1.5', '0', '1', '2'])
  draw()
  await give('1.5')
  // The next question takes a verdict: there are no score columns, and the score board is hidden
  // until a question with points returns.
  expect([page.scoring.columns.scores, page.ui.scoreBoardShow]).toEqual([[], false])
  expect(page.missions.stuQuestionInfos[0]?.tchMarkingDataUrl).toBe('new.json')
  await give('2')
  // The total becomes 1.5: it replaces the earlier 0.5, and the verdict 2 on the other question
  // adds nothing.
  expect(page.questions.stuList).toMatchObject([{ marked: true, stuScore: 1.5 }, { marked: false }])
  // Common scores belong to the question they were set for, so question 2 has none.
  expect([shown(), page.questions.getCurrentSetting()?.pointsStr]).toEqual([22, ''])
  await give('1')
  expect(page.ui.scoreBoardShow).toBe(true)
  await give('2')
  expect(ZVConfirm.shown).toMatchObject({
    message: '练习已批改完成，是否返回任务列表',
    right: '返回列表',
  })
})

test('by student: a verdict counts as marked, a turn waits, and an online rate stays', async () => {
  special = { 22: { correctFlag: 0 } }
  await openByPerson({ is_online_homework: true })
  // Answer 22 has a verdict but no score and still counts as marked, so student 2 opens at 23.
  await run(() => page.moves.selectStudent(1))
  // The turn the other way is saved as 270. It has to outlast the move to another question and
  // back.
  page.board.rotateSelectedPics([0], false)
  await run(() => page.moves.selectQuestion(2))
  await run(() => page.moves.continueMarking())
  await give('2')
  expect(saved()).toMatchObject([{ missionDetailId: 23, rotates: [270] }])
  // For an online homework the student's entry stays as it came, even after the last answer is
  // marked.
  expect(page.questions.stuList[1]).toMatchObject({ marked: false, stuScore: 0.5 })
  // the last student is done, and the first is not
  expect(page.questions.getCurrentStu()).toMatchObject({ stuId: 1 })
  await give('1')
  await give('2')
  expect(ZVConfirm.shown?.message).toBe('练习已批改完成，是否返回任务列表')
})

// Answers are compared by the picture's address without its query. A new signature keeps the half
// score 2, another file drops it, and a colleague's score takes its place.
test.each<[string, QorJsonMap, string]>([
  ['the same', {}, '2'],
  ['the same, signed anew', { stuAnswerImgUrl: ['1.jpg?Expires=2&Signature=b'] }, '2'],
  ['marked by a colleague meanwhile', { stuScore: 5 }, '5'],
  ['handed in anew', { stuAnswerImgUrl: ['new.jpg'] }, ''],
])('half a score waits for its answer, if that is still %s', async (_, change, score) => {
  await open()
  await type('2')
  await goTo(1)
  // Changed while answer 2 is up, so the return to answer 1 has to read it afresh.
  special = { 1: change }
  await goTo(0)
  expect(page.missions.answer?.score).toBe(score)
  expect(page.missions.answer?.imageUrls).toEqual(change['stuAnswerImgUrl'] ?? ['1.jpg'])
})

test('a key after a column begins a new score, and marking anew leaves none', async () => {
  await open()
  await set({ autoSubmit: false })
  // The keypad turns a key into the new text of the score, which then goes through the same step
  // as any typed score.
  const tap = (key: '1' | '2') => type(page.scoring.keypad.tapKey(key) ?? '')
  await tap('2')
  await give('5')
  await tap('1')
  // The key neither extends the 5 from the column nor the 2 typed before it.
  expect(page.missions.answer?.score).toBe('1')
  await run(() => page.markAnew())
  ZVConfirm.shown?.press('right')
  await settle()
  expect(page.missions.answer?.score).toBe('')
})

test('while a result is on its way, and right after, no tap counts', async () => {
  await open()
  const reply = server.hold(save)
  await give('3')
  await give('4')
  await goTo(2)
  // Both the second score and the move were ignored while the save was under way.
  expect([shown(), page.missions.answer?.score]).toEqual([1, '3'])
  await reply()
  // The next answer is already visible but the gate is still closed, so a hurried tap meant for
  // answer 1 can't score answer 2.
  expect([shown(), page.gate.isAnswerShown, page.gate.isOpen]).toEqual([2, true, false])
})

test('after a first result comes the next unmarked answer, after a correction the next of all', async () => {
  await open()
  await goTo(1)
  await give('3')
  // A first result on 2 leads forward to 3, although 1 is open too.
  expect(shown()).toBe(3)
  await goTo(0)
  await give('3')
  // Answer 1 gets its first result here, so the marked answer 2 is skipped.
  expect(shown()).toBe(3)
  await goTo(0)
  await give('4')
  await submit()
  // Saving answer 1 a second time is a correction and leads to its neighbour 2, marked or not.
  expect([shown(), page.missions.answer?.score]).toEqual([2, '3'])
  // the third student hands in again
  results.delete(3)
  await submit()
  expect([shown(), page.missions.answer?.score]).toEqual([3, ''])
  await give('5')
  expect(ZVConfirm.shown?.message).toBe('您本题任务量已完成，是否切换到下一题')
})

// A refusal shows the server's own words, and an empty list gets a message of the page's own. In
// both cases the buttons to the other answers stay.
test.each([
  ['refused', () => server.refuse('stu_question_info', 'FAILURE', '作答读取失败'), '作答读取失败'],
  ['not there', () => (isThere = false), '没有找到这份作答'],
])('an answer that is %s leaves the ways to the others', async (_, fail, reason) => {
  await open()
  fail()
  await goTo(2)
  expect([page.view, page.failure?.message, page.ui.showNavControllerBtn]).toEqual([
    'failed',
    reason,
    true,
  ])
  isThere = true
  // In the refused case the refusal still stands, so answer 2 comes from what was fetched ahead.
  await goTo(1)
  expect([page.view, shown()]).toEqual(['answers', 2])
})

test('a result that the server refuses leaves the way to the next answer, and waits', async () => {
  await open()
  expect(page.canPassOver).toBe(false)
  server.cut(save)
  await give('3')
  // Without a reply the result may have been stored, so the answer can't be passed over yet; a
  // plain refusal settles that.
  expect(page.canPassOver).toBe(false)
  server.refuse(save, 'FAILURE', '保存失败')
  await submit()
  expect([shown(), page.canPassOver, page.submit.submittedScore]).toEqual([1, true, ''])
  serveSave()
  await run(() => page.moves.nextMission())
  expect([shown(), page.canPassOver]).toEqual([2, false])
  await give('4')
  await give('5')
  // With 2 and 3 saved, the round comes back to the answer that was passed over, and its 3 is
  // still there.
  expect([shown(), page.missions.answer?.score]).toEqual([1, '3'])
})

/**
 * Enters a score that the server refuses, passes over the answer and tells which one is up then.
 */
async function giveAndPass() {
  await give('1')
  await run(() => page.moves.nextMission())
  return shown()
}

// By question the round runs 1, 2, 3; by student it runs 11, 12, 22, 23 across both students.
// After the question at its end is declined, a new round starts at 1, or at 22 within the student
// who is up.
test.each([
  { start: open, past: [2, 3], where: '切换到下一题', again: 1 },
  { start: openByPerson, past: [12, 22, 23], where: '返回任务列表', again: 22 },
])('past refused results each answer comes once, and then the way on', async (row) => {
  const { start, past, where, again } = row
  server.refuse(save, 'FAILURE', '保存失败')
  await start()
  for (const id of past) expect(await giveAndPass()).toBe(id)
  expect(ZVConfirm.shown).toBeUndefined()
  // This passes over the last answer of the round, so the question appears instead of another
  // answer.
  await giveAndPass()
  expect(ZVConfirm.shown?.message).toBe(`这份作答暂时无法批改，是否${where}`)
  ZVConfirm.shown?.press('left')
  expect(await giveAndPass()).toBe(again)
})

test('an answer that bars the way is not lost with the screen, and asked about once', async () => {
  // With one question and one mission, the way past the answer leads back to it, and there is no
  // next question to offer.
  const questions = [{ totalSeq: 1, markedCount: 0, totalCount: 1 }]
  server.reply('get', { questionSections: [{ questions }] })
  server.reply('question_missions', [mission(1)])
  server.refuse(save, 'FAILURE', '保存失败')
  await open()
  expect(await giveAndPass()).toBe(1)
  for (const [message, button] of [
    ['这份作答暂时无法批改，是否返回任务列表', 'right'],
    ['当前批改尚未提交', 'left'],
  ] as const) {
    // The screen must still be open at both questions: agreeing to return to the list is followed
    // by the one about the unsaved score.
    expect([ZVConfirm.shown?.message, page.signal.aborted]).toEqual([message, false])
    ZVConfirm.shown?.press(button)
    await settle()
  }
  expect([ZVConfirm.shown, page.signal.aborted]).toEqual([undefined, true])
})

test('what a colleague has marked meanwhile is replaced by a submit only', async () => {
  await open()
  // The mission list loaded earlier still calls 3 open, but the answer itself arrives with a
  // score, and that decides: the 2 waits for a submit.
  special = { 3: { stuScore: 4 } }
  await goTo(2)
  await give('2')
  expect([saved(), shown()]).toEqual([[], 3])
  await submit()
  expect(saved()).toMatchObject([{ missionDetailId: 3, stuScore: '2.0' }])
})

test('an earlier marking with an empty address leaves the answer its own picture', async () => {
  // A list that holds an empty address counts as no marked picture at all.
  special = { 1: { tchMarkingImgUrl: [''] } }
  await open()
  expect(page.missions.answer?.imageUrls).toEqual(['1.jpg'])
})

test('an answer can be scored without a picture that is gone, after one question', async () => {
  const stuAnswerImgUrl = ['gone.jpg', '1.jpg']
  special = { 1: { stuAnswerImgUrl, tchMarkingDataUrl: 'old.json' } }
  pictureFates.set('gone.jpg', 'error')
  await open()
  const { boardController: board } = page
  const ask = vi.fn(async () => true)
  // One of two pictures is gone, and until the teacher agrees to go on without it no picture is
  // shown and the answer stays closed.
  expect([board.missing, board.images, page.gate.isAnswerShown]).toEqual([[0], [], false])
  await board.goWithoutMissing(ask)
  await settle()
  expect([board.images.length, board.loadState, page.gate.isAnswerShown]).toEqual([
    2,
    'failed',
    true,
  ])
  await goTo(1)
  await goTo(0)
  // The consent holds for this answer after leaving and returning, so the teacher isn't asked
  // twice.
  expect(page.gate.isAnswerShown).toBe(true)
  await give('3')
  // The earlier ink keeps its address although the pictures were not complete.
  expect(saved()).toMatchObject([{ stuScore: '3.0', markingDataUrl: 'old.json' }])
  pictureFates.clear()
  await goTo(0)
  // Once the picture can be had again, a retry brings it back and nothing is missing.
  board.retry()
  await settle()
  expect(board.missing).toEqual([])
})

// Either code, on saving or on reading, means that the answer is no longer this teacher's.
test.each(['MARKING_MISSION_MARKED', 'MARKING_MISSION_NOT_PRESENT'])(
  'an answer that is gone (%s) makes room for new work',
  async (code) => {
    server.reply(newWork, [record(2)])
    await open({ marking_mode: 'unified' })
    server.refuse('save_question_marking_info', code, '已重置')
    server.reply(newWork, [record(3)])
    await give('3')
    expect(shown()).toBe(3)
    await goTo(0)
    server.refuse('homework_mission_info', code, '已重置')
    server.reply(newWork, [record(4)])
    await goTo(1)
    // Answer 3 was gone when it was read again, and 4 took its place. The list holds mission 1 and
    // the current one, so missions that are gone don't pile up.
    expect([shown(), page.missions.list.missionList.length]).toEqual([4, 2])
  },
)

test('under a quota the way past the last marked answer leads to new work that had failed to come', async () => {
  server.cut(newWork)
  await open({ marking_mode: 'unified' })
  await goTo(0)
  // Mission 1 is marked, and the quota of 3 still leaves work to fetch, so there is a way past the
  // last known mission.
  expect([shown(), page.canPassOver]).toEqual([1, true])
  server.reply(newWork, [record(2)])
  await run(() => page.moves.nextMission())
  expect([shown(), page.canPassOver]).toEqual([2, false])
})

test('new work that comes with a score is open until it is saved', async () => {
  special = { 1: { stuScore: 4 }, 2: { stuScore: 0 } }
  server.reply('homework_mission_info', ({ missionId }) => record(Number(missionId)))
  server.reply(newWork, [record(2)])
  await open({ marking_mode: 'unified' })
  // New work arrives with a stuScore of 0 that nobody gave here, so it must look unscored and
  // can't be submitted.
  expect([page.missions.answer?.score, page.canSubmit]).toEqual(['', false])
  await type('2')
  await goTo(0)
  await goTo(1)
  expect([shown(), page.missions.answer?.score]).toEqual([2, '2'])
  server.reply(newWork, [record(3)])
  await give('0')
  expect(shown()).toBe(3)
  await goTo(1)
  // After the save the same 0 is a real score: it is shown, and the mission counts as marked.
  expect([page.missions.answer?.score, page.missions.list.current?.hasMarked]).toEqual(['0', true])
})

/**
 * A quota of two with one mission marked: answer 2 is the last, and helping colleagues is allowed.
 */
function openLastOfQuota(): Promise<void> {
  server.reply('homework_marking_status', { allowAssist: true })
  const myMissions = [{ missionId: 1, score: 4 }]
  server.reply('my_homework_missions', { totalMissionCount: 2, myMissions })
  server.reply(newWork, [record(2)])
  return open({ marking_mode: 'unified' })
}

const questionDone = '您本题任务量已完成，是否切换到下一题'
const homeworkDone = '练习已批改完成，是否返回任务列表'

/** As the lists were before anything was marked. */
const earlier: Record<string, QorJsonValue> = {
  question_missions: [1, 2, 3].map((id) => mission(id)),
  get_by_student: { stuDetailInfos: [1, 2].map((stuId) => ({ stuId, marked: false })) },
  my_homework_missions: { totalMissionCount: 3, myMissions: [{ missionId: 1, score: 4 }] },
}
/**
 * The ways a request for more can let the page down: no reply, a refusal, or a list that doesn't
 * know of the newest results yet.
 */
const troubles = {
  cut: (path: string) => server.cut(path),
  refused: (path: string) => server.refuse(path, 'FAILURE'),
  late: (path: string) => server.reply(path, earlier[path] ?? null),
}

function openQuota(): Promise<void> {
  // Each request for new work hands out the next id: 2, then 3, then 4.
  let id = 2
  server.reply(newWork, () => [record(id++)])
  return open({ marking_mode: 'unified' })
}

/**
 * The waiting number counts the results given before the last one: 2 under a quota, 1 and 2 by
 * question, 11, 12 and 22 by student.
 */
const lists = [
  { start: openQuota, waiting: 1, more: 'my_homework_missions', told: questionDone },
  { start: open, waiting: 2, more: 'question_missions', told: questionDone },
  { start: openByPerson, waiting: 3, more: 'get_by_student', told: homeworkDone },
]

test.each([
  { start: openLastOfQuota, waiting: 0, more: newWork, told: questionDone, fate: 'cut' as const },
  {
    start: openLastOfQuota,
    waiting: 0,
    more: newWork,
    told: questionDone,
    fate: 'refused' as const,
  },
  ...(['cut', 'refused', 'late'] as const).flatMap((fate) =>
    lists.map((row) => ({ ...row, fate })),
  ),
])('whether more waits is not known when $more is $fate: then all is done', async (row) => {
  await row.start()
  for (let at = 0; at < row.waiting; at++) await give('1')
  // The trouble begins just before the last result, so the steps up to there run as usual.
  troubles[row.fate](row.more)
  const last = shown()
  await give('1')
  // A failed or outdated look for more must neither open the failure page nor bring back a marked
  // answer; the last answer stays up under the question.
  expect([ZVConfirm.shown?.message, page.view, shown()]).toEqual([row.told, 'answers', last])
})

test('who has handed in again since the result comes before the end of the question', async () => {
  await open()
  for (const score of ['1', '2']) await give(score)
  // The server's list now calls mission 1 open again. The look at that list after the last result
  // finds it, and its answer comes up without the old score.
  results.delete(1)
  await give('3')
  expect([ZVConfirm.shown, shown(), page.missions.answer?.score]).toEqual([undefined, 1, ''])
})

test('by student: the questions come in their order, whatever the server’s', async () => {
  await openByPerson()
  // Student 2 now has 23, 21 and 22 in this order, and the page has to begin with 21.
  server.reply('stu_question_info_by_stu', () =>
    [3, 1, 2].map((totalSeq) => record(20 + totalSeq, { totalSeq })),
  )
  for (const _ of [1, 2]) await give('1')
  expect(shown()).toBe(21)
  await give('1')
  expect(shown()).toBe(22)
})

test('by student: who has nothing open is passed over', async () => {
  // Student 2 is listed as unmarked, but both answers turn out to be marked, so after 12 nothing
  // is left.
  special = { 22: { correctFlag: 1 }, 23: { stuScore: 2 } }
  await openByPerson()
  await give('1')
  await give('1')
  expect([ZVConfirm.shown?.message, shown()]).toEqual([homeworkDone, 12])
})

test('by student: past who has nothing left comes who has handed in since', async () => {
  special = { 22: { correctFlag: 1 }, 23: { stuScore: 2 } }
  await openByPerson()
  // Student 3 appears only in the refreshed list, and the answers of that student begin with
  // question 3, hence 33.
  const stuDetailInfos = [1, 2, 3].map((stuId) => ({ stuId, marked: stuId === 1 }))
  server.reply('get_by_student', { stuDetailInfos })
  await give('1')
  await give('1')
  expect([ZVConfirm.shown, shown()]).toEqual([undefined, 33])
})

test.each([
  { start: open, before: 2, last: 3, told: questionDone },
  { start: openByPerson, before: 1, last: 12, next: 22 },
])('when a colleague has marked the last one, $last, marking goes on as after it', async (row) => {
  await row.start()
  for (let at = 0; at < row.before; at++) await give('1')
  expect(shown()).toBe(row.last)
  // The refusal says that the answer is marked, and the lists agree from now on. The page then
  // goes on as after a result of its own: to the end of the question with answer 1 up, or to
  // student 2.
  results.set(row.last, { stuScore: 1, correctFlag: 1 })
  server.refuse(save, 'MARKING_MISSION_MARKED')
  await give('1')
  expect([ZVConfirm.shown?.message, shown()]).toEqual([row.told, row.next ?? 1])
})

// With a total of 2 the quota isn't met but no work comes, so the end of the question is offered.
// With a total of 1 the marked mission fills it, and helping colleagues comes up instead.
test.each([
  { total: 2, told: questionDone, view: 'answers' },
  { total: 1, told: undefined, view: 'assist' },
])('after the last of $total was gone, who looks at the marked ones is not asked', async (row) => {
  await openLastOfQuota()
  server.refuse('save_question_marking_info', 'MARKING_MISSION_MARKED')
  const myMissions = [{ missionId: 1, score: 4 }]
  server.reply('my_homework_missions', { totalMissionCount: row.total, myMissions })
  server.reply(newWork, [])
  await give('1')
  expect([ZVConfirm.shown?.message, page.view]).toEqual([row.told, row.view])
  ZVConfirm.shown?.press('left')
  await goTo(0)
  expect([ZVConfirm.shown?.message, shown()]).toEqual([undefined, 1])
})

test('by student: who is done stays in sight until the next one is there, or has failed', async () => {
  const sight = () => [page.questions.getCurrentStu()?.stuId, shown(), page.view]
  await openByPerson()
  await give('2')
  const reply = server.hold('stu_question_info_by_stu')
  await give('1')
  // The finished student and the last answer stay up while the next student loads, so the screen
  // isn't empty meanwhile.
  expect([...sight(), page.missions.activity.status]).toEqual([1, 12, 'answers', 'loading'])
  server.cut('stu_question_info_by_stu')
  // asked again, for the page that says so
  await reply()
  await reply()
  // The page moves to student 2 although the load failed, so that a retry fetches the right
  // student.
  expect(sight()).toEqual([2, undefined, 'failed'])
  server.reply('stu_question_info_by_stu', [record(22)])
  void page.retry()
  await reply()
  expect(sight()).toEqual([2, 22, 'answers'])
})

test('by student: one without answers does not keep the homework from being done', async () => {
  await openByPerson()
  server.reply('stu_question_info_by_stu', [])
  // A student without answers leaves nothing to mark and must not count as open when the other one
  // is finished.
  await run(() => page.moves.selectStudent(1))
  expect(page.view).toBe('nothing')
  server.reply('stu_question_info_by_stu', [record(11)])
  await run(() => page.moves.selectStudent(0))
  await give('2')
  expect(ZVConfirm.shown?.message).toBe('练习已批改完成，是否返回任务列表')
})

test('under a quota going back fetches no new work, and without new work the board is cleared', async () => {
  server.reply(newWork, [record(2)])
  await open({ marking_mode: 'unified' })
  await goTo(0)
  // The one request is from opening the page; going back to a marked mission adds none.
  expect([shown(), server.requests(newWork).length]).toEqual([1, 1])
  await submit()
  server.reply(newWork, [])
  await give('3')
  // The server has nothing more although the quota isn't full, so the answer and its pictures are
  // cleared before the question.
  expect([shown(), page.boardController.images]).toEqual([undefined, []])
  expect(ZVConfirm.shown?.message).toBe('您本题任务量已完成，是否切换到下一题')
  ZVConfirm.shown?.press('left')
  await settle()
  // Whoever declines to go on gets the last answer back instead of an empty board.
  expect(shown()).toBe(2)
})

const section = (name: string, ...seqs: number[]) => ({
  name,
  questions: seqs.map((totalSeq) => ({ totalSeq, markedCount: 0, totalCount: 3 })),
})
/**
 * Writes each offered section as its name and question numbers, so an empty one ends with a space.
 */
const offeredSections = () =>
  page.questions
    .sectionsWith(page.missions.stuQuestionInfos)
    .map(({ name, questions }) => `${name} ${questions.map(({ totalSeq }) => totalSeq).join()}`)

test('sections of one name stay apart, and empty ones are there; by student only what was answered', async () => {
  const questionSections = [
    section('填空', 1),
    section('填空', 2),
    section('附加'),
    section('解答', 3),
  ]
  server.reply('get', { questionSections })
  await open()
  expect(offeredSections()).toEqual(['填空 1', '填空 2', '附加 ', '解答 3'])
  // Student 1 has answered questions 1 and 2, so the section of question 3 and the empty one are
  // left out.
  await openByPerson()
  expect(offeredSections()).toEqual(['填空 1', '填空 2'])
})
