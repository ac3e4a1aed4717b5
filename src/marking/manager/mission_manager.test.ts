/*
 * Drives the marking screen's manager against an in-memory server and checks both what ends up on
 * the screen and what was sent. Most tests go through `open`, which loads the questions, applies a
 * setting, loads the missions and then the first group, after which the test moves through the
 * list, scores and submits. `server` and `results` are shared and renewed before each test. The
 * fake server answers by request name and keeps the requests, so a test sets a special reply
 * before the call that needs it and reads the request log afterwards.
 */
import { valueOf } from '../../net/ask'
import { beforeEach, expect, test, vi } from 'vitest'
import { OssManager } from '../../common/upload/oss_manager'
import type { QorJsonMap } from '../../json/qor_json'
import { setSqliteEngine } from '../../sql/sqlite_database'
import { testImage } from '../../testing/board_test_image'
import { FakeServer } from '../../testing/fake_server'
import { answerRecord, missionRecord, questionRecord } from '../../testing/marking_records'
import { settle } from '../../testing/settle'
import { ZVBoardClickTrace } from '../../whiteboard/zv_board_click_trace'
import type { MarkedBoard } from './marked_board'
import type { MarkingSettingValues } from '../models/marking_setting'
import { MissionManager } from './mission_manager'
import { QuestionManager } from './question_manager'

let server: FakeServer

/** What the missions say: the results of the first answers. */
let results: readonly (number | undefined)[]
/**
 * Ids start at 1 and `results` at 0. With results [3, undefined], id 1 comes with score 3 and id 2
 * with null. The answers thus agree with the mission list; a marked mission whose answer has no
 * score would be reopened on loading.
 */
const savedRecord = (id: number) =>
  answerRecord(id, { itemInfoList: [{ questionScore: 5, score: results[id - 1] ?? null }] })

beforeEach(() => {
  results = []
  // Queries find no rows, so nothing stored locally can influence a test.
  setSqliteEngine({ run: async () => [] })
  server = new FakeServer()
  // The reply is a function because `results` is filled later, in `open`. It is read when the
  // request arrives, not when the reply is set.
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    (markingMissionDetailIds as string[]).map((id) => savedRecord(Number(id))),
  )
  server.reply('batch_save_marking_exception_info', null)
})

/** A marking screen whose first group is loaded. A mission is its score, or undefined: unmarked. */
async function open(
  scores: (number | undefined)[],
  setting: MarkingSettingValues = {},
  question: QorJsonMap = {},
) {
  // These two replies are overwritten on every call, whereas `stu_question_info` is left alone. A
  // test can therefore set its own answers before `open`, but not its own questions or missions.
  server.reply('question_info', [questionRecord(1, question)])
  results = scores
  server.reply(
    'question_missions_app',
    scores.map((score, at) => missionRecord(at + 1, score)),
  )
  const questions = new QuestionManager({ examPaperId: 7 }, 'exam')
  await questions.loadDataFromAPI()
  // The setting has to be in place before the missions are loaded, since the size of a batch
  // decides how they are grouped and which group comes first.
  questions.changeAllItemSetting(setting)
  const missions = new MissionManager(questions)
  await missions.initManagerWith()
  await missions.loadCurrentGroupStuQuestionDetail()
  // Loading a group ends by asking for the next group's answers without waiting for them. Settling
  // here lets that request finish, so tests start with the next student already fetched.
  await settle()
  return { questions, missions }
}

/**
 * Stands for an unmarked mission in the score lists below.
 */
const _ = undefined
/**
 * `appealCount` is the number of students in a group: `batch(3)` makes groups of up to three.
 */
const batch = (appealCount: number) => ({ batchMode: '1', appealCount }) as const
const shownIds = ({ answers }: MissionManager) =>
  answers.currentStuQuestionInfos.map(({ markingMissionDetailId }) => markingMissionDetailId)

/**
 * By default the picture and the earlier strokes are loaded and nothing new is drawn. Tests
 * override just the part they are about.
 */
