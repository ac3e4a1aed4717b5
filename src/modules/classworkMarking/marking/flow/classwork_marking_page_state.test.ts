/*
 * Runs the marking page against a scripted school server, with keys, buttons and dialogs pressed
 * from code, and checks what the page shows, stores and sends. Replies are set by path and can be
 * refused, cut off or held, so that a test can look at the page between a request and its answer.
 * Before each test the server is built anew with three unmarked students; a test may change
 * replies or stored settings, then opens the page and drives it through small helpers that let
 * pending work settle. Page, server and close callback are module variables.
 */
import { runInAction } from 'mobx'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { QorJsonMap } from '../../../../json/qor_json'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import { ZVConfirm } from '../../../../kit/alerts/zv_confirm'
import type { MarkingScoreBoardKey } from '../../../../marking/controls/keypad/marking_score_board_notify'
import { FakeSchool } from '../../../../testing/fake_school'
import { screenLife } from '../../../../testing/screen_life'
import { settle } from '../../../../testing/settle'
import { TestPicture } from '../../../../testing/test_picture'
import { toasts } from '../../../../testing/toasts'
import type { ClassworkMarkingArguments } from '../../models/classwork_marking_arguments'
import { ClassworkStudentProgress } from '../../models/classwork_marking_overview'
import { ClassworkQuestionSection } from '../../models/classwork_question_section'
import { ClassworkMarkingPageState } from './classwork_marking_page_state'

// The answers here have no pictures: the board has tests of its own, and a browser.

const asked = (
  totalSeq: number,
  questionItemScores: (number | null)[],
  questionType = 'ANSWER',
) => ({
  totalSeq,
  name: String(totalSeq),
  questionType,
  questionItemScores,
  totalCount: 3,
})
/**
 * Questions 1 and 2 form one group with 3 points each. Question 3 has two items without points and
 * counts as finished, because its markedCount equals the totalCount of 3. Question 4 has items of
 * 12 and 4.5 points, so full marks come to 16.5.
 */
const paper = [
  { groupType: 'fillblank', questions: [asked(1, [3], 'FILLBLANK'), asked(2, [3], 'FILLBLANK')] },
  { questions: [{ ...asked(3, [null, null]), markedCount: 3 }, asked(4, [12, 4.5])] },
]
const sections = paper.map((one) => ClassworkQuestionSection(one))
const students = [11, 12, 13].map((stuId) => ({ stuId, stuName: `学生${stuId}`, marked: false }))

let school: FakeSchool
let page: ClassworkMarkingPageState
const close = vi.fn<(submittedAny: boolean) => void>()

/** Questions 1 and 2 share a mission. */
function answer(stuId: number, totalSeq: number): QorJsonMap {
  // The student's id followed by the question number, with 1 raised to 2: student 13 gets mission
  // 132 for questions 1 and 2, 133 for 3 and 134 for 4. This holds for question numbers below 10.
  return { totalSeq, markingMissionId: stuId * 10 + Math.max(2, totalSeq) }
}

/** Those of the students in `marked` have their scores. */
function serveAnswers(marked: number[] = []): void {
  school.reply('stuQuestionInfoV2', ({ missionDetailIds }) =>
    (missionDetailIds as number[]).map((id) => {
      // The ids asked for come from serveTasks, so 121 is split into student 12 and question 1.
      // They differ from the mission id, which for that question is 122.
      const stuId = Math.floor(id / 10)
      const saved = { stuItemScores: marked.includes(stuId) ? ['1', '1'] : [] }
      return { ...answer(stuId, id % 10), ...saved }
    }),
  )
}

/**
 * The marked flag comes from this list, the scores from serveAnswers. A test that wants fully
 * marked students has to call both.
 */
function serveTasks(marked: number[] = []): void {
  school.reply('questionMissions', ({ questionSeqs }) =>
    students.map((student) => ({
      ...student,
      hasMarked: marked.includes(student.stuId),
      missionDetailIds: (questionSeqs as number[]).map((seq) => student.stuId * 10 + seq),
    })),
  )
}

/**
 * Here the marked list holds question numbers, whereas in serveTasks and serveAnswers it holds
 * students. A marked question gets '1' for each of its items.
 */
function paperOf(stuId: number, marked: number[]): QorJsonMap[] {
  return paper.map((section) => ({
    ...section,
    questions: section.questions.map((one) => ({
      ...one,
      ...answer(stuId, one.totalSeq),
      stuItemScores: marked.includes(one.totalSeq) ? one.questionItemScores.map(() => '1') : [],
    })),
  }))
}

function serveStudent(marked: number[]): void {
  school.reply('stuQuestionInfoByStu', ({ stuId }) => ({
    questionSections: paperOf(Number(stuId), marked),
  }))
}

beforeEach(() => {
  // The server has to be new before the default replies are set on it. window and document are
  // bare event targets: they carry listeners and events, but nothing can be laid out or drawn.
  school = new FakeSchool()
  vi.stubGlobal('window', new EventTarget())
  vi.stubGlobal('document', new EventTarget())
  close.mockClear()
  serveTasks()
  serveAnswers()
  serveStudent([])
  school.reply('batchSaveMarkingInfo')
  school.reply('getByStudent', { paperStuDetailInfos: students })
})

