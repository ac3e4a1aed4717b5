/*
 * Plays whole marking scenes through the sandbox's server calls and checks the replies, refusals
 * and list counts that a client gets. Each test starts with a new sandbox, acts as one or more
 * accounts and reads the effect back through further calls. The steps within a test build on one
 * another, since ids, locks and counts left by one call are what the next ones rest on. The
 * starting numbers, such as 10 arbitrations or 41 marked answers, belong to the exam as the
 * sandbox prepares it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { QorId, QorJsonMap, QorJsonValue } from '../../src/json/qor_json'
import { testSandbox, type TestSandbox } from '../test_sandbox'

const leader = 'md_j02_chinese_2'
const colleague = 'md_j02_math_1'
const reviewer = 'md_j02_physics_2'
const examPaperId = 1846302517741000001n
/** Worth 5. */
const question12 = 1846302517741000006n
/** Two items, worth 2 and 2.5, and two markers. */
const question13 = 1846302517741000008n
/** Worth 8, with two markers. */
const question17 = 1846302517741000015n

const problems = 'marking/exceptionQuestion'

let sandbox: TestSandbox
beforeEach(async () => {
  // Only Date is faked, so real timers keep running while a test can jump ahead in time. The
  // sandbox is made afterwards and so starts on the faked clock.
  vi.useFakeTimers({ toFake: ['Date'] })
  sandbox = await testSandbox()
})
afterEach(() => void vi.useRealTimers())

interface Answer {
  markingMissionDetailId: QorId
  missionDetailId: QorId
  stuUserId: QorId
  stuQuestionId: QorId
  teacherMarkingInfos: { teacherName: string; itemScores: number[] }[]
  /**
   * Lets a test read further fields by key, such as tchMarkingDataUrl, without declaring them.
   */
  [key: string]: unknown
}

async function ask<T = QorJsonMap>(
  username: string,
  verb: string,
  path: string,
  params: QorJsonValue,
): Promise<T> {
  // The cast checks nothing: T is what the caller expects, and a reply of another shape shows only
  // in a later assertion.
  return (await sandbox.control.call(username, verb, `examcenter/teacher/${path}`, params)) as T
}

/** The exam as it stands in the user's list. */
async function card(username: string): Promise<QorJsonMap> {
  // With a page size of one only the first exam is seen, so the counts rest on this exam standing
  // at the top of the list. An empty list gives {}, on which the assertions fail.
  const filter = { gradeCode: '', subject: '', startDateTime: '', endDateTime: '' }
  const query = { pageNum: 1, pageSize: 1, ...filter, examType: 'ONLINE' }
  const { dataList } = await ask(username, 'GET', 'marking/my_paper_task', query)
  return (dataList as QorJsonMap[])[0] ?? {}
}

/** The ids of the user's answers to a question, marked ones first. */
async function missions(username: string, question: QorId): Promise<QorId[]> {
  const body = { examPaperId: String(examPaperId), questionIds: [question] }
  const path = 'marking/my_mission/question_missions_app'
  const found = await ask<{ missionDetailIds: QorId[] }[]>(username, 'POST', path, body)
  return found.flatMap(({ missionDetailIds }) => missionDetailIds)
}

async function open(username: string, id: QorId | undefined): Promise<Answer | undefined> {
  const query = { examPaperId, isFullPicture: true, markingMissionDetailIds: [id ?? 0] }
  const path = 'marking/my_mission/stu_question_info'
  return (await ask<Answer[]>(username, 'GET', path, query))[0]
}

/** A result as the app sends it. */
function result(id: QorId | undefined, scores: number[], full: number, more: QorJsonMap = {}) {
  // Scores [1, 2.5] of 4.5 give the total '3.5', the flag '2' and the items '1' and '2.5'; a
  // single [4] of 5 is written '4.0'. The extra fields are spread last, so a test can replace a
  // correct value with a wrong one.
  const total = scores.reduce((sum, score) => sum + score, 0)
  return {
    markingMissionDetailId: id ?? 0,
    markingDataUrl: '',
    correctFlag: total === full ? '1' : total > 0 ? '2' : '0',
    stuScore: total.toFixed(1),
    itemScores: scores.length === 1 ? [total.toFixed(1)] : scores.map(String),
    ...more,
  }
}