const board = (more: Partial<MarkedBoard> = {}): MarkedBoard => ({
  pictureState: 'shown',
  strokeState: 'shown',
  hasNewStrokes: false,
  images: [],
  ...more,
})
/**
 * One stroke on one image. `hasNewStrokes` stays false; the stroke is found on the image itself.
 */
const drawn = () => {
  const image = testImage()
  image.penDown({ x: 1, y: 1 })
  image.penMove({ x: 50, y: 50 })
  image.penUp()
  return board({ images: [image] })
}
const marked = (score: number) => [{ questionScore: 5, score }]
/**
 * One student per id, with a single answer. Without ids the server says that nobody needs help.
 */
const students = (...ids: number[]) => ({
  hasAssistMission: ids.length > 0,
  stuAnswers: ids.map((id) => [answerRecord(id)]),
})
/** The second of a student is to the second question. */
const reversed = (...ids: number[]) =>
  ids.toReversed().map((id) => answerRecord(id, { questionId: id > 9 ? 2 : 1 }))
const saves = () => server.requests('batch_save_marking_exception_info') as QorJsonMap[]
/**
 * Entries of all save requests in one flat list, in the order sent. Use `saves` where the number
 * of requests matters.
 */
const saved = () => saves().flatMap(({ markingInfos }) => markingInfos as QorJsonMap[])

// Groups are counted from the first unmarked mission in both directions. With four marked, three
// unmarked and size 3, [5, 6, 7] starts at the first unmarked one and the marked ones fill up
// backwards, which leaves [1] alone in front. If all are marked, the last group is current; an
// empty list has index -1.
test.each([
  { scores: [1, 1, 1, 1, _, _, _], size: 3, groups: [[1], [2, 3, 4], [5, 6, 7]], current: 2 },
  { scores: [1, 1, 1, 1, 1], size: 2, groups: [[1], [2, 3], [4, 5]], current: 2 },
  { scores: [_, _, _], size: 2, groups: [[1, 2], [3]], current: 0 },
  { scores: [], size: 2, groups: [], current: -1 },
])('$scores by $size', async ({ scores, size, groups, current }) => {
  const { missions } = await open(scores, batch(size))
  const ids = missions.list.missionGroups.map((group) => group.map((mission) => mission.index + 1))
  expect(ids).toEqual(groups)
  expect(missions.list.currentGroupIndex).toBe(current)
})

test('a late reply never puts another student on the screen', async () => {
  const { missions, questions } = await open([_, _, _, _, _])
  // Replies now wait until `release` is called, which lets the test decide when the third and the
  // fourth student arrive.
  const release = server.hold('stu_question_info')
  const step = () => {
    missions.list.nextGroup()
    return missions.loadCurrentGroupStuQuestionDetail()
  }
  // the second student was fetched ahead, the third is under way when the teacher goes there
  await step()
  // Neither step is awaited, so the fourth student is asked for while the third is still loading.
  // Moving on cancels the load of the group that is left.
  const [third, fourth] = [step(), step()]
  await release()
  expect(await third).toEqual({ status: 'dropped' })
  // The third student's answers have arrived, but the teacher has gone on. The second stays on the
  // screen until the fourth is there.
  expect(shownIds(missions)).toEqual([2])
  await release()
  expect(await fourth).toMatchObject({ status: 'done' })
  expect(shownIds(missions)).toEqual([4])

  const fifth = step()
  // The missions start over, now empty, while the fifth student is under way. That reply must not
  // fill the cleared screen.
  server.reply('question_missions_app', [])
  await missions.initManagerWith()
  await release()
  expect(await fifth).toEqual({ status: 'dropped' })
  expect(shownIds(missions)).toEqual([])
  expect(questions.currentIndexPath).toEqual({ section: 0, row: 0 })
})