async function open(entry: Partial<ClassworkMarkingArguments>): Promise<void> {
  const all = { sections, students: students.map((one) => ClassworkStudentProgress(one)) }
  page = new ClassworkMarkingPageState(
    { classworkId: 7, classId: 5, mode: 'byQuestion', ...all, ...entry },
    close,
  )
  page.open(screenLife().signal)
  await settle()
}

const openQuestion = (seq: number) =>
  open({ question: sections.flatMap(({ questions }) => questions)[seq - 1] })
/**
 * Student 12 is in the middle, so the search for the next one can go forward to 13 or, past the
 * end, round to 11.
 */
const openStudent = (reMark = false) =>
  open({ mode: 'byStudent', student: ClassworkStudentProgress(students[1]), reMark })

async function step(next: Parameters<ClassworkMarkingPageState['run']>[0]): Promise<void> {
  // Not awaited: the run may stay open until a dialog is pressed or a held reply is let go, and
  // waiting for its end would hang the test.
  void page.run(next)
  await settle()
}

async function type(...keys: MarkingScoreBoardKey[]): Promise<void> {
  for (const one of keys) {
    // A key that yields no score is dropped. Otherwise the callback runs as a step, so that what
    // follows, such as a submit by itself, happens before the next key.
    const score = page.scoring.keypad.tapKey(one)
    if (score !== undefined) await step(() => page.scoring.keypadCallBack(score, one))
  }
}

/**
 * Right goes ahead in the dialogs about the next question or student. In the one about unsubmitted
 * scores it is the other way round: left drops the scores and goes, right stays.
 */
async function press(message: string, button: 'left' | 'right' = 'right'): Promise<void> {
  expect(ZVConfirm.shown?.message).toBe(message)
  ZVConfirm.shown?.press(button)
  await settle()
}

const allRight = () => step(() => page.quickSubmit('right'))

async function allRightWithPictures(): Promise<void> {
  // No view reports here that the pictures are laid out, so the status is set by hand. Until it is
  // ready the page has no answer in sight.
  const { board } = page.ink.boardController
  // as soon as its view has laid them out
  runInAction(() => board && (board.status = 'ready'))
  await settle()
  await allRight()
}

async function passRefused(): Promise<void> {
  // For the last place in the list. There is no way forward until a submit has been refused; then
  // it goes through leave, because the unsent scores have to be given up first.
  expect(page.moves.canMove(1)).toBe(false)
  await allRight()
  expect(page.moves.canMove(1)).toBe(true)
  void page.leave(() => page.move(1))
  await press('当前批改尚未提交', 'left')
}

const where = () => [page.place.student.stuId, ...page.place.currentGroupTotalSeqs]
/**
 * Ends in the group's mission, named once although two questions share it: for student 11 in
 * 11:1,2:112.
 */
const key = (stuId: number) => `classwork_marking_v2:0:5:byQuestion:7:${stuId}:1,2:${stuId}2`
const studentsRead = () =>
  (school.requests('stuQuestionInfoByStu') as { stuId: [string] }[]).map(({ stuId }) => stuId[0])
const saves = () => school.requests('batchSaveMarkingInfo')
/**
 * To be called before the question is opened. The key names the question but no student, so one
 * setting serves the whole class.
 */
const set = (seq: number, setting: object) =>
  school.device.preferences.set(
    `classwork_marking_setting_v1:0:5:byQuestion:${seq}`,
    JSON.stringify(setting),
  )

