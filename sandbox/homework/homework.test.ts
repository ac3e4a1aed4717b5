/*
 * Plays teachers' marking requests against a sandbox school and compares the answers with the
 * numbers laid down in `first_homework_plans.ts`, so a change to those plans usually changes what
 * is expected here. Requests go through `ask`, which `list`, `answersOf`, `save` and `quota` build
 * on, while `sandbox.control` looks up stored ids and does what happens beside the app, such as a
 * student's hand-in or a colleague's marking. Every test gets a sandbox of its own and a clock
 * that stands still until the test moves it, so the tests share no saved marks.
 */
import { loadImage } from '@napi-rs/canvas'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { QorId, QorJsonMap, QorJsonValue } from '../../src/json/qor_json'
import { testSandbox, type TestSandbox } from '../test_sandbox'

const colleague = 'md_j02_math_1'
/** 初二(3)班 */
const classId = 31077
const marking = 'homework/marking'
const unified = 'marking/unified'
const exception = 'homework/exception'

let sandbox: TestSandbox
beforeEach(async () => {
  // Only `Date` is faked, so real timers still run for requests and pictures. It has to come
  // before the sandbox is built, because the days of the homework count from today.
  vi.useFakeTimers({ toFake: ['Date'] })
  sandbox = await testSandbox()
})
afterEach(() => void vi.useRealTimers())

interface Answer {
  homeWorkStudentAnswerId: QorId
  missionId: QorId
  stuUserId: QorId
  stuAnswerImgUrl: string[]
  tchMarkingDataUrl: string
  [key: string]: unknown
}

interface Page {
  totalCount: number
  dataList: QorJsonMap[]
}

/**
 * The type parameter is a claim by the caller: the result is cast, not checked. A refusal rejects
 * the promise, which is what the tests with `rejects` rely on.
 */
async function ask<T = QorJsonMap>(
  verb: string,
  path: string,
  params: QorJsonValue,
  username = 'teacher',
): Promise<T> {
  return (await sandbox.control.call(username, verb, `homework/teacher/${path}`, params)) as T
}

const idOf = async (name: string) => (await sandbox.control.storedHomework(name)).id
const list = (filter: QorJsonMap, username?: string) =>
  ask<Page>('GET', `${marking}/list`, { pageNum: 1, pageSize: 50, ...filter }, username)
const answersOf = (homeworkId: QorId, stuId: QorId = 0) =>
  ask<Answer[]>('GET', `${marking}/stu_question_info_by_stu`, { homeworkId, stuId })
/**
 * The entries travel as one array in the body, which is why the homework's id has to go into the
 * address.
 */
const save = (homeworkId: QorId, ...entries: QorJsonMap[]) =>
  ask('POST', `${marking}/batch_save_marking_info?homeworkId=${homeworkId}`, entries)

/**
 * A missing id becomes 0, so a failed lookup shows as a refused request. A string score keeps its
 * decimal place on the way ('2.0'), which a number would lose; the checks on saving tell the two
 * apart.
 */
function entry(id: QorId | undefined, stuScore: string | number, correctFlag: number): QorJsonMap {
  return {
    missionDetailId: id ?? 0,
    markingDataUrl: '',
    correctFlag,
    stuScore,
    itemScores: [stuScore],
  }
}

/**
 * Downloads and decodes the picture, so the tests compare its real width and height and not what
 * some answer claims about them.
 */
async function sizeOf(url = ''): Promise<number[]> {
  const { width, height } = await loadImage(Buffer.from(await (await fetch(url)).arrayBuffer()))
  return [width, height]
}