test('the next students are fetched while the teacher marks, each once', async () => {
  const { missions } = await open([_, _, _])
  expect(missions.nextImageUrls).toEqual(['/files/2.jpg'])
  missions.list.nextGroup()
  await missions.loadCurrentGroupStuQuestionDetail()
  await settle()
  expect(missions.nextImageUrls).toEqual(['/files/3.jpg'])
  const asked = server.requests('stu_question_info') as QorJsonMap[]
  // Three requests for three students: going to the second one uses the answers fetched ahead
  // instead of asking again, and the third is asked for once the second is shown.
  expect(asked.map((one) => one['markingMissionDetailIds'])).toEqual([['1'], ['2'], ['3']])
})

// Items are pairs of given and full score. The total has at least one decimal: 1 + 1.5 gives
// '2.5', 0 + 0 gives '0.0'. A single item is sent in the form of the total ('2' becomes '2.0'),
// several as they were entered. Full marks give flag '1', none '0', anything between '2'.
test.each([
  {
    items: [['0.25', '0.5']],
    entry: { itemScores: ['0.25'], stuScore: '0.25', correctFlag: '2' },
  },
  { items: [['2', '2']], entry: { itemScores: ['2.0'], stuScore: '2.0', correctFlag: '1' } },
  {
    items: [
      ['1', '2'],
      ['1.5', '3'],
    ],
    entry: { itemScores: ['1', '1.5'], stuScore: '2.5', correctFlag: '2' },
  },
  {
    items: [
      ['0', '2'],
      ['0', '3'],
    ],
    entry: { itemScores: ['0', '0'], stuScore: '0.0', correctFlag: '0' },
  },
])('$items is sent as $entry', async ({ items, entry }) => {
  const itemInfoList = items.map(([, questionScore = '']) => ({ questionScore, score: null }))
  const questionScore = items.reduce((sum, [, full]) => sum + Number(full), 0)
  server.reply('stu_question_info', [answerRecord(1, { questionScore, itemInfoList })])
  const { missions, questions } = await open(
    [_],
    {},
    { itemScores: items.map(([, full]) => Number(full)) },
  )
  // A score goes to the current item, so the test has to jump on after each one. Until the last
  // item has its score, the student must not count as marked.
  for (const [score = ''] of items) {
    expect(missions.answers.currentStusAllMarked).toBe(false)
    missions.answers.updateCurrentItemScore(score)
    questions.jumpToNextItem()
  }
  missions.answers.setFlag('EXCELLENT')
  await missions.submitMarkingInfo(board())
  expect(saved()).toMatchObject([{ ...entry, stuQuestionTag: { answerFlag: 'EXCELLENT' } }])
})

test('one tap marks everything on the screen right, and the item stays current', async () => {
  const itemInfoList = [1, 2, 2.5].map((questionScore) => ({ questionScore, score: null }))
  server.reply('stu_question_info', [answerRecord(1, { itemInfoList })])
  const { missions, questions } = await open([_], {}, { itemScores: [1, 2, 2.5] })
  // Starting from the second item makes a jump back to the first, or on to the third, visible in
  // the last check.
  questions.jumpToNextItem()
  missions.answers.updateAllItemScore(true)
  const [answer] = missions.answers.currentStuQuestionInfos
  expect(answer?.itemInfoList.map(({ score }) => score)).toEqual(['1', '2', '2.5'])
  expect(questions.currentIndexPath).toEqual({ section: 0, row: 1 })
})

