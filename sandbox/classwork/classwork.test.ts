/*
 * Tests the marking of classwork from the side of the app: requests are built by its own network
 * code and answered by a sandbox. `ask` carries them over, the small helpers above the tests build
 * on it, and `commands` looks into the stored state or changes it behind the app's back. The
 * sandbox is made anew before each test, so marks, stages and hand-ins of one test do not reach
 * the next. Many expected numbers rest on the classwork that the sandbox starts with.
 */
import { loadImage } from '@napi-rs/canvas'
import { beforeEach, expect, test } from 'vitest'
import { QorJson, type QorId, type QorJsonMap } from '../../src/json/qor_json'
import { QorClassworkcenterNet as Net } from '../../src/net/qor_classworkcenter_net'
import type { ClassworkMarkingRecord } from '../../src/net/qor_classworkcenter_net'
import type { ZVNetSender } from '../../src/net/zv_net_sender'
import { testSandbox, type TestSandbox } from '../test_sandbox'
import { ClassworkCommands, type StoredInk } from './classwork_commands'

const name = '第十五章 分式 课时作业（三）'
/**
 * The ids of the three classes in stored order; `third` is the class at index 1, which the helpers
 * use by default.
 */
const [second, third, fourth] = [31076, 31077, 31078]
/**
 * Another user of the same task, who sees it but may not save marks for it.
 */
const colleague = 'md_j02_math_1'

let sandbox: TestSandbox
let commands: ClassworkCommands
let id: QorId
beforeEach(async () => {
  sandbox = await testSandbox()
  commands = sandbox.state.part(ClassworkCommands)
  id = commands.stored(name).id
})

/** Sends what the app would send. */
async function ask<T = QorJsonMap>(sender: ZVNetSender, username = 'teacher'): Promise<T> {
  // The parameters go through text and back, so the sandbox gets what is left after a real
  // transfer and not the objects of the sender.
  const params = QorJson.parse(QorJson.stringify(sender.params))
  return (await sandbox.control.call(username, sender.requestType, sender.path, params)) as T
}

type Answer = { stuAnswerImgUrl: string[]; tchMarkingDataUrl: string; markingMissionId: QorId }

function student(place: number, classAt = 1) {
  const found = commands.stored(name).classes[classAt]?.students[place]
  if (!found) throw new Error('nobody')
  return found
}

/**
 * Takes the two steps of the app: first the tasks of a class for the chosen questions, then the
 * answers of one of them. `place` is the position in the task list; past its end, the answers are
 * asked for with no ids.
 */
async function answersOf(place: number, seqs: number[], classId = third): Promise<Answer[]> {
  const tasks = await ask<{ missionDetailIds: QorId[] }[]>(
    Net.getClassworkMarkingMissions(id, classId, seqs),
  )
  return ask(Net.getClassworkStudentAnswers(id, tasks[place]?.missionDetailIds ?? []))
}

/**
 * Questions count from 1, the stored answers from 0. The mission is looked up at the call, so an
 * entry made before a hand-in is replaced keeps the old id. A score of '2' is sent as '2.0' for
 * the student and as '2' for the item.
 */
function entry(place: number, seq: number, score = '1'): ClassworkMarkingRecord {
  return {
    needEmend: true,
    missionId: student(place).answers[seq - 1]?.missionId ?? 0,
    rotate: 0,
    markingDataUrl: '',
    correctFlag: 'HALF_CORRECT',
    stuScore: Number(score).toFixed(1),
    itemScores: [score],
  }
}

const save = (entries: ClassworkMarkingRecord[], username?: string) =>
  ask(Net.saveClassworkMarkingInfo(id, entries), username)
const finish = (classIds: QorId[], username?: string) =>
  ask(Net.post_classworkcenter_teacher_markingProgress_finish(id, classIds), username)
const publish = (classIds: QorId[]) =>
  ask(Net.post_classworkcenter_teacher_markingProgress_publish(id, classIds, true))