async function submit(username: string, ...markingInfos: QorJsonMap[]): Promise<void> {
  // All results travel in one request, which the test about refused groups depends on.
  const body = { examPaperId: String(examPaperId), markingInfos, exceptionInfos: [] }
  await ask(username, 'POST', 'marking/batch_save_marking_exception_info', body)
}

async function nextArbitration(username: string): Promise<Answer | undefined> {
  // The reply is empty when no arbitration is left; the undefined that follows ends the loop in
  // reach.
  const request = { isFullPicture: false, questionIds: [question13] }
  const body = { examPaperId: String(examPaperId), ...request }
  const path = 'arbitration/arbitration_efficient_mission_info'
  return (await ask<Answer[]>(username, 'POST', path, body))[0]
}

async function arbitrate(username: string, id: QorId | undefined, scores: number[]): Promise<void> {
  // 4.5 is the full score of question13, so this helper fits that question only.
  const decision = result(id, scores, 4.5, { arbitrationMissionDetailId: id ?? 0 })
  const body = { missionInfos: [decision], questionIds: [question13] }
  await ask(username, 'POST', 'arbitration/batch_save_arbitration_info_unlock', body)
}

test('markers who differ call for an arbitration, which ends when they agree', async () => {
  expect(await card(leader)).toMatchObject({ arbitrationCount: 10 })
  // The fourth of the teacher's answers is used throughout. Its student is kept because the
  // dispute is recognised by stuUserId later.
  const [, , , own] = await missions('teacher', question13)
  const student = (await open('teacher', own))?.stuUserId
  // Zero for both items takes this marker far enough from the other one to raise the arbitrations
  // from 10 to 11.
  await submit('teacher', result(own, [0, 0], 4.5))
  expect(await card(leader)).toMatchObject({ arbitrationCount: 11 })
  // nobody decides about their own marking
  expect(await card('teacher')).toMatchObject({ arbitrationCount: 10 })

  const reach = async () => {
    // Disputes come one at a time, so those of other students are decided with [1, 1] until the
    // wanted one turns up.
    let dispute = await nextArbitration(leader)
    while (dispute && dispute.stuUserId !== student) {
      await arbitrate(leader, dispute.missionDetailId, [1, 1])
      dispute = await nextArbitration(leader)
    }
    return dispute
  }
  const dispute = await reach()
  const others = dispute?.teacherMarkingInfos.find(({ teacherName }) => teacherName !== '林晓岚')
  // With the other marker's item scores there is nothing left to dispute, so a decision on the
  // arbitration already fetched is refused.
  await submit('teacher', result(own, others?.itemScores ?? [], 4.5))
  const decide = (one?: Answer) => arbitrate(leader, one?.missionDetailId, [1, 1.5])
  await expect(decide(dispute)).rejects.toThrow('MARKING_ARBITRATION_REVOKE')

  // Differing once more opens the dispute again, and it has to be fetched anew. After the decision
  // the marker can no longer change the scores.
  await submit('teacher', result(own, [0, 0], 4.5))
  await decide(await reach())
  await expect(submit('teacher', result(own, [2, 2], 4.5))).rejects.toThrow('MISSION_MARKED')
  const list = {
    pageNum: 1,
    pageSize: 10,
    examPaperId: String(examPaperId),
    questionIds: [question13],
  }
  // The decision of 1 + 1.5 makes the 2.5 looked for; other entries in the list do not matter.
  expect(
    await ask('teacher', 'POST', 'arbitration/arbitration_mission_detail', list),
  ).toMatchObject({
    dataList: expect.arrayContaining([
      expect.objectContaining({ arbitratorName: '宋爱华', score: 2.5, stuUserId: student }),
    ]),
  })
})