describe('marking classwork by question', () => {
  it('starts at the first student who waits, with the whole group', async () => {
    serveTasks([11])
    await openQuestion(2)
    expect(where()).toEqual([12, 1, 2])
    expect(page.place.titleProgress).toBe('2/3')
    page.popPage()
    expect(close).toHaveBeenCalledWith(false)
  })

  it('gives two questions of one mission their own scores, also after the submit', async () => {
    // Only 13 is left. Both scores go out under mission 132 as two records: 3 of 3 is right, 1 of
    // 3 half right. The served list goes on calling 13 unmarked, yet the question counts as done,
    // so the page has to count its own saved result.
    serveTasks([11, 12])
    await openQuestion(1)
    await type('3', '1')
    await step(() => 'submitWanted')
    expect(saves()).toMatchObject([
      [
        { missionId: 132, stuScore: '3.0', correctFlag: 'CORRECT', needEmend: false },
        { missionId: 132, stuScore: '1.0', correctFlag: 'HALF_CORRECT', markingDataUrl: '' },
      ],
    ])
    expect(page.place.answers.map(({ itemScores }) => itemScores)).toEqual([['3'], ['1']])
    // question 3 is finished
    const release = school.hold('questionMissions')
    await press('您本题任务已完成，是否切换到下一题')
    // what is done stays in sight until the next question is there
    expect([where(), page.activity.status]).toEqual([[13, 1, 2], 'advancing'])
    await release()
    expect(where()).toEqual([13, 4])
    await allRight()
    await release()
    await press('您本题任务已完成，是否返回任务列表')
    expect(close.mock.calls).toEqual([[true]])
  })

  // The code 1 is right, 0 wrong and 2 half right. All right or all wrong carries over to the
  // group, a mix gives half right. No item has points, so the total is undefined and not 0.
  it.each([
    [['1', '1'], 'CORRECT', '1'],
    [['1', '0'], 'HALF_CORRECT', '2'],
    [['0', '0'], 'ERROR', '0'],
  ])('judges the verdicts %j', async (itemScores, correctFlag, verdict) => {
    await openQuestion(3)
    for (const [at, one] of itemScores.entries()) page.scoring.setItemScore(at, one)
    expect([page.scoring.groupVerdict, page.scoring.total]).toEqual([verdict, undefined])
    await step(() => 'submitWanted')
    expect(saves()).toMatchObject([[{ itemScores, correctFlag }]])
  })

  // The one answer numbered 2 belongs to question 2, so question 1 has none and the three students
  // are passed over with a toast each. An answer numbered 0 is no question's own, so its place
  // decides: it goes to question 1 and the group can be saved.
  it.each([
    { answers: [answer(11, 2)], saved: 0 },
    { answers: [answer(11, 0), answer(11, 2)], saved: 1 },
  ])('takes an answer by its place only if it is no other’s: %#', async ({ answers, saved }) => {
    school.reply('stuQuestionInfoV2', answers)
    await openQuestion(1)
    page.scoring.selectItem(1)
    await allRight()
    expect(saves()).toHaveLength(saved)
    const passedOver = students.map(({ stuName }) => `${stuName}的作答不全，请按人批改`)
    expect(toasts()).toEqual(saved ? [] : passedOver)
  })

  // Missions are 102 and 103 in the order of the reply, and are expected in the order of the
  // questions. Paper numbers decide first: 3, 2 for questions 2 and 3 gives 103, 102. Numbers 2, 1
  // don't name both questions, but fit as places in the group: 1 is question 2, which gets 103.
  // With repeated or foreign numbers, such as 2, 2 or 8, 9, the order of the reply counts.
  it.each([
    { seqs: [2, 3], numbers: [1, 2], missions: [102, 103] },
    { seqs: [2, 3], numbers: [2, 1], missions: [103, 102] },
    { seqs: [2, 3], numbers: [2, 2], missions: [102, 103] },
    { seqs: [2, 3], numbers: [3, 3], missions: [102, 103] },
    { seqs: [2, 3], numbers: [8, 9], missions: [102, 103] },
    { seqs: [2, 3], numbers: [3, 2], missions: [103, 102] },
    { seqs: [2, 1], numbers: [1, 2], missions: [103, 102] },
  ])(
    'knows the answers to $seqs with the numbers $numbers',
    async ({ seqs, numbers, missions }) => {
      const questions = seqs.map((seq) => asked(seq, [3], 'FILLBLANK'))
      const section = ClassworkQuestionSection({ groupType: 'FILLBLANK', questions })
      school.reply(
        'stuQuestionInfoV2',
        numbers.map((totalSeq, at) => ({ totalSeq, markingMissionId: 102 + at })),
      )
      await open({ sections: [section] })
      await allRight()
      expect(saves()).toMatchObject([missions.map((missionId) => ({ missionId }))])
    },
  )

  it('passes over who lacks an answer of the group, and goes back to him only by hand', async () => {
    // Id 121 is left out, so student 12 lacks question 1.
    school.reply('stuQuestionInfoV2', ({ missionDetailIds }) =>
      (missionDetailIds as number[])
        .filter((id) => id !== 121)
        .map((id) => answer(Math.floor(id / 10), id % 10)),
    )
    await openQuestion(1)
    await allRight()
    expect([toasts(), where()]).toEqual([['学生12的作答不全，请按人批改'], [13, 1, 2]])
    serveTasks([11])
    await allRight()
    // The list says that 12 and 13 wait, but 13 has just been saved. The one left is 12, who was
    // passed over.
    await press('本题还有1名学生未批阅，是否切换到下一题', 'left')
    // A move by hand stops at the unmarkable student. If he were passed over here too, going back
    // could not show him.
    await step(() => page.move(-1))
    expect([where(), page.body, page.gate.isAnswerShown]).toEqual([[12, 1, 2], 'unmarkable', false])
    await step(() => page.move(-1))
    expect([where(), page.body]).toEqual([[11, 1, 2], 'noImages'])
  })

  it('goes from a new result to the next student without one, from a correction to the next', async () => {
    serveTasks([12])
    await openQuestion(4)
    page.scoring.selectItem(1)
    await allRight()
    expect(where()).toEqual([13, 4])
    // nothing of the last student is left, and no tap counts yet
    const { place, scoring, gate } = page
    expect([place.itemIndex, scoring.currentDraftScores, gate.isOpen]).toEqual([0, ['', ''], false])
    // With stored scores the next submit is a correction, which goes on to the neighbour 12
    // although he is marked as well. The new result before it had skipped him.
    serveAnswers([11, 12])
    await step(() => page.moves.selectTask(0))
    await allRight()
    expect(where()).toEqual([12, 4])
  })

  it('keeps a submitted answer in sight, with its name and scores, until the next one is there', async () => {
    await openQuestion(4)
    const seen = () => [where(), page.activity.status, page.body, page.scoring.currentDraftScores]
    const release = school.hold('stuQuestionInfoV2')
    await allRight()
    expect(seen()).toEqual([[11, 4], 'advancing', 'noImages', ['12', '4.5']])
    expect(page.gate.isAnswerShown).toBe(false)
    await release()
    expect(seen()).toEqual([[12, 4], 'ready', 'noImages', ['', '']])
    // who does not wait goes on from what is to be seen
    await allRight()
    // Student 13 is coming but 12 is still to be seen, so one step back is 11.
    await step(() => page.move(-1))
    expect(seen()).toEqual([[11, 4], 'loading', 'loading', ['', '']])
    // Two replies are held: the one for 13, which is no longer wanted, and the one for 11. The
    // index picks the second.
    await release(1)
    expect(where()).toEqual([11, 4])
    // and sees whose answer does not come
    school.refuse('stuQuestionInfoV2', 'FAILURE')
    await allRight()
    await release(1)
    expect([where(), page.body]).toEqual([[13, 4], 'failed'])
  })

  it.each([
    ['MARKING_MISSION_ASSISTED', '当前学生正由其他教师批改，请返回列表刷新后重试'],
    ['MARKING_MISSION_MARKED', '任务已被其他教师批改，请返回刷新'],
  ])('leads past a student after %s, with the scores until then', async (code, reason) => {
    await openQuestion(4)
    school.refuse('batchSaveMarkingInfo', code)
    await allRight()
    await press(reason, 'left')
    // Left keeps the student and the full 12 + 4.5 = 16.5, so the submit can be tried again.
    expect([where(), page.scoring.total]).toEqual([[11, 4], '16.5'])
    await allRight()
    await press(reason)
    school.reply('batchSaveMarkingInfo')
    await allRight()
    expect(where()).toEqual([13, 4])
    // The list has 12 as marked and 13 is saved next, so the one left is 11, whose result was
    // refused.
    serveTasks([12])
    await allRight()
    await press('本题还有1名学生未批阅，是否返回任务列表', 'left')
  })

  it('leads past a student whose answers the server refuses', async () => {
    await openQuestion(4)
    school.refuse('stuQuestionInfoV2', 'FAILURE')
    await allRight()
    expect([page.body, page.canPassOver]).toEqual(['failed', true])
    school.reply('stuQuestionInfoV2', [answer(13, 4)])
    await step(() => 'passWanted')
    expect([where(), page.body]).toEqual([[13, 4], 'noImages'])
  })

  it('leads past a refused result of the last student, and of a student’s last question', async () => {
    school.refuse('batchSaveMarkingInfo', 'FAILURE')
    await openQuestion(4)
    await step(() => page.moves.selectTask(2))
    await passRefused()
    expect(where()).toEqual([11, 4])
    await openStudent()
    await step(() => page.moves.selectQuestion(4))
    school.cut('getByStudent')
    await passRefused()
    // The progress is read under either name: paperStuDetailInfos in the default reply,
    // padStuDetailInfos here. Right in the first dialog reads it again. Refused scores don't
    // count, so all 4 questions are still open.
    school.reply('getByStudent', { padStuDetailInfos: students })
    await press('刷新批改进度失败，请重试')
    await press('当前学生还有4题未批阅，这已是最后一道题。确定切换到下一个学生？')
    expect(where()).toEqual([13, 1, 2])
  })

  it('can save also where a school lends one answer at a time', async () => {
    vi.stubGlobal('Image', TestPicture)
    // This server saves only the answer it handed out last. Opening student 11 lends 114 and then,
    // read ahead, 124, so the first save of 114 is refused. The second goes through, and so does
    // the one for student 12: three requests in all.
    let lent = 0
    school.reply('stuQuestionInfoV2', ({ missionDetailIds }) => {
      lent = (missionDetailIds as number[])[0] ?? 0
      return [{ ...answer(Math.floor(lent / 10), 4), stuAnswerImgUrl: `${lent}.png` }]
    })
    school.replyRaw('batchSaveMarkingInfo', (records) => {
      const [{ missionId }] = records as unknown as [{ missionId: number }]
      return { code: missionId === lent ? 'SUCCESS' : 'FAILURE' }
    })
    await openQuestion(4)
    // the next answer was read ahead
    await allRightWithPictures()
    expect([where(), toasts()]).toEqual([[11, 4], ['提交失败，请稍后重试']])
    await allRightWithPictures()
    await allRightWithPictures()
    expect([where(), saves().length]).toEqual([[13, 4], 3])
  })

  it('comes back to a student who was passed over, and says when the list does not come', async () => {
    await openQuestion(4)
    // Choosing 13 skips 11 and 12. After his save the list is read again to see who waits; when
    // that fails, the toast still says that the save went well. The second submit repeats the
    // read, finds 11 marked, and leads to 12.
    await step(() => page.moves.selectTask(2))
    school.cut('questionMissions')
    await allRight()
    expect(toasts()).toContain('提交成功，刷新批改任务失败，请返回列表后重试')
    serveTasks([11])
    await allRight()
    expect(where()).toEqual([12, 4])
  })

  it('shows the newest student alone, and takes no score meanwhile', async () => {
    await openQuestion(4)
    await type('7')
    const release = school.hold('stuQuestionInfoV2')
    await step(() => page.move(1))
    await step(() => page.move(1))
    expect([page.gate.isAnswerShown, page.place.answers, page.scoring.total]).toEqual([
      false,
      [],
      undefined,
    ])
    // The newer reply, for 13, arrives before the older one for 12. The late one must not replace
    // it, so mission 134 stays.
    await release(1)
    await release()
    expect(page.place.answers).toMatchObject([{ missionId: 134 }])
  })

  it('submits once, holds the screen meanwhile, and keeps the scores of a refusal', async () => {
    await openQuestion(4)
    school.refuse('batchSaveMarkingInfo', 'MARKING_MISSION_MARKED', 'no')
    // While the save is held, a second submit, a move and closing have no effect.
    const release = school.hold('batchSaveMarkingInfo')
    await allRight()
    await step(() => 'submitWanted')
    await step(() => page.move(1))
    page.popPage()
    await release()
    expect([saves().length, close.mock.calls, where()]).toEqual([1, [], [11, 4]])
    await press('任务已被其他教师批改，请返回刷新', 'left')
    expect([page.scoring.total, page.submit.canSubmit]).toEqual(['16.5', true])
  })
})