test('the list keeps ordinary homework and holiday topics apart, and follows its filters', async () => {
  const [open] = await ask<{ id: QorId }[]>('POST', `${marking}/holiday/list`, {})
  const holidayTaskId = open?.id ?? 0
  // The holiday counts fit 初二年级假期巩固作业, the one task with eleven topics, so it must come first in
  // the list above. 预习 is in the names of 专题十 and 专题十一. For the last filter only 专题十 is left,
  // which begins on day 5; 专题十一 has no days yet.
  const cases: [QorJsonMap, number][] = [
    [{ gradeCode: '', subjectCode: '' }, 25],
    [{ gradeCode: 'J03' }, 2],
    [{ subjectCode: 'ENGLISH' }, 1],
    [{ id: await idOf('每日三题') }, 1],
    [{ year: '1999' }, 0],
    [{ holidayTaskId }, 11],
    [{ holidayTaskId, holidayTaskType: 1 }, 2],
    [{ holidayTaskId, keyword: '预习' }, 2],
    // most have begun before
    [{ holidayTaskId, videoStartDatetime: Date.now() }, 1],
  ]
  for (const [filter, count] of cases) expect((await list(filter)).totalCount).toBe(count)
  // These five are the ordinary homework with `unified` in the plans, and they come in the order
  // of the plans, not of their days: （四）, （三）, （五）, （六）, （二）.
  expect((await list({}, colleague)).dataList.map((row) => row['markingStatus'])).toEqual([
    'MARKING',
    'MARKING',
    'DRAFT',
    'EDITING',
    'FINISHED',
  ])
  // a head teacher watches the other subjects of her class, and marks none of them
  const [english] = (await list({ subjectCode: 'ENGLISH' })).dataList
  expect(english).toMatchObject({ showMarking: false, showMonitoring: true })
  await expect(
    ask('GET', `${marking}/class_info`, { homeworkId: english?.['id'] ?? 0 }),
  ).rejects.toThrow('NO_PERMISSION')
})

test('what is saved by question shows by student and in the overview; a hand-in adds to both', async () => {
  const homeworkId = await idOf('每日三题')
  const ofClass = { homeworkId, classId }
  const missions = (seq: number) =>
    ask<{ missionDetailIds: QorId[] }[]>('POST', `${marking}/question_missions`, {
      ...ofClass,
      seqs: [seq],
    })
  // Marks the first answer to each of the three questions, so that one student is finished and the
  // others stay untouched. The strings must come back as one number: 0.1 + 0.2 + 20.0 is 20.3.
  for (const [at, score] of ['0.1', '0.2', '20.0'].entries()) {
    await save(homeworkId, entry((await missions(at + 1))[0]?.missionDetailIds[0], score, 2))
  }
  expect((await missions(3)).slice(0, 2)).toMatchObject([
    { hasMarked: true, score: 20 },
    { hasMarked: false, score: null },
  ])
  // No student is named, so the first one who has yet to hand in does so. It has to follow the
  // saves, to show that marked and unmarked work stand side by side.
  const name = await sandbox.control.handIn('每日三题')
  const students = (await ask('GET', `${marking}/get_by_student`, ofClass))[
    'stuDetailInfos'
  ] as QorJsonMap[]
  expect(students[0]).toMatchObject({ marked: true, stuScore: 20.3 })
  expect(students.at(-1)).toMatchObject({ stuName: name, marked: false })
  const detail = await ask('GET', `${marking}/get`, ofClass)
  expect(detail['unCommitStuInfos']).toHaveLength(29)
  // The plan has 5 handed in and the call above adds one, so 1 of 6 answers is marked: 1 / 6,
  // rounded to four places, is 0.1667. The 29 above are those still without a hand-in.
  expect(detail['questionSections']).toMatchObject([
    { questions: [{ markedCount: 1, totalCount: 6, markedRatio: 0.1667 }] },
    {},
  ])
  const club = { homeworkId: await idOf('数学拓展：一题多解'), classId: null }
  expect((await ask('GET', `${marking}/get`, club))['unCommitStuInfos']).toHaveLength(41)
})

test('a save that is not possible is refused, with its whole batch', async () => {
  const { id, students } = await sandbox.control.storedHomework('分式方程课后练习')
  const [two, verdict] = students[2]?.answers.map((answer) => answer.id) ?? []
  const foreign = (await sandbox.control.storedHomework('每日三题')).students[0]?.answers[0]?.id
  // The first question is worth 2 points, the second takes a verdict and no score. So 2.5 is too
  // much, a full 2.0 must not be flagged 2, and a bare 1 lacks its decimal place. The last id
  // belongs to another homework, and an answer is looked up only within its own.
  const cases: [QorJsonMap, string][] = [
    [entry(two, '2.5', 2), '满分2'],
    [entry(two, '2.0', 2), '对错标记应为1'],
    [entry(two, 1, 2), '一位小数'],
    [entry(verdict, 3, 3), '0、1或2'],
    [entry(verdict, '1.0', 1), '没有分数'],
    [{ ...entry(two, '2.0', 1), rotates: [90, 0] }, '1个旋转角度'],
    [entry(foreign, '2.0', 1), 'MARKING_MISSION_NOT_PRESENT'],
  ]
  for (const [wrong, reason] of cases) {
    // The good entry comes first on purpose: if entries were stored one by one as they are
    // checked, it would be kept although the second one fails. The `null` after the loop proves
    // that it was not.
    await expect(save(id, entry(verdict, 2, 2), wrong)).rejects.toThrow(reason)
  }
  expect((await answersOf(id, students[2]?.id))[1]).toMatchObject({ correctFlag: null })
  await save(id, entry(verdict, 2, 2))
  // The same entry passes when it is alone. The 2 sent as its score is not kept, since a question
  // with a verdict has no score.
  expect((await answersOf(id, students[2]?.id))[1]).toMatchObject({
    correctFlag: 2,
    stuScore: null,
    questionScore: null,
  })
})