test('two quick taps send once, and a refusal leaves everything on the screen', async () => {
  const { missions } = await open([_, _])
  // The upload fails from the start, yet the first two attempts complain about the result: a
  // missing score, then 6 out of 5. The scores are thus judged before a failed upload is reported.
  const upload = vi.spyOn(OssManager, 'uploadFiles_v2').mockResolvedValue(undefined)
  const submit = () => missions.submitMarkingInfo(drawn())
  expect(await submit()).toMatchObject({ message: '提交失败，请检查批阅结果' })
  missions.answers.updateCurrentItemScore('6')
  expect(await submit()).toMatchObject({ message: '提交失败，请检查批阅结果' })
  missions.answers.updateCurrentItemScore('4')
  expect(await submit()).toMatchObject({ message: '上传失败,请稍后再试' })
  expect(saves()).toEqual([])

  upload.mockResolvedValue(['/files/new.json'])
  server.refuse('batch_save_marking_exception_info', 'MARKING_STATUS_INVALID', '考试已结束')
  const refused = { status: 'failed', code: 'MARKING_STATUS_INVALID', message: '考试已结束' }
  // The second call comes while the first is still sending and is dropped. Just one entry reaches
  // the server, and its refusal leaves the score 4 and the unmarked mission as they were, so that
  // the teacher can try again.
  expect(await Promise.all([submit(), submit()])).toMatchObject([refused, { status: 'dropped' }])
  expect(saved()).toMatchObject([{ markingDataUrl: '/files/new.json', stuScore: '4.0' }])
  expect(shownIds(missions)).toEqual([1])
  expect(missions.answers.getCurrentQuestionItemInfo()?.score).toBe('4')
  expect(missions.list.missionsAllMarked()).toBe(false)
})

test('marking anew never loses the earlier strokes that the board could not load', async () => {
  const earlier = {
    tchMarkingDataUrl: '/files/old.json',
    itemInfoList: marked(3),
  }
  server.reply('stu_question_info', [answerRecord(1, earlier)])
  const { missions } = await open([3])
  const submit = (shown: MarkedBoard) => missions.submitMarkingInfo(shown)
  vi.spyOn(OssManager, 'uploadFiles_v2').mockResolvedValue(['/files/new.json'])
  // As long as the picture is not shown, nothing is sent, although the answer already has a score.
  await submit(board({ pictureState: 'loading' }))
  await submit(board({ pictureState: 'failed' }))
  expect(saved()).toEqual([])
  await submit(drawn())
  // The earlier strokes could not be loaded, so their old address is sent again; an empty one
  // would lose them on the server.
  await submit(board({ strokeState: 'failed' }))
  // After a reset the earlier strokes no longer belong to the result. The same unreadable board
  // now sends an empty address instead of the old file.
  missions.answers.resetAllItemsScore()
  missions.answers.updateCurrentItemScore('2')
  await submit(board({ strokeState: 'failed' }))
  const urls = saved().map(({ markingDataUrl }) => markingDataUrl)
  expect(urls).toEqual(['/files/new.json', '/files/old.json', ''])
})

test('in a batch each answer keeps its own strokes, score and report', async () => {
  server.reply('stu_question_info', [
    answerRecord(1, { tchMarkingDataUrl: '/files/1.json', itemInfoList: marked(1) }),
    answerRecord(2),
    answerRecord(3),
    // problem papers of an earlier submission
    answerRecord(4, { exception: true, itemInfoList: marked(0) }),
    answerRecord(5, { exception: true, itemInfoList: marked(0) }),
    // a colleague's problem paper
    answerRecord(6, { exception: true }),
  ])
  // With 'right' as default, unmarked answers start with full marks. Answers 2 and 6 are sent with
  // 5.0 though nobody scores them here.
  const setting = { ...batch(6), defaultValue: 'right' } as const
  const { missions } = await open([_, _, _, 0, 0, _], setting)
  missions.answers.currentStuQuestionInfos[2]?.reportAsProblem('3', '空白')
  // drawn before the answers came into a batch
  missions.answers.currentStuQuestionInfos[1]?.keepStrokes('{}')
  vi.spyOn(OssManager, 'uploadFiles_v2').mockResolvedValue(['/files/new.json'])
  // Positions 0 and 4 are answers 1 and 5. Scoring answer 5 turns an earlier problem paper into a
  // normal result, while answer 4 is not touched and therefore not sent.
  for (const at of [0, 4]) {
    missions.list.selectStuQuestionAtIndex(at)
    missions.answers.updateCurrentItemScore('2')
  }
  // The stroke on this board must not be taken for any answer of the batch: answer 1 keeps its old
  // file, and answer 2 sends the strokes it kept itself.
  await missions.submitMarkingInfo(drawn())
  expect(saves()).toMatchObject([
    {
      markingInfos: [
        { markingMissionDetailId: 1, stuScore: '2.0', markingDataUrl: '/files/1.json' },
        { markingMissionDetailId: 2, stuScore: '5.0', markingDataUrl: '/files/new.json' },
        { markingMissionDetailId: 5, stuScore: '2.0', markingDataUrl: '' },
        { markingMissionDetailId: 6, stuScore: '5.0', markingDataUrl: '' },
      ],
      exceptionInfos: [{ markingMissionDetailId: 3, messageLabel: '3', comment: '空白' }],
    },
  ])
  missions.list.selectStuQuestionAtIndex(2)
  // A reset also withdraws the problem report.
  missions.answers.resetAllItemsScore()
  expect(missions.answers.currentStuQuestionInfos[2]?.exception).toBe(false)
})