describe('an item without points', () => {
  // The code of the item without points is kept in itemScores but left out of stuScore: 1 and 4
  // give 4.0, not 5.0. It does count for the flag: 2 and 4 are half right although the points are
  // full.
  const mixed = [ClassworkQuestionSection({ questions: [asked(5, [null, 4])] })]

  it.each([
    { given: ['1', '3'], stuScore: '3.0', correctFlag: 'HALF_CORRECT' },
    { given: ['2', '4'], stuScore: '4.0', correctFlag: 'HALF_CORRECT' },
    { given: ['1', '4'], stuScore: '4.0', correctFlag: 'CORRECT' },
    { given: ['0', '0'], stuScore: '0.0', correctFlag: 'ERROR' },
  ])('keeps its code, which no sum counts: %j', async ({ given, ...saved }) => {
    await open({ sections: mixed })
    for (const at of [1, 0]) page.scoring.setItemScore(at, given[at] ?? '')
    expect(page.scoring.total).toBe(String(Number(saved.stuScore)))
    await step(() => 'submitWanted')
    expect(saves()).toMatchObject([[{ itemScores: given, ...saved }]])
  })

  it('adds up with its like where nothing has points', async () => {
    // With no points anywhere the codes themselves are added: 1 + 2 = 3.0.
    await open({ sections: [ClassworkQuestionSection({ questions: [asked(5, [null, null])] })] })
    for (const [at, verdict] of ['1', '2'].entries()) page.scoring.setItemScore(at, verdict)
    await step(() => 'submitWanted')
    expect(saves()).toMatchObject([[{ stuScore: '3.0', itemScores: ['1', '2'] }]])
  })

  it('takes nothing from the keypad, and its code from 全对', async () => {
    await open({ sections: mixed })
    // The keypad stands at the first item, which has no points, so the keys change nothing. The
    // column buttons do set it: 1 next to the full 4, or 0 next to 0.
    await type('maxScore', '0', '1')
    expect(page.scoring.currentDraftScores).toEqual(['', ''])
    page.scoring.columnsCallBack('', true)
    expect(page.scoring.currentDraftScores).toEqual(['1', '4'])
    page.scoring.columnsCallBack('', false)
    expect(page.scoring.currentDraftScores).toEqual(['0', '0'])
  })

  it('is half right with all others, and never submitted by itself', async () => {
    // The setting allows a submit and both items are filled, but half right for all still waits
    // for the marker to send it.
    await set(3, { settingVersion: 2, autoSubmit: true })
    await openQuestion(3)
    await step(() => page.scoring.columnsCallBack('2'))
    expect([page.scoring.currentDraftScores, saves()]).toEqual([['2', '2'], []])
  })
})