test('a turn is stored under a new address, and earlier strokes fit their photos', async () => {
  const { id, students } = await sandbox.control.storedHomework('分式方程课后练习')
  const pictures = async () => (await answersOf(id, students[2]?.id))[3]?.stuAnswerImgUrl ?? []
  const before = await pictures()
  // One angle for each photo, in their order. The first is turned by 0 and keeps its address; the
  // second gets a new one, and its width and height change places.
  await save(id, { ...entry(students[2]?.answers[3]?.id, '8.0', 1), rotates: [0, 90] })
  const after = await pictures()
  expect(after[0]).toBe(before[0])
  expect(await sizeOf(after[1])).toEqual((await sizeOf(before[1])).toReversed())

  const marked = students.find(({ state }) => state === 'marked')?.answers.at(-1)
  const { sizes } = (await (await fetch(marked?.markingDataUrl ?? '')).json()) as {
    sizes: { w: number; h: number }[]
  }
  // The file of strokes lists the size of each photo it was drawn on. If a size differed from the
  // photo's own, the strokes would not lie where they were drawn.
  expect(sizes).toHaveLength(5)
  expect(await sizeOf(marked?.pictures[4])).toEqual([sizes[4]?.w, sizes[4]?.h])
}, 30_000)

test('pictures have all shapes, and one that its file turns is turned further as it was seen', async () => {
  const { id, students } = await sandbox.control.storedHomework('一次函数综合练习')
  const picture = async (place: number) =>
    (await answersOf(id, students[place]?.id))[0]?.stuAnswerImgUrl[0] ?? ''
  const [first, turnedByItsFile, screenshot] = await Promise.all([0, 1, 2].map(picture))
  expect(await sizeOf(first)).toEqual([1500, 2000])
  expect(await sizeOf(turnedByItsFile)).toEqual([1500, 2000])
  expect(await sizeOf(screenshot)).toEqual([1080, 14_000])

  // A turn asked for in the address and a turn that is saved must agree. Both start from the 1500
  // by 2000 that is seen, so a quarter turn gives 2000 by 1500.
  expect(await sizeOf(`${turnedByItsFile}?x-oss-process=image/rotate,90`)).toEqual([2000, 1500])
  await save(id, { ...entry(students[1]?.answers[0]?.id, '9.0', 1), rotates: [90] })
  expect(await sizeOf(await picture(1))).toEqual([2000, 1500])
}, 30_000)

/**
 * Binds the requests of shared marking to one question. `next` answers `undefined` when there is
 * nothing to hand out, and `save` gives 1 point.
 */
function quota(homeworkId: QorId, questionSeq: number) {
  const question = { homeworkId, questionSeq }
  return {
    next: async (username?: string) =>
      (
        await ask<Answer[]>(
          'POST',
          `${unified}/homework_efficient_mission_info`,
          { ...question, fetchCount: 1 },
          username,
        )
      )[0]?.missionId,
    save: (id: QorId | undefined) =>
      ask('POST', `${unified}/save_question_marking_info`, entry(id, '1.0', 2)),
    missions: () =>
      ask<{ totalMissionCount: number; myMissions: QorJsonMap[] }>(
        'POST',
        `${unified}/my_homework_missions`,
        question,
      ),
  }
}