/**
 * Read from the store and not from a response, in the order of the classes.
 */
const stages = () => commands.stored(name).classes.map(({ stage }) => stage)
const bytesOf = async (url: string) => Buffer.from(await (await fetch(url)).arrayBuffer())

test('a group is saved whole or not at all, and every count follows', async () => {
  // The four scores add up to 4.5. The first request fails by its fifth entry alone, the second
  // because the fourth blank is left out; the check of `saves` then shows that the good entries
  // were not kept either.
  const blanks = [entry(0, 1), entry(0, 2), entry(0, 3, '0.5'), entry(0, 4, '2')]
  await expect(save([...blanks, entry(0, 7, '5')])).rejects.toThrow('满分4.5')
  await expect(save(blanks.slice(0, 3))).rejects.toThrow('有2道题')
  expect(student(0).answers.some(({ saves }) => saves > 0)).toBe(false)

  await save(blanks)
  expect(student(0).answers.flatMap((one) => one.itemScores ?? [])).toEqual(['1', '1', '0.5', '2'])
  const [task] = await ask<QorJsonMap[]>(Net.getClassworkMarkingMissions(id, third, [1, 2, 3, 4]))
  expect(task).toMatchObject({ hasMarked: true, score: '4.5', correctFlag: 'HALF_CORRECT' })
  const overview = await ask<{ questionSections: { questions: QorJsonMap[] }[] }>(
    Net.getTeacherMarkingV2GetByQuestion(third, id),
  )
  const questions = overview.questionSections.flatMap((one) => one.questions)
  // The four questions just saved stand at 4, the untouched ones at 3.
  expect(questions.map((one) => one['markedCount'])).toEqual([4, 4, 4, 4, 3, 3, 3, 3])
})

// Each row names the expected refusal, what happens between reading and saving, and who saves.
// Without a user it is the teacher; in the last two rows nothing happens, and the user alone is
// the reason.
test.for<[string, () => unknown, string?]>([
  ['MARKING_MISSION_ASSISTED', () => commands.lock(name, student(0).id)],
  ['MARKING_MISSION_MARKED', () => commands.mark(name, student(0).id, { seq: 7 })],
  ['MARKING_MISSION_MARKED', () => sandbox.control.overtake('teacher', { by: colleague })],
  ['MARKING_STATUS_INVALID', () => finish([third])],
  ['NO_PERMISSION', () => undefined, colleague],
  ['PERMISSION_DENIED', () => undefined, 'manager'],
])('a save is refused with %s', async ([code, happen, username]) => {
  // The answers are fetched first, so the event falls into the time in which a marker has them
  // open.
  await answersOf(0, [7])
  await happen()
  await expect(save([entry(0, 7)], username)).rejects.toThrow(code)
})

test('reopening takes the hand-in back, and the next one has new missions and photos', async () => {
  // All three are taken before the reopening: the entry keeps the old mission, and `before` the
  // old photo address.
  const [stuId, old, [before]] = [student(0).id, entry(0, 7), await answersOf(0, [7])]
  const reopen = (who: QorId) =>
    ask(Net.get_classworkcenter_teacher_monitor_revertStuClasswork(id, who))
  await expect(reopen(student(5).id)).rejects.toThrow('不能重开')
  await reopen(stuId)
  expect(await ask(Net.getTeacherMarkingV2GetByStudent(third, id))).toMatchObject({
    submitCount: 11,
  })
  commands.handIn(name, stuId)
  // The old entry must fail although the student has handed in again. The entry built at the end
  // looks up the new mission, and passes.
  await expect(save([old])).rejects.toThrow('MARKING_MISSION_NOT_PRESENT')
  expect((await answersOf(0, [7]))[0]?.stuAnswerImgUrl).not.toEqual(before?.stuAnswerImgUrl)
  await save([entry(0, 7)])
})