test('one teacher at a time works on an answer', async () => {
  const first = await nextArbitration('teacher')
  // The teacher now holds the first arbitration, so the leader is handed another one and cannot
  // open the first by its id either.
  const second = await nextArbitration(leader)
  expect(second?.missionDetailId).not.toBe(first?.missionDetailId)
  const path = 'arbitration/arbitration_mission_info?isFullPicture=false'
  const look = ask(leader, 'POST', path, [first?.missionDetailId ?? 0])
  await expect(look).rejects.toThrow('MISSION_LOCKED_BY_OTHERS')

  const own = await missions('teacher', question12)
  // Marked answers come first, so the last two are the ones to work with. After the colleague's
  // fetch the teacher is left with the first two ids, and both of these are out of reach.
  const [helped, late] = own.slice(-2)
  const help = { examPaperId, fetchCount: 30, onlyNew: false, questionIds: [question12] }
  const pool = 'marking/my_mission/multi_stu_question_info_efficient'
  await ask(colleague, 'GET', pool, { ...help, isFullPicture: true })
  expect(await missions('teacher', question12)).toEqual(own.slice(0, 2))
  await expect(open('teacher', helped)).rejects.toThrow('MARKING_MISSION_ASSISTED')
  await submit(colleague, result(helped, [4], 5))
  await expect(submit('teacher', result(helped, [3], 5))).rejects.toThrow('MARKING_MISSION_MARKED')

  // After 11 minutes the colleague's hold has lapsed. The unmarked answers are back in the
  // teacher's list, but the helped one stays away because the colleague has marked it.
  vi.setSystemTime(Date.now() + 11 * 60_000)
  expect(await missions('teacher', question12)).toEqual(own.filter((id) => id !== helped))
  // Opening an answer is enough to hold it, so the colleague who had fetched it before is refused
  // now.
  await open('teacher', late)
  await expect(submit(colleague, result(late, [4], 5))).rejects.toThrow('MISSION_MARKED')
  // Once the colleague has overtaken, the teacher is refused too, although the answer was open
  // there.
  await sandbox.control.overtake('teacher', { by: colleague })
  await expect(submit('teacher', result(late, [4], 5))).rejects.toThrow('MISSION_MARKED')
})

test('a result that is not possible is refused, and nothing of its group is stored', async () => {
  const own = await missions('teacher', question13)
  const [good, bad] = own.slice(-2)
  // Each entry breaks one rule: 1 + 2.5 is 3.5 and not 4.0, 3 exceeds an item worth 2, one of two
  // item scores is missing, full marks carry the flag '2', or the drawing does not exist.
  const wrong: [fault: string, entry: QorJsonMap][] = [
    ['总分“4.0”，小题分之和3.5', result(bad, [1, 2.5], 4.5, { stuScore: '4.0' })],
    ['小题分“3”，满分2', result(bad, [3, 1], 4.5)],
    ['应有2个小题分', result(bad, [2], 4.5)],
    ['对错标记应为1', result(bad, [2, 2.5], 4.5, { correctFlag: '2' })],
    ['批注文件不存在', result(bad, [1, 1], 4.5, { markingDataUrl: 'http://storage/lost.json' })],
  ]
  for (const [fault, entry] of wrong) {
    // The good result goes first, so it would be stored if results were saved one by one before
    // the faulty one is checked.
    await expect(submit('teacher', result(good, [1, 1], 4.5), entry)).rejects.toThrow(fault)
  }
  // 41 is the count before any submission; the single one in the next test takes it to 42.
  expect(await card('teacher')).toMatchObject({ markedCount: 41 })
})

test('what was submitted comes back, and the lists count it', async () => {
  const own = await missions('teacher', question17)
  const last = own.at(-1)
  const [earlier, answer] = [await open('teacher', own[0]), await open('teacher', last)]
  // A drawing that does not exist is refused, so the address of one from an answer marked earlier
  // is borrowed.
  const strokes = String(earlier?.['tchMarkingDataUrl'])
  const clickInfo = { sections: [{ imgIndex: 0, scores: [{ sub: 0, text: '+2', x: 12, y: 30 }] }] }
  const stuQuestionTag = { stuQuestionId: answer?.stuQuestionId ?? 0, answerFlag: 'EXCELLENT' }
  const traces = { markingDataUrl: strokes, clickInfo, stuQuestionTag }
  await submit('teacher', result(last, [2], 8, traces))
  // The score [2] comes back as '2.0', and the answerFlag that was sent comes back as
  // stuAnswerFlag.
  expect(await open('teacher', last)).toMatchObject({
    itemInfoList: [{ score: '2.0' }],
    stuAnswerFlag: 'EXCELLENT',
    tchMarkingDataUrl: strokes,
    clickInfo,
  })
  // marked ones come first, in the order of the marking
  expect((await missions('teacher', question17)).indexOf(last ?? 0)).toBe(3)
  expect(await card('teacher')).toMatchObject({ markedCount: 42, totalCount: 165 })
})

