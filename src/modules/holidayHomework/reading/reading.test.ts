/*
 * Tests the answer page through its state, with a fake school in place of server and device. The
 * helpers build a reply, open a page with a life that can be aborted, and record or submit as a
 * student would. Opening a second page on the same school stands for a later visit, because the
 * device's files remain. The tests follow recordings through failures, interruptions and page
 * changes.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { OssManager } from '../../../common/upload/oss_manager'
import type { QorJsonMap } from '../../../json/qor_json'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { FakeSchool } from '../../../testing/fake_school'
import { playLifecycle } from '../../../testing/play_lifecycle'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { lastToast } from '../../../testing/toasts'
import type { AHInfoModel } from './ah_info_model'
import { AudioHomeworkAnswerPageState } from './audio_homework_answer_page_state'
import type { AnswerArguments } from './reading_arguments'

let school: FakeSchool
let appBecomes: ReturnType<typeof playLifecycle>
// Fake timers let the keep-alive's 20 seconds pass at once. A new school for each test starts with
// no files and no requests.
beforeEach(() => {
  vi.useFakeTimers()
  school = new FakeSchool()
  appBecomes = playLifecycle()
})

/** Two articles of one title. */
function homework(urls = ['', ''], more: QorJsonMap = {}) {
  // There is one question per address, and an empty address means the server has no recording. The
  // shared name forces the second file to get its number.
  const questions = urls.map((stuAnswerVoiceUrl, at) => ({
    questionSeq: at + 1,
    name: '春',
    content: '',
    stuAnswerVoiceUrl,
  }))
  const usual = { status: 'UN_SUBMIT', modified: false, tchComment: '', tchVoiceUrl: [] }
  // `more` comes last, so a test can replace any of the usual fields.
  const resultDic = { homeworkId: 5, questions, ...usual, ...more }
  return { homeworkId: '5', navTitle: '朗读', resultDic }
}

async function openPage(args: AnswerArguments) {
  const life = screenLife()
  const page = new AudioHomeworkAnswerPageState(args)
  page.open(life.signal)
  await settle()
  return { page, life }
}

/**
 * The first tap starts and the second ends. The last `settle` gives the file time to reach its
 * place.
 */
async function record(page: AudioHomeworkAnswerPageState): Promise<void> {
  await page.tapMicrophone()
  await settle(1000)
  await page.tapMicrophone()
  await settle()
}

/**
 * Submits twice on purpose, as a double tap does. The confirmation may be absent, for instance
 * when an article is not recorded yet, and then nothing is pressed.
 */
async function submit(page: AudioHomeworkAnswerPageState): Promise<void> {
  void page.submit()
  void page.submit()
  await settle()
  ZVConfirm.shown?.press('right')
  await settle()
}

/**
 * Names without their folders, so the checks don't depend on where the device keeps them.
 */
const files = () => [...school.device.files.contents.keys()].map((path) => path.split('/').at(-1))

test('recordings outlive the page and failures, and are uploaded once', async () => {
  const first = await openPage(homework())
  await record(first.page)
  first.life.abort()
  // The reply still has no addresses, but the first page left "5_春.mp3" on the device. Article one
  // therefore counts as recorded, and only the second is reported.
  const { page } = await openPage(homework())
  await submit(page)
  expect(lastToast()).toBe('文章二未完成，请检查')
  page.changeQuestion(1)
  await record(page)

  const upload = vi.spyOn(OssManager, 'uploadFiles_v2').mockResolvedValue(['one', 'two'])
  // The first upload brings nothing and the later ones succeed, so the failure comes before any
  // save.
  upload.mockResolvedValueOnce(undefined)
  await submit(page)
  expect([lastToast(), ZVLoading.visible]).toEqual(['录音上传失败，请重试', false])
  // Now the upload succeeds and the save is refused. Both files must stay, as the homework is not
  // saved yet.
  school.refuse('save', 'FAILED')
  await submit(page)
  expect(files()).toEqual(['5_春.mp3', '5_春_2.mp3'])
  school.reply('save')
  await submit(page)
  const questionInfos = [
    { questionSeq: 1, stuAnswerVoiceUrl: 'one' },
    { questionSeq: 2, stuAnswerVoiceUrl: 'two' },
  ]
  const sent = { homeworkId: 5, questionInfos }
  expect(school.requests('save')).toEqual([sent, sent])
  // Three attempts make two uploads: the failed one and the good one. The last attempt sends the
  // same addresses again without uploading, and only then are the files gone.
  expect([upload.mock.calls.length, lastToast(), files()]).toEqual([2, '上传成功', []])
})

test('a recording holds the page, ends once, and replaces the former only when whole', async () => {
  const { page, life } = await openPage(homework(['uploaded', '']))
  const { audioRecord } = school.device
  await page.tapMicrophone()
  // Both calls are refused during the recording: the index stays 0 and no confirmation opens.
  page.changeQuestion(1)
  await page.submit()
  expect([page.index, page.mayLeave(), ZVConfirm.shown]).toEqual([0, false, undefined])
  appBecomes('inactive', 'paused')
  await settle()
  // Leaving the foreground ends the recording although two states arrive: the recorder has one
  // start and one stop. The new file now lies on the device beside the server's address.
  expect([audioRecord.calls.length, page.mayLeave(), files()]).toEqual([2, true, ['5_春.mp3']])

  // A start that fails must not cost the student the earlier recording.
  audioRecord.startAnswer = false
  await page.tapMicrophone()
  expect([page.article?.localExist, files()]).toEqual([true, ['5_春.mp3']])

  // as after a kick-out
  audioRecord.startAnswer = true
  await page.tapMicrophone()
  life.abort()
  await settle()
  // Aborting the page in the middle of a recording ends it and leaves no unfinished take; the
  // former file is untouched.
  expect([audioRecord.path, files()]).toEqual([undefined, ['5_春.mp3']])
  const next = await openPage(homework(['uploaded', '']))
  // On a new visit the server's address wins, and the leftover file is discarded.
  expect([next.page.article?.audioPath, files()]).toEqual(['uploaded', []])
})

test('the host sends the homework; its requirement shows once, its keep-alive ends', async () => {
  const sent = homework([''], { comment: '大声朗读' })
  const { page, life } = await openPage(undefined)
  // While it waits for the host the page shows no loading overlay and can be left.
  expect([ZVLoading.visible, page.mayLeave()]).toEqual([false, true])
  school.device.commonChannel.receive('homeworkInfo', sent)
  // Just past 20 seconds, so that one tick of the keep-alive falls within it.
  await settle(20_100)
  expect([page.title, ZVConfirm.shown?.message]).toEqual(['朗读', '大声朗读'])
  life.abort()
  await openPage({ isChange: true, navTitle: '', infoModel: page.model as AHInfoModel })
  await settle(60_000)
  // One request came with the load and one with the tick. The closed page and the one opened with
  // `isChange` add none in a further minute.
  expect(school.requests('refresh_answer_record')).toHaveLength(2)
  await openPage(sent)
  // The same homework opened again does not repeat its requirement.
  expect(ZVConfirm.shown).toBeUndefined()
})