test('answers share a picture or a mission, or are missing; earlier ink fits its pictures', async () => {
  // Three different values among four answers mean that two of them share a picture, and two a
  // mission.
  for (const place of [0, 4]) {
    const blanks = await answersOf(place, [1, 2, 3, 4])
    expect(new Set(blanks.map((one) => one.stuAnswerImgUrl.join())).size).toBe(3)
    expect(new Set(blanks.map((one) => one.markingMissionId)).size).toBe(3)
  }
  // Four questions are asked for, three answers come: one is missing here.
  expect(await answersOf(1, [1, 2, 3, 4], fourth)).toHaveLength(3)

  commands.mark(name, student(0).id)
  for (const place of [0, 11]) {
    const [answer] = await answersOf(place, [6])
    const file = await bytesOf(answer?.tchMarkingDataUrl ?? '')
    const ink = JSON.parse(file.toString()) as StoredInk & { sizes: unknown[] }
    // An item with several pictures has their addresses in one text, joined by this separator; the
    // ink file lists them singly, in the same order.
    expect(ink.imageUrls.join('@##@')).toBe(answer?.stuAnswerImgUrl[0])
    const pictures = await Promise.all(
      ink.imageUrls.map(async (url) => loadImage(await bytesOf(url))),
    )
    // The pictures are loaded and measured, because strokes would be out of place if the sizes in
    // the file were not the real ones.
    expect(pictures.map(({ width, height }) => ({ w: width, h: height }))).toEqual(ink.sizes)
    expect(ink.histories.map(({ imageIndex }) => imageIndex)).toEqual([0, 1])
  }
}, 30_000)

test('without class ids a request touches only what state and rights allow', async () => {
  // With an empty list the colleague's request passes without an effect: the stages below still
  // show the other classes as open.
  await finish([], colleague)
  // A class that is named is refused if it cannot be finished; with an empty list it is passed
  // over, as the last lines show.
  await expect(finish([second])).rejects.toThrow('不能结束')
  await finish([third])
  // Publishes the one class that is finished and leaves the open ones alone.
  await publish([])
  expect(stages()).toEqual(['open', 'published', 'open'])
  await finish([])
  expect(stages()).toEqual(['open', 'published', 'finished'])
})

test('publish roles decide whose analysis list shows the task', async () => {
  // Empty texts set no limit, so the roles alone decide what is missing from the list.
  const all = {
    gradeCode: '',
    courseCode: '',
    year: '',
    semester: '',
    startDayMs: '',
    endDayMs: '',
  }
  const list = Net.get_classworkcenter_teacher_classwork_analysislist(1, all)
  const sees = async (username: string) =>
    (await ask<{ dataList: QorJsonMap[] }>(list, username)).dataList.some((one) => one['id'] === id)
  expect([await sees(colleague), await sees('md_j02_physics_1')]).toEqual([true, false])
  await ask(Net.post_classworkcenter_teacher_classwork_setting_publish_roles(id, ['LESSONLEADER']))
  // With the new roles the views change places: the colleague loses the task, and the teacher sees
  // it.
  expect([await sees(colleague), await sees('teacher')]).toEqual([false, true])
})

test.for([
  ['分式典例精练', { userType: 'teacher' }, '%PDF'],
  ['期中错题巩固手册', { personalParts: ['extraContents', 'explains'] as string[] }, 'PK\x03\x04'],
] as const)('%s is a real file', async ([handbook, wish, start]) => {
  const request = { classworkId: commands.stored(handbook).id, ...wish }
  const url = await ask<string>(
    Net.post_classworkcenter_teacher_classwork_recommend_download(request),
  )
  // A PDF begins with '%PDF' and a zip container with 'PK' and the bytes 3 and 4. Latin-1 turns
  // each byte into one character, so the comparison is exact.
  expect((await bytesOf(url)).toString('latin1', 0, 4)).toBe(start)
})