test('answers that were fetched for one student are not shown in a batch', async () => {
  const { missions, questions } = await open([3, _])
  // Goes back to the marked first student. Loading that one asks for the second ahead, still in
  // the form for a single student.
  missions.list.lastGroup()
  await missions.loadCurrentGroupStuQuestionDetail()
  questions.changeAllItemSetting(batch(2))
  missions.list.locationFirstMission()
  await missions.loadCurrentGroupStuQuestionDetail()
  const asked = server.requests('stu_question_info') as QorJsonMap[]
  // Student 2 is asked for anew, because the request for a batch differs in `isFullPicture`.
  expect(asked.at(-1)).toMatchObject({ markingMissionDetailIds: ['2'], isFullPicture: ['false'] })
})

test('answers come in the order in which they are marked, however the server sends them', async () => {
  server.reply('stu_question_info', ({ markingMissionDetailIds: ids }) =>
    reversed(...(ids as string[]).map(Number)),
  )
  expect(shownIds((await open([_, _, _], batch(3))).missions)).toEqual([1, 2, 3])

  const together = [1, 2].map((id) => questionRecord(id, { groupId: 5 }))
  server.reply('question_info', together)
  server.reply('question_missions_app', [missionRecord(1, _, 2)])
  server.reply('multi_stu_question_info_efficient', {
    hasAssistMission: true,
    stuAnswers: [reversed(2, 21)],
  })
  // Built by hand, as `open` would replace the two grouped questions with a single one.
  const questions = new QuestionManager({ examPaperId: 7 }, 'exam')
  await questions.loadDataFromAPI()
  const missions = new MissionManager(questions)
  await missions.initManagerWith()
  await missions.loadCurrentGroupStuQuestionDetail()
  // One student with an answer to each of the two questions; the order follows the questions, not
  // the reply.
  expect(shownIds(missions)).toEqual([1, 11])
  missions.updateMissionInfo()
  missions.startAssistMarking(valueOf(await missions.loadAssistStuQuestionInfo()) ?? [])
  await missions.loadCurrentGroupStuQuestionDetail()
  expect(shownIds(missions)).toEqual([2, 21])
})

test('a student to help with is handed out once, however slow the server is', async () => {
  const { missions } = await open([3])
  const name = 'multi_stu_question_info_efficient'
  const waiting = [students(8), students(9), students()]
  server.reply(name, () => waiting.shift() ?? students())
  // Holds both the first request for help and the one that is sent ahead as soon as its student is
  // shown.
  const release = server.hold(name)
  const help = async () => {
    const outcome = await missions.loadAssistStuQuestionInfo()
    if (outcome.status !== 'done' || outcome.value.length === 0) return []
    missions.startAssistMarking(outcome.value)
    await missions.loadCurrentGroupStuQuestionDetail()
    return shownIds(missions)
  }
  const first = help()
  await release()
  expect(await first).toEqual([8])
  missions.updateMissionInfo()
  // the next one is still under way
  const second = help()
  await settle()
  // The second call for help waits for the request already under way. A third one would hand out
  // another student and leave student 9 to nobody.
  expect(server.requests(name)).toMatchObject([{ onlyNew: ['false'] }, { onlyNew: ['true'] }])
  await release()
  expect(await second).toEqual([9])
  expect(missions.list.missions.map(({ index, assisted }) => [index, assisted])).toEqual([
    [0, false],
    [1, true],
    [2, true],
  ])
  // what the teacher leaves unmarked goes back
  missions.list.lastGroup()
  // Student 9 was left unmarked and is gone from the list. The '0' belongs to student 8:
  // `updateMissionInfo` saved the sum of an answer without a score.
  expect(missions.list.missions.map(({ score }) => score)).toEqual(['3', '0'])
})