test('a problem paper goes to a leader, who may find the answer elsewhere', async () => {
  const last = (await missions('teacher', question12)).at(-1)
  const report = { comment: '写在第13题', messageLabel: '1', markingMissionDetailIds: String(last) }
  await ask('teacher', 'POST', 'marking/exceptionQuestion/submit', { ...report, examPaperId })
  // The report raises the open problems from 10 to 11, and marking the same answer afterwards
  // takes it back to 10.
  expect(await card(reviewer)).toMatchObject({ unSolveIssueCount: 11 })
  // the answer can be marked after all
  await submit('teacher', result(last, [5], 5))
  expect(await card(reviewer)).toMatchObject({ unSolveIssueCount: 10 })

  const group = { examPaperId, isFullPicture: true, questionIds: [question12] }
  const take = () =>
    ask<Answer[]>(reviewer, 'GET', `${problems}/stu_question_info_efficient`, group)
  // The reported answer is marked by now, so the reviewer gets one of the ten problems that were
  // there from the start.
  const [problem] = await take()
  const stuUserId = problem?.stuUserId ?? 0
  const list = { examPaperId, stuUserId }
  const all = await ask<Answer[]>(reviewer, 'GET', `${problems}/stu_question_list`, list)
  // The student's answer to question 13 is found by its printed number and serves as the place
  // where the answer to 12 was written.
  const right = all.find(({ seqName }) => seqName === '13')
  const id = problem?.markingMissionDetailId ?? 0
  // The 3 points of 5 are given to the mission of question 12, while the replacement id names the
  // answer whose picture is to be used.
  await ask(reviewer, 'POST', `${problems}/deal_un_lock`, {
    examPaperId: String(examPaperId),
    markingInfos: [result(id, [3], 5)],
    groupQuestionIds: [question12],
    replacementMarkingMissionDetailId: right?.markingMissionDetailId ?? 0,
  })
  const query = { examPaperId, isFullPicture: true, markingMissionDetailIds: [id] }
  // The id is still that of question 12, but the picture is now the one of question 13.
  expect(await ask(reviewer, 'GET', `${problems}/stu_question_info`, query)).toMatchObject([
    { stuAnswerImgUrl: right?.['stuAnswerImgUrl'], itemInfoList: [{ score: '3.0' }] },
  ])
  const dealt = { pageNum: 1, pageSize: 10, examPaperId, status: 'DEALT' }
  // Arrays are compared by length and order here, so the problem just dealt with must come first
  // and one earlier entry must follow it.
  expect(await ask(reviewer, 'GET', `${problems}/history`, dealt)).toMatchObject({
    totalCount: 2,
    dataList: [
      { seqStr: '12', exceptionLabel: '答错位置', dealUser: '蒋桂英' },
      { seqStr: '14~15' },
    ],
  })
})

test('a reset question and a finished exam refuse late results', async () => {
  const last = (await missions('teacher', question12)).at(-1)
  // A function, so that the same late result can be sent again after each change of the exam.
  const late = () => submit('teacher', result(last, [3], 5))
  const finish = { exampaperId: examPaperId, publicType: 'TEACHER' }
  // Publishing to TEACHER ends the marking, so the result is refused for the status of the exam
  // while its mission still exists.
  await ask(leader, 'PUT', 'stuscorepublish/publish', finish)
  await expect(late()).rejects.toThrow('MARKING_STATUS_INVALID')
  const reset = { examPaperId, questionIds: [question12] }
  await ask(leader, 'POST', 'markingset/reset_question', reset)
  // The reset handed out new missions, so the old id is unknown both for saving and for opening.
  await expect(late()).rejects.toThrow('MARKING_MISSION_NOT_PRESENT')
  await expect(open('teacher', last)).rejects.toThrow('MARKING_MISSION_NOT_PRESENT')
})