describe('typing a score', () => {
  // Full scores are 12 and 4.5. A score stays open while another key could extend it: 1 may become
  // 12, and in steps of 0.5 a 2 may become 2.5. When nothing can follow, as after 12 or 0, the
  // next item is chosen. A key that would pass the full score is ignored: 1 then 3 stays 1.
  it.each<[object, MarkingScoreBoardKey[], string[], number]>([
    [{}, ['1'], ['1', ''], 0],
    [{}, ['1', '2'], ['12', ''], 1],
    [{}, ['1', '3'], ['1', ''], 0],
    [{}, ['0', '4'], ['0', '4'], 1],
    [{ step: '0.5' }, ['2'], ['2', ''], 0],
    [{ pointsStr: '2.5' }, ['2', '.5', 'maxScore'], ['2.5', '4.5'], 1],
  ])('with %j: %j', async (setting, keys, scores, itemIndex) => {
    await set(4, setting)
    await openQuestion(4)
    await type(...keys)
    expect([page.scoring.currentDraftScores, page.place.itemIndex]).toEqual([scores, itemIndex])
  })

  it('waits for the rest of the last score, and for every item, before it submits', async () => {
    await set(4, { settingVersion: 2, autoSubmit: true, step: '0.5' })
    await openQuestion(4)
    page.scoring.selectItem(1)
    await type('maxScore')
    await step(() => 'submitWanted')
    page.scoring.selectItem(0)
    // The full 12 moves on to the last item, and that alone does not submit, although 4.5 is still
    // there. Cleared and given 3, the item waits, because 3.5 is within 4.5; then .5 closes it and
    // sends the group.
    await type('maxScore', 'clear', '3')
    expect(saves()).toEqual([])
    await type('.5')
    expect(saves()).toMatchObject([[{ itemScores: ['12', '3.5'] }]])
  })

  it('has no use for a full score that is no number', async () => {
    await open({ sections: [ClassworkQuestionSection({ questions: [{ questionScore: '4分' }] })] })
    expect(page.body).toBe('failed')
  })

  it('goes on with a saved score, and forgets what was typed at the next load', async () => {
    // Whoever is asked for has these stored scores, so student 12 shows 1 and 2 as well. The typed
    // 0 extends the stored 1 to 10, which is within 12.
    school.reply('stuQuestionInfoV2', [{ ...answer(11, 4), stuItemScores: ['1', '2'] }])
    await openQuestion(4)
    await type('0')
    expect(page.scoring.currentDraftScores).toEqual(['10', '2'])
    void page.leave(() => page.move(1))
    await press('当前批改尚未提交', 'left')
    expect([where(), page.scoring.currentDraftScores, saves()]).toEqual([[12, 4], ['1', '2'], []])
  })

  it('never replaces a stored score by itself, whatever the list says', async () => {
    // One item has a stored score while the list calls the student unmarked. The group becomes
    // complete with 11 and 4.5, but replacing what is stored takes a submit by hand.
    school.reply('stuQuestionInfoV2', [{ ...answer(11, 4), stuItemScores: ['1', ''] }])
    await set(4, { settingVersion: 2, autoSubmit: true })
    await openQuestion(4)
    await type('1', 'maxScore')
    expect([page.scoring.currentDraftScores, saves()]).toEqual([['11', '4.5'], []])
  })

  it('asks before it forgets the scores of a group that is not complete', async () => {
    await openQuestion(4)
    await type('maxScore')
    void page.leave(() => page.move(1))
    expect(ZVConfirm.shown?.right).toBe('继续批阅')
    await press('当前批改尚未提交')
    expect([where(), page.scoring.currentDraftScores]).toEqual([
      [11, 4],
      ['12', ''],
    ])
    void page.leave(() => 'leaveWanted')
    await press('当前批改尚未提交', 'left')
    expect(close).toHaveBeenCalled()
  })

  it.each(['cut', 'refuse'] as const)('lets the lists load again after: %s', async (trouble) => {
    await openQuestion(4)
    // A cut gives no answer, a refusal a general failure. The page closes with true after both,
    // although no save was confirmed.
    school[trouble]('batchSaveMarkingInfo', 'FAILURE')
    await allRight()
    void page.leave(() => 'leaveWanted')
    await press('当前批改尚未提交', 'left')
    expect(close).toHaveBeenCalledWith(true)
  })

  it.each([
    { path: 'questionMissions', read: () => page.loadRecord() },
    { path: 'stuQuestionInfoByStu', read: () => page.previews.paper() },
  ])('asks in sight, whatever is being read: $path', async ({ path, read }) => {
    await openQuestion(4)
    await type('maxScore')
    const release = school.hold(path)
    const reading = read()
    void page.leave(() => 'leaveWanted')
    // Checked without settling: the loading cover has to go in the same call that opens the
    // dialog, or it would lie over it. The read given up then ends with undefined and no error
    // message.
    expect([ZVLoading.visible, ZVConfirm.shown?.message]).toEqual([false, '当前批改尚未提交'])
    await release()
    expect([await reading, toasts()]).toEqual([undefined, []])
  })

  it('stays when the back key gives up the paper that loads, and is left by the next', async () => {
    await openQuestion(4)
    const release = school.hold('stuQuestionInfoByStu')
    void page.previews.paper()
    // The cover is up, so the first press only takes it away, and the late reply shows nothing.
    // The second press finds no cover and leaves.
    page.backKey()
    await release()
    expect([ZVLoading.visible, toasts(), close.mock.calls]).toEqual([false, [], []])
    page.backKey()
    await settle()
    expect(close).toHaveBeenCalledOnce()
  })

  it('asks nothing when the question or student is chosen that is up', async () => {
    await openQuestion(4)
    await type('maxScore')
    page.chooseQuestion(4)
    page.chooseTask(0)
    await settle()
    expect([ZVConfirm.shown, page.scoring.scoreText]).toEqual([undefined, ''])
    page.chooseTask(1)
    await press('当前批改尚未提交', 'left')
    expect(where()).toEqual([12, 4])
  })

  // Only the first case sends. Without a settingVersion the stored autoSubmit has no effect,
  // students with scores are not overwritten, and blanks are left to the marker.
  it.each([
    { seq: 4, settingVersion: 2, marked: [], saved: 1 },
    { seq: 4, settingVersion: undefined, marked: [], saved: 0 },
    { seq: 4, settingVersion: 2, marked: [11, 12, 13], saved: 0 },
    { seq: 1, settingVersion: 2, marked: [], saved: 0 },
  ])('submits by itself: %j', async ({ seq, settingVersion, marked, saved }) => {
    await set(seq, { settingVersion, autoSubmit: true })
    serveTasks(marked)
    serveAnswers(marked)
    await openQuestion(seq)
    await type('maxScore', 'maxScore')
    expect(saves()).toHaveLength(saved)
  })
})

