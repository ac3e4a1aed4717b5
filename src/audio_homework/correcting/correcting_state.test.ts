/*
 * Walks a list of two students through `CorrectingState`, using the punch-in kind and a fake
 * school. `open` loads a student, `answer` presses the buttons of the questions a step asks, and
 * the tests compare the requests with what the state then shows. Uploads are replaced by numbered
 * names, so a file sent twice would show up as a higher number.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { OssManager } from '../../common/upload/oss_manager'
import type { QorJsonMap } from '../../json/qor_json'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { FakeSchool } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { AHCorrectModel } from '../ah_correct_model'
import { topTip } from '../correction_record'
import { PIHTchAudioModel } from '../recording/pih_tch_audio_model'
import { punchIn } from './correcting_kinds'
import { CorrectingState } from './correcting_state'

const [load, save] = ['stuScheduleInfo', 'saveScheduleMarkingInfo']
/**
 * The least that a punch-in reply needs here; tests lay their own members over it. It has no
 * `level`, so the work counts as not yet corrected.
 */
const record = {
  homeworkId: 9,
  stuId: 1,
  homeworkStudentId: 101,
  modified: false,
  status: 'SUBMITED',
  tchComment: '',
  tchVoiceUrl: [],
  stuAnswerImgUrl: [],
  stuAnswerVoiceUrl: [],
  personalTask: false,
  personalQuestionIds: [],
}

let school: FakeSchool
beforeEach(() => {
  school = new FakeSchool()
  school.reply(save)
  // Counts through voices and pictures alike and starts anew for each test, so the names can be
  // foretold.
  let count = 0
  vi.spyOn(OssManager, 'uploadFiles_v2').mockImplementation(async ({ files, suffix }) =>
    files.map(() => `${++count}.${suffix}`),
  )
})

/**
 * The same reply serves whichever student is asked for, until a test sets another. Closing the
 * page aborts `life`, which is how a test sees that it was left.
 */
async function open(stored: QorJsonMap = {}, currentIndex = 0) {
  school.reply(load, { ...record, ...stored })
  const stuInfos = ['甲', '乙'].map((stuName, at) => ({ stuId: at + 1, stuName }))
  const life = screenLife()
  const args = { stuInfos, currentIndex, homeworkId: '9' }
  const state = new CorrectingState(punchIn, args, () => life.abort())
  state.open(life.signal)
  await settle()
  const draft = state.draft.value
  if (!draft) throw new Error('Nothing was loaded.')
  return { state, draft, life }
}

/**
 * The step is already running when it gets here. Each question must have time to appear before its
 * button is pressed, and the step is awaited last because it can't end until it is answered.
 */
async function answer(step: Promise<void>, ...buttons: ('left' | 'right')[]) {
  for (const button of buttons) {
    await settle()
    ZVConfirm.shown?.press(button)
  }
  await step
  await settle()
}

/**
 * With `localExist` true the model stands for a finished recording on the device; with false, for
 * one without a file.
 */
async function recorded(localExist = true) {
  return Object.assign(await PIHTchAudioModel.init('', 1), { localExist })
}

test('a failed save keeps every file, and hasty taps then send each of them once', async () => {
  const { state, draft } = await open({
    level: 3,
    tchVoiceUrl: ['old.mp3'],
    markImgUrl: ['old.png'],
  })
  draft.reCorrect()
  const voice = await recorded()
  // One voice has no file and the other comes twice, yet a single new address is expected below.
  for (const one of [await recorded(false), voice, voice]) draft.addVoice(one)
  for (const text of ['middle', 'last']) draft.addImage(new Blob([text]))
  // The pictures are old, middle and last, so this slice takes just the middle one.
  for (const middle of draft.images.slice(1, 2)) draft.deleteImage(middle)
  draft.write('  ')
  school.refuse(save, 'FAILED')
  await state.finish()
  expect([state.title, voice.localExist]).toEqual(['甲的作业', true])
  expect(await draft.images[1]?.imageData?.text()).toBe('last')
  school.reply(save)
  // Three taps at once make one request; the other was the refused one.
  await Promise.all([state.finish(), state.finish(), state.skip()])
  // The names are still 1 and 2, so the second attempt did not upload again. The blank comment is
  // sent as an empty text.
  const sent = {
    tchMarkingImgUrl: ['old.png', '2.png'],
    tchVoiceUrl: ['old.mp3', '1.mp3'],
    tchComment: '',
    level: 3,
    homeworkStudentId: 101,
  }
  expect(school.requests(save)).toEqual([sent, sent])
  expect([state.title, voice.localExist]).toEqual(['乙的作业', false])
})

test('a skipped level does not pass to the next student', async () => {
  const { state, draft } = await open()
  draft.chooseLevel(1)
  // The level is unsaved work, so skipping asks first, and "right" gives it up.
  await answer(state.skip(), 'right')
  await state.finish()
  expect(ZVToast.messages.at(-1)?.text).toBe('请先选择评分等级')
  expect(school.requests(save)).toEqual([])
})

test('after an unreadable reply the former student is gone, and nothing can be saved', async () => {
  const { state } = await open({ level: 1 })
  // `null` in place of the list of voices makes the record unreadable. The first student's work
  // was unchanged, so the skip asks nothing.
  school.reply(load, { ...record, level: 1, tchVoiceUrl: null })
  await answer(state.skip())
  await state.finish()
  expect([state.title, state.draft.status, state.draft.value]).toEqual([
    '乙的作业',
    'failed',
    undefined,
  ])
  expect(school.requests(save)).toEqual([])
})

test('who stays with the last student keeps all; a save then loads that student again', async () => {
  const { state, draft, life } = await open({ tchVoiceUrl: ['old.mp3'] }, 1)
  draft.chooseLevel(2)
  draft.addVoice(await recorded())
  await answer(state.back(), 'left')
  // Two questions follow: "right" agrees to lose the work, "left" then stays with the last
  // student. Nothing is lost after all, as the save below shows.
  await answer(state.skip(), 'right', 'left')
  await answer(state.finish(), 'left')
  expect(school.requests(save)).toMatchObject([{ level: 2, tchVoiceUrl: ['old.mp3', '1.mp3'] }])
  expect(school.requests(load)).toHaveLength(2)
  // The newly loaded draft has no unsaved work, so only the question about returning to the list
  // is left.
  await answer(state.skip(), 'right')
  expect(life.signal.aborted).toBe(true)
})

test('a quick comment is added only if it fits', async () => {
  const { draft } = await open({ tchComment: '好'.repeat(398) })
  // 398 and 3 would make 401 characters, which is refused; 398 and 2 make 400, which fits.
  for (const text of ['一二三', '一二']) draft.append(text)
  expect(draft.tchComment.slice(397)).toBe('好一二')
})

test.each([
  [{ reMarked: true }, ''],
  [{ level: -1 }, '作业已修正，需再次批改'],
  [{ level: -1, status: 'UN_SUBMIT' }, '作业已打回，未修正'],
  [{ level: 2, reMarked: true }, '该作业已再次批改'],
  [{ level: 2 }, ''],
])('%o has the tip "%s"', (stored, tip) => {
  // The record above is a punch-in's, so the questions that a reading requires are added. Its
  // status is "SUBMITED" unless the row gives another, which separates the second row from the
  // third.
  expect(topTip(AHCorrectModel({ ...record, questions: [], ...stored }))).toBe(tip)
})