test('under a quota an answer stays its teacher’s until it is saved or its time is over', async () => {
  const name = '初二数学统一练习（四）'
  const { next, save, missions } = quota(await idOf(name), 2)
  const first = await next()
  // Asking again without saving brings the same answer, since it is still lent to her; the
  // colleague must get a different one.
  expect(await next()).toBe(first)
  expect(await next(colleague)).not.toBe(first)
  await save(first)
  expect((await missions()).myMissions.at(-1)).toEqual({ missionId: first, score: 1 })

  const second = await next()
  await sandbox.control.overtake('teacher', { by: colleague })
  await sandbox.control.markHomework(name, { by: colleague, seq: 2, count: 1 })
  await expect(save(second)).rejects.toThrow('MARKING_MISSION_MARKED')
  // Lends the colleague whatever is still free, so nothing is left for the teacher until the loans
  // run out. Moving the clock by ten minutes is enough for that.
  await sandbox.control.leaseHomework(name, { by: colleague, seq: 2 })
  expect(await next()).toBeUndefined()
  vi.advanceTimersByTime(10 * 60_000)
  await save(await next())
  await save(await next())
  const { myMissions, totalMissionCount } = await missions()
  // Her plan leaves her 2 answers to question 2. She saves one, loses the next to her colleague,
  // then saves two more: 3 instead of 2, one beyond her share, which assisting allows.
  expect(myMissions.length - totalMissionCount).toBe(1)
})

test('overview and progress count each teacher’s share', async () => {
  const homeworkId = await idOf('初二数学统一练习（四）')
  const detail = await ask('GET', `${unified}/my_homework_question_mark_detail`, { homeworkId })
  const left = (
    detail['questionSections'] as { questions: { myTaskCount: number; myMarkedCount: number }[] }[]
  )
    .flatMap(({ questions }) => questions)
    .map((one) => one.myTaskCount - one.myMarkedCount)
  // The first column of `left` in the plan. Its last row is `all`, so there her whole share of 44
  // is still to do.
  expect(left).toEqual([12, 2, 0, 0, 44])
  const { next, save } = quota(homeworkId, 5)
  const missionId = (await next()) ?? 0
  await save(missionId)
  expect(await ask('POST', `${unified}/homework_mission_info`, { missionId })).toMatchObject({
    stuScore: 1,
  })
  expect(
    await ask('POST', `${unified}/question_marking_progress`, { homeworkId, questionSeq: 5 }),
  ).toMatchObject([
    { tchName: '林晓岚', missionCount: 44, markedCount: 1, averageScore: 1 },
    { missionCount: 43, averageScore: null },
    { missionCount: 43 },
  ])
})

test('nobody assists where it is not allowed, and nobody marks before or after the marking', async () => {
  // Of question 2 the teacher has 0 left and a colleague 4, but this homework is planned without
  // assisting, so she gets nothing instead of a refusal.
  expect(await quota(await idOf('初二数学统一练习（三）'), 2).next()).toBeUndefined()
  await expect(quota(await idOf('初二数学统一练习（五）'), 1).next()).rejects.toThrow(
    'MARKING_STATUS_INVALID',
  )
  // Finished marking can still be looked at, which is where the id comes from; only the save is
  // refused.
  const { save, missions } = quota(await idOf('初二数学统一练习（二）'), 1)
  await expect(save((await missions()).myMissions[0]?.['missionId'] as QorId)).rejects.toThrow(
    'MARKING_STATUS_INVALID',
  )
})