describe('work that was given back', () => {
  it.each(['batchSaveMarkingInfo', 'stuQuestionInfoV2'])(
    'by question makes room for the new hand-in when %s finds it gone',
    async (path) => {
      await openQuestion(4)
      // The first reply says that the work is gone and at once changes what the next load finds,
      // so the reload succeeds. The page comes back to student 12, though 11 waits too, and
      // without the old scores.
      school.replyRaw(path, () => {
        // the new hand-in can be loaded and saved
        school.reply('stuQuestionInfoV2', [answer(12, 4)])
        return { code: 'FAILURE', subCode: 'MARKING_MISSION_NOT_PRESENT' }
      })
      await step(() => page.moves.selectTask(1))
      if (path === 'batchSaveMarkingInfo') await allRight()
      expect([where(), page.body, page.scoring.hasDrafts]).toEqual([[12, 4], 'noImages', false])
    },
  )
})

describe('marking classwork by student', () => {
  // A group is open until all its questions are marked, so with only 1 marked it starts at 1 and
  // 2. The progress counts up to the group's last question, hence 2/4. With everything marked it
  // starts at the last group, or with reMark at the first.
  it.each([
    { marked: [1], reMark: false, seqs: [1, 2], progress: '2/4' },
    { marked: [1, 2], reMark: false, seqs: [3], progress: '3/4' },
    { marked: [1, 2, 3, 4], reMark: false, seqs: [4], progress: '4/4' },
    { marked: [1, 2, 3, 4], reMark: true, seqs: [1, 2], progress: '2/4' },
  ])('starts at %j', async ({ marked, reMark, seqs, progress }) => {
    serveStudent(marked)
    await openStudent(reMark)
    expect([where(), page.place.titleProgress]).toEqual([[12, ...seqs], progress])
  })

  it('goes from a new result to the next group without one', async () => {
    serveStudent([3])
    await openStudent()
    await allRight()
    expect([where(), page.scoring.currentDraftScores]).toEqual([
      [12, 4],
      ['', ''],
    ])
    await allRight()
    // The count follows the server's paper, where still only question 3 is marked: 4 - 1 = 3.
    await press('当前学生还有3题未批阅，这已是最后一道题。确定切换到下一个学生？', 'left')
    expect([page.place.isMarked, page.scoring.total]).toEqual([true, '16.5'])
  })

  it('leaves out a question to which the student has no answer', async () => {
    // Question 1 comes without a mission, question 2 with 122. One record is sent, whereas by
    // question such a gap makes the group unmarkable.
    const questions = [asked(1, [3]), { ...asked(2, [3]), ...answer(12, 2) }]
    school.reply('stuQuestionInfoByStu', { questionSections: [{ ...paper[0], questions }] })
    await openStudent()
    await allRight()
    expect(saves()).toMatchObject([[{ missionId: 122 }]])
  })

  it('offers the next student who waits, once the progress has come', async () => {
    await openStudent()
    await step(() => page.moves.selectQuestion(4))
    // The server now has 3 and 4 as marked, so 4 - 2 = 2 are left. The first dialog is about the
    // failed progress, and right reads it again.
    serveStudent([3, 4])
    school.cut('getByStudent')
    await allRight()
    school.reply('getByStudent', { padStuDetailInfos: students })
    await press('提交成功，刷新批改进度失败，请重试')
    await press('当前学生还有2题未批阅，这已是最后一道题。确定切换到下一个学生？')
    expect(where()).toEqual([13, 1, 2])
  })

  it('is held up neither by a question that can’t be marked here, nor by who has nothing else', async () => {
    // Question 3 can't be marked and keeps nobody open. Missions 114 and 115 finish student 11,
    // 134 leaves 13 with question 5, and 12 gets no question 5, so he is finished after question
    // 4.
    const questions = [asked(3, [6], 'UNSUPPORTED'), asked(4, [3]), asked(5, [3])]
    const marked = new Set([114, 115, 134])
    school.reply('stuQuestionInfoByStu', ({ stuId }) => {
      // of a question without an answer, some schools don't tell
      const answers = questions.slice(0, Number(stuId) === 12 ? 2 : 3).map((one) => {
        const own = answer(Number(stuId), one.totalSeq)
        const stuItemScores = marked.has(Number(own['markingMissionId'])) ? ['3'] : []
        return { ...one, ...own, stuItemScores }
      })
      return { questionSections: [{ questions: answers }] }
    })
    const finish = async () => {
      for (const id of page.place.missionIds) marked.add(Number(id))
      await allRight()
    }
    await openStudent()
    expect(where()).toEqual([12, 4])
    await finish()
    await press('当前学生任务已批改完毕，切换到下一个学生')
    expect(where()).toEqual([13, 5])
    for (const _ of ['result', 'correction']) {
      await finish()
      await press('已无待批改学生', 'left')
    }
    // to read a student's work may keep others from it
    expect(studentsRead().filter((stuId) => stuId === '11')).toHaveLength(1)
  })

  it('looks for the next one past a colleague’s student, and keeps the one who was finished', async () => {
    const questions = [asked(3, [6], 'UNSUPPORTED'), asked(4, [3])]
    school.reply('stuQuestionInfoByStu', ({ stuId }) => {
      // The search reads 13, who is refused, then 11, who waits, and then 12 again, to keep the
      // student on the screen. Question 3 is not counted, hence 1 open question.
      if (Number(stuId) === 13) return { refusal: { code: 'MARKING_MISSION_ASSISTED' } }
      const answers = questions.map((one) => ({ ...one, ...answer(Number(stuId), one.totalSeq) }))
      return { questionSections: [{ questions: answers }] }
    })
    const next = '当前学生还有1题未批阅，这已是最后一道题。确定切换到下一个学生？'
    await openStudent()
    await allRight()
    await press(next, 'left')
    // some schools lend one student at a time
    expect(studentsRead().slice(-3)).toEqual(['13', '11', '12'])
    await allRight()
    await press(next)
    expect([where(), toasts()]).toEqual([[11, 4], []])
  })

  it('goes on with the next student when the work was given back', async () => {
    await openStudent()
    school.refuse('batchSaveMarkingInfo', 'MARKING_MISSION_NOT_PRESENT')
    // Student 12 is gone at the submit and again at the reload after it. There is no new hand-in
    // to show, so the page goes on to 13.
    school.replyRaw('stuQuestionInfoByStu', ({ stuId }) => {
      if (Number(stuId) === 12) return { code: 'FAILURE', subCode: 'MARKING_MISSION_NOT_PRESENT' }
      return { code: 'SUCCESS', data: { questionSections: paperOf(Number(stuId), []) } }
    })
    await allRight()
    expect([toasts().at(-1), where()]).toEqual(['当前批改任务已失效', [13, 1, 2]])
  })

  it('says who has the work, at a submit and at a load', async () => {
    const text = '当前学生正由其他教师批改，请返回列表刷新后重试'
    await openStudent()
    school.refuse('batchSaveMarkingInfo', 'MARKING_MISSION_ASSISTED')
    school.refuse('stuQuestionInfoByStu', 'MARKING_MISSION_ASSISTED')
    await allRight()
    await press(text, 'left')
    await step(() => page.move(1))
    expect([page.body, page.lockText]).toEqual(['failed', text])
    serveStudent([])
    await step(() => 'passWanted')
    expect([where(), page.body]).toEqual([[13, 1, 2], 'noImages'])
    school.reply('batchSaveMarkingInfo')
    // the colleague may still have the student who was passed over
    await step(() => page.moves.selectQuestion(4))
    await allRight()
    await press('当前学生还有4题未批阅，这已是最后一道题。确定切换到下一个学生？')
    expect(where()).toEqual([11, 1, 2])
  })
})