test('help with another question begins with a student of its own', async () => {
  const { missions } = await open([3])
  const waiting = [8, 9, 7]
  server.reply('multi_stu_question_info_efficient', () => students(waiting.shift() ?? 0))
  const next = async () => valueOf(await missions.loadAssistStuQuestionInfo()) ?? []
  // the second student is fetched ahead
  missions.startAssistMarking(await next())
  // Lets student 9 arrive, so that there is something to forget when the missions start over. The
  // next student must then be 7, not 9.
  await settle()
  await missions.initManagerWith()
  const [[answer] = []] = await next()
  expect(answer?.markingMissionDetailId).toBe(7)
})

test('records are sifted by the number, whatever its text', async () => {
  const { missions } = await open([3, 2.5, 3, 10, _, _], batch(2))
  const { records } = missions
  const [first, second, third] = missions.list.missions
  third?.save('3.0')
  second?.save('')
  // '3' and '3.0' make one entry, the empty score makes none, and 10 comes after 3 because numbers
  // are compared, not text.
  expect(records.siftedScore()).toEqual(['全部分数', '3', '10'])
  expect(records.missionListViewData().map(({ index }) => index)).toEqual([0, 1, 2, 3, 4, 5])
  expect(records.canContinueMarking()).toBe(false)

  if (third) records.missionListViewDidSelectedMission(third, '3')
  // The choice regroups the missions by score, so the answers on the screen no longer match the
  // current group and have to be loaded again.
  expect(missions.answers.isGroupShown()).toBe(false)
  expect(missions.list.missionGroups).toEqual([[first, third]])
  expect([missions.list.currentGroupIndex, missions.list.currentStuIndex]).toEqual([0, 1])
  expect(records.canContinueMarking()).toBe(true)

  // the last student of the band gets another score
  third?.save('4')
  missions.list.locationFirstMission()
  expect(missions.list.getCurrentMissionInfo()).toBe(first)
  // and so does everybody: the filter would leave an empty screen
  first?.save('4')
  missions.list.locationFirstMission()
  // No mission has the score 3 any more, so the filter is given up and the first unmarked mission
  // is current. The second one, saved with an empty score, counts as marked and is passed over.
  expect(missions.list.getCurrentMissionInfo()?.index).toBe(4)
  records.continueMarking()
  expect(missions.list.getCurrentMissionInfo()?.index).toBe(4)
})

test('the records follow what the answers have by now, and take no score from a problem paper', async () => {
  // What the answers hold now, against the missions' [unmarked, 5, 3, 1]. The second takes over 2,
  // the third is a problem paper and keeps 3, and the fourth has lost its result and is open
  // again.
  const now = [marked(4), marked(2), marked(0), [{ questionScore: 5, score: null }]]
  server.reply('stu_question_info', () =>
    now.map((itemInfoList, at) => answerRecord(at + 1, { itemInfoList, exception: at === 2 })),
  )
  const { missions } = await open([_, 5, 3, 1], batch(4))
  expect(missions.list.missions.map(({ hasMarked, score }) => [hasMarked, score])).toEqual([
    // it may have come with that score
    [false, ''],
    [true, '2'],
    [true, '3'],
    [false, ''],
  ])
})