test('a problem paper takes over the photos of another answer of its student', async () => {
  const homeworkId = await idOf('专题一 分式方程及其应用')
  const question = { homeworkId, questionSeq: 1 }
  const history = async (status: string) =>
    (
      await ask<Page>('GET', `${exception}/history`, {
        pageNum: 1,
        pageSize: 10,
        homeworkId,
        status,
      })
    ).totalCount
  const work = { ...question, fetchCount: 1, onlyNew: false }
  const [paper] = await ask<Answer[]>('POST', `${exception}/stu_exception_info_efficient`, work)
  expect(paper).toMatchObject({ exceptionMessage: 'UPLOAD_ERROR' })
  const own = (await answersOf(homeworkId, paper?.stuUserId))[2]
  // The score belongs to the problem paper's own answer, while `replacement` names the answer
  // whose photos it takes over.
  const deal = (replacement: QorId = 0) =>
    ask('POST', `${exception}/deal_un_lock`, {
      markingInfo: entry(paper?.homeWorkStudentAnswerId, '5.0', 1),
      replacementMarkingMissionDetailId: replacement,
    })
  const { students } = await sandbox.control.storedHomework('专题一 分式方程及其应用')
  // The replacement comes from another student and is refused. The paper must stay open after
  // that, or the next call could not deal with it.
  await expect(deal(students[1]?.answers[2]?.id)).rejects.toThrow('同一学生')
  await deal(own?.homeWorkStudentAnswerId)

  const exceptionId = paper?.missionId ?? 0
  // The total stays 3 after one is dealt with, so it counts finished papers too. The list holds
  // the ids of the problem papers, not of the answers.
  expect(await ask('POST', `${exception}/my_question_missions`, question)).toEqual({
    allTaskCount: 3,
    myMarkedExceptionIds: [exceptionId],
  })
  expect(await ask('GET', `${exception}/stu_exception_info`, { exceptionId })).toMatchObject({
    stuScore: 5,
    stuAnswerImgUrl: own?.stuAnswerImgUrl,
  })
  expect(await ask('GET', `${exception}/question_info`, { homeworkId })).toMatchObject([
    { questionSeq: 1, myMarkedCount: 1, allTaskCount: 3 },
    { questionSeq: 2 },
    { questionSeq: 4, allTaskCount: 7 },
    { questionSeq: 5 },
  ])
  expect([await history('SUBMIT'), await history('DEAL')]).toEqual([11, 3])
})

async function states(type: string): Promise<string[]> {
  const { students } = await sandbox.control.storedHomework('专题一 分式方程及其应用', { type })
  return [...new Set(students.map(({ state }) => state))].toSorted()
}

// Modules keep separate work for the same students. The punch-in is planned with `marked: 10` and
// `secondTries`, the exercises with neither, so no one there is marked or sent back.
test('each module of a holiday topic has students in every state of its own', async () => {
  expect(await states('SCHEDULING')).toEqual([
    'answering',
    'handedIn',
    'handedInAgain',
    'marked',
    'notStarted',
    'sentBack',
  ])
  expect(await states('EXERCISES')).toEqual(['answering', 'handedIn', 'notStarted'])
})

test('under a quota the monitor agrees with the work, by marker and by question', async () => {
  const homeworkId = await idOf('初二数学统一练习（四）')
  const tallies = (way: string) =>
    ask<{ unMarkedCount: number; subItems: { unMarkedCount: number }[] }[]>(
      'GET',
      `homework/monitoring/status/marking/${way}`,
      { homeworkId },
    )
  const [own] = await tallies('reviewer')
  expect(own?.subItems.slice(0, 4).map((one) => one.unMarkedCount)).toEqual([12, 2, 0, 0])
  const questions = await tallies('mission')
  // The sums of the rows of `left`: 12 + 20 + 31 = 63, 2 + 9 + 14 = 25, 0 + 6 + 3 = 9, and 0. The
  // fifth row is `all`, which gives no number to add, so it is cut off.
  expect(questions.slice(0, 4).map((one) => one.unMarkedCount)).toEqual([63, 25, 9, 0])
})

test('a class has as many submitted punch-ins in its list as in the overview', async () => {
  const of = { homeworkId: await idOf('专题一 分式方程及其应用'), type: 'SCHEDULING' }
  const status = 'homework/monitoring/status'
  const classes = await ask<QorJsonMap[]>('GET', `${status}/overview`, of)
  const listed = classes.map(async ({ id: classId = 0 }) => {
    const params = { ...of, classId, sortType: '' }
    const students = await ask<QorJsonMap[]>('GET', `${status}/student/list`, params)
    return students.filter((student) => student['status'] === 'SUBMITTED').length
  })
  // `Promise.all` keeps the order of the classes, so the counts are compared class by class.
  expect(await Promise.all(listed)).toEqual(classes.map((one) => one['submittedCount']))
})

test('a teacher of another grade gets the video and the materials of a topic', async () => {
  const homeworkId = await idOf('专题一 分式方程及其应用')
  // Calls the control directly, because the path of the video does not begin with the prefix that
  // `ask` adds.
  const get = (path: string, more = {}) =>
    sandbox.control.call('md_j01_math_1', 'GET', path, { homeworkId, ...more })
  const video = await get('holidayvideo/teacher/studentholidayvideo/info', { holidayTask: true })
  expect(video).toMatchObject({ inPlayPeriod: true })
  const materials = await get('homework/teacher/holiday/marking/resource/get')
  expect(materials).toMatchObject({ hasHomeworkResources: true })
})