describe('what the device keeps', () => {
  it('keeps the places of the boxes until their group is submitted', async () => {
    const { preferences } = school.device
    // The box 1_0 has two numbers and is kept, 2_0 has three and is dropped. Nothing usable
    // remains for student 12, so his entry goes.
    await preferences.set(key(11), '{"offsets":{"1_0":[5,6],"2_0":[1,2,3]}}')
    await preferences.set(key(12), '{"offsets":{"1_0":[5,"x"]}}')
    await openQuestion(1)
    await allRight()
    expect([await preferences.get(key(11)), await preferences.get(key(12))]).toEqual([
      undefined,
      undefined,
    ])
    // Leaving 12 without a submit stores his places. They are the 5 and 6 read for 11: the boxes
    // keep their places from one student to the next.
    await step(() => page.move(-1))
    await type('1')
    expect(await preferences.get(key(11))).toBeUndefined()
    expect(await preferences.get(key(12))).toBe('{"offsets":{"1_0":[5,6]}}')
  })

  it('keeps a setting for its group, without automatic submission for blanks', async () => {
    await openQuestion(1)
    // Automatic submission is asked for but not kept. Question 4 has a setting of its own, while
    // question 2 finds the one made at question 1, as both are one group.
    page.changeSetting({ ...page.local.setting, autoSubmit: true, appealDirection: 'vertical' })
    await step(() => page.moves.selectQuestion(4))
    expect(page.local.setting.appealDirection).toBe('horizontal')
    await step(() => page.moves.selectQuestion(2))
    expect(page.local.setting).toMatchObject({ autoSubmit: false, appealDirection: 'vertical' })
  })
})