test('reviewers get one student after the other, until others hold the rest', async () => {
  server.reply('question_info', [
    questionRecord(1, { groupId: 5, unMarkedCount: 2 }),
    questionRecord(2, { groupId: 5, unMarkedCount: 2 }),
  ])
  server.reply('my_question_missions_app', [])
  server.reply('stu_question_info_efficient', [answerRecord(1), answerRecord(11)])
  server.reply('deal_un_lock', null)
  const questions = new QuestionManager({ examPaperId: 7 }, 'exception')
  await questions.loadDataFromAPI()
  const missions = new MissionManager(questions)
  await missions.initManagerWith()
  // Reviewers have no current group at first, since results are still awaited. Loading therefore
  // asks the server for the next student before it shows anything.
  await missions.loadCurrentGroupStuQuestionDetail()
  // the same student comes again until the result is saved
  await missions.checkNewMission()
  await missions.loadCurrentGroupStuQuestionDetail()
  expect(shownIds(missions)).toEqual([1, 11])
  expect(missions.list.missions.map(({ index }) => index)).toEqual([0])

  missions.answers.currentStuQuestionInfos[0]?.replacePicture(['/files/other.jpg'], 77)
  missions.answers.updateAllItemScore(true)
  await missions.submitMarkingInfo(board())
  const submission = { groupQuestionIds: [1, 1], replacementMarkingMissionDetailId: 77 }
  expect(server.requests('deal_un_lock')).toMatchObject([submission])
  missions.updateMissionInfo()
  const [question] = questions.questionList
  // Two answers were saved, but they belong to one student, so the count falls from 2 to 1 and not
  // to 0.
  expect([question?.unMarkedCount, question?.dealtCount]).toEqual([1, 1])

  // Nothing is handed out although the question still counts one unmarked student. That means
  // colleagues hold the rest; with a count of 0 the work would simply be finished.
  server.reply('stu_question_info_efficient', [])
  const locked = { status: 'failed', code: 'MISSION_LOCKED_BY_OTHERS' }
  expect(await missions.checkNewMission()).toMatchObject(locked)
})

test('a group without answers is held by others, and can not be submitted', async () => {
  server.reply('stu_question_info', [])
  const { missions } = await open([_])
  // `open` ignores the outcome of its own load, so the group is loaded again here to look at it.
  const outcome = await missions.loadCurrentGroupStuQuestionDetail()
  expect(outcome).toMatchObject({ status: 'failed', code: 'MISSION_LOCKED_BY_OTHERS' })
  await missions.submitMarkingInfo(board())
  expect(saves()).toEqual([])
})

// The marks have to add up to the score. Deducting 1 and 0.5 from 5 gives 3.5, so 4 is refused;
// adding 2 and 0.5 gives 2.5.
test.each([
  { marks: ['-1', '-0.5'], score: '3.5', clickType: 'sub' },
  { marks: ['-1', '-0.5'], score: '4', clickType: 'sub', refused: true },
  { marks: ['+2', '+0.5'], score: '2.5', clickType: 'plus' },
  { marks: ['+2'], score: '2', clickType: 'plus', hasNoSections: true },
] as const)('click marks $marks with the score $score', async ({ marks, score, ...more }) => {
  const { clickType } = more
  // `as const` leaves the optional keys out of the type of the rows that lack them, hence the test
  // with `in` rather than reading the property.
  const clickInfo = 'hasNoSections' in more ? {} : { sections: [{ imgIndex: 0, scores: [] }] }
  server.reply('stu_question_info', [answerRecord(1, { clickInfo })])
  const { missions } = await open([_], { appealType: 'click', clickType })
  const image = testImage()
  const scores = marks.map((text) => ({ sub: 0, text, x: 1, y: 40 }))
  image.clickTraces.replace(scores.map((mark) => new ZVBoardClickTrace(mark)))
  missions.answers.updateCurrentItemScore(score)
  const outcome = await missions.submitMarkingInfo(board({ images: [image] }))
  // An answer that came without sections is saved without click marks, even though the board has
  // some.
  const sent = 'hasNoSections' in more ? undefined : { sections: [{ imgIndex: 0, scores }] }
  expect(saved().map((entry) => entry['clickInfo'])).toEqual('refused' in more ? [] : [sent])
  expect(outcome.status).toBe('refused' in more ? 'failed' : 'done')
})
