/*
 * Checks the ink of a marking screen from stroke to submit, by driving the controller against a
 * fake school whose device holds the drafts. `open` makes a page around a controller: `show`
 * changes the wanted picture, `draw` adds a finished stroke and `upload` submits, so a result
 * reads as a short list such as '1,2,3'. The server is new for each test, but pages opened within
 * one test share its device, which is how a restart of the app is played. Loads and writes are
 * asynchronous, so `show` and `draw` settle before they return.
 */
import { observable, runInAction } from 'mobx'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { ZVBoardPictures } from '../../../board/zv_board_pictures'
import { OssManager } from '../../../common/upload/oss_manager'
import { QNSBPathModel } from '../../../noteboard/strokes/qnsb_path_model'
import { linePaint } from '../../../noteboard/strokes/qor_snb_paint'
import { points } from '../../../testing/board_test_image'
import { FakeSchool } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { pictureFates, TestPicture } from '../../../testing/test_picture'
import { ZVStrokeUpload } from '../../../whiteboard/zv_stroke_upload'
import { ClassworkInkDocument, pointsOf } from './classwork_ink_document'
import type { ClassworkInkAnswer } from './classwork_ink_group'
import { ClassworkNoteBoardController } from './classwork_note_board_controller'

// A stroke is known by the x of its one point. An uploaded file's address lists its strokes.

const prepare = vi.fn()
let server: FakeSchool

beforeEach(() => {
  server = new FakeSchool()
  vi.spyOn(OssManager, 'prepare').mockImplementation(prepare.mockClear())
  const picture = { naturalWidth: 600, naturalHeight: 800 } as HTMLImageElement
  vi.spyOn(ZVBoardPictures.prototype, 'take').mockImplementation(async (urls) =>
    urls.map(() => picture),
  )
  // The address is the first x of each stroke, joined, for example '7,1'. A file without strokes
  // would give an empty address, which the controller treats as a failed upload.
  vi.spyOn(ZVStrokeUpload.prototype, 'store').mockImplementation(async (file) =>
    ClassworkInkDocument.fromJson(file)
      .histories.map((stroke) => pointsOf(stroke)?.[0]?.[0])
      .join(),
  )
})

/**
 * Each url becomes an item with that one picture: ['a', 'b'] gives [['a'], ['b']], while
 * `answerImageUrls` gets just ['a'].
 */
function answer(totalSeq: number, missionId: number, urls: string[], tchMarkingDataUrl = '') {
  const itemAnswerImages = urls.map((url) => [url])
  const answerImageUrls = urls.slice(0, 1)
  return { totalSeq, missionId, tchMarkingDataUrl, itemAnswerImages, answerImageUrls }
}

function open(...answers: ClassworkInkAnswer[]) {
  const group = { classworkId: 1, stuId: 2, answers }
  // The first answer's address serves for whatever picture is shown, so a test that needs earlier
  // ink puts it on the first answer.
  const teacherInkUrl = answers[0]?.tchMarkingDataUrl ?? ''
  const shown = observable.box('')
  const ink = new ClassworkNoteBoardController(() =>
    shown.get()
      ? { group, imageUrls: [shown.get()], teacherInkUrl, isHorizontal: false }
      : undefined,
  )
  const { signal } = screenLife()
  ink.open(signal)
  return {
    ink,
    group,
    shown,
    /** The strokes that come back on this picture. */
    async show(url: string) {
      runInAction(() => shown.set(url))
      // The new board has only begun to load here. This would fail for a board that was prepared,
      // or for the url that is already shown and loaded.
      expect(ink.board?.sheets).toBeUndefined()
      await settle()
      return ink.board?.noteBoard.getTracesData().map(({ penPoints }) => penPoints[0]?.x)
    },
    async draw(x: number) {
      const paint = { color: 0xffcb1a1a, strokeWidth: 2 }
      const stroke = QNSBPathModel.load({ type: 'pen', paint, penPoints: points([x, 0]) })
      if (!stroke) return
      // The stroke must be in the history before the callback runs, because the board then
      // captures all traces for the draft.
      ink.board?.noteBoard.historyController.addAfterEndPath(stroke)
      ink.board?.noteBoard.pathEndCallBack?.([stroke])
      await settle()
    },
    async upload() {
      const urls = await ink.uploadCurrentTraces(group, signal)
      return urls && Object.fromEntries(urls)
    },
  }
}

test('two questions of one mission keep the ink on both pictures, until it is submitted', async () => {
  const page = open(answer(3, 10, ['a']), answer(4, 10, ['b']), answer(5, 11, ['c'], 'earlier'))
  await page.show('a')
  expect(prepare).not.toHaveBeenCalled()
  await page.draw(1)
  await page.draw(2)
  expect(prepare).toHaveBeenCalledOnce()
  await page.show('b')
  await page.draw(3)
  // Both pictures of mission 10 share one draft, under the key with `totalSeq` 4. Mission 11 has
  // none, so its earlier address comes back below.
  expect([...server.device.drafts.values.keys()]).toEqual(['classwork_ink_v2:0:1:2:4:10'])
  expect(await page.upload()).toEqual({ 10: '1,2,3', 11: 'earlier' })
  await page.ink.submitted(page.group)
  expect(server.device.drafts.values.size).toBe(0)
})

test('a stroke that was taken back leaves nothing, unless another waits beside it', async () => {
  const histories = [7, 8].map((x, imageIndex) => ({ imageIndex, points: [[x, 0]] }))
  server.replyRaw('ink.json', () => ({ imageUrls: ['a', 'b'], histories }))
  const page = open(answer(3, 10, ['a', 'b'], 'ink.json'))
  const drawAndTakeBack = async (url: string) => {
    await page.show(url)
    await page.draw(1)
    // Undo does nothing until the status is `ready`, and no view is mounted here to call `fit`.
    makeReady(page.ink)
    page.ink.undo()
    return page.ink.hasNewInk(page.group)
  }
  // On 'a' the undo leaves only 7, as many strokes as the server has there, and no draft was found
  // at the load. So the board reverts: its draft goes and the earlier address stands.
  expect([await drawAndTakeBack('a'), await page.upload()]).toEqual([false, { 10: 'ink.json' }])
  await page.draw(2)
  // Stroke 2 on 'a' is now a draft of the same mission, which the board of 'b' finds when it
  // loads. Its undo therefore writes and does not revert, or stroke 2 would be lost.
  expect([await drawAndTakeBack('b'), await page.upload()]).toEqual([true, { 10: '7,2,8' }])
})

test('a stroke that is still under the pen is submitted too', async () => {
  const page = open(answer(1, 10, ['a']))
  await page.show('a')
  const start = { paint: linePaint(0xffcb1a1a, 2), id: 0, currentPage: 0 }
  const pen = page.ink.board?.noteBoard.rtController
  // The stroke is begun and not ended here; `uploadCurrentTraces` ends it before it flushes the
  // drafts.
  pen?.initPathModel({ x: 4, y: 0 }, { ...start, type: 'pen', sharpType: 'sharpLine' })
  expect(await page.upload()).toEqual({ 10: '4' })
})

test('ink on a shared picture goes to both answers, and takes nothing from their others', async () => {
  const page = open(answer(1, 10, ['shared', 'own']), answer(2, 11, ['shared']))
  // The index is the stroke: 0 and 2 land on 'own', 1 and 3 on 'shared', whose board writes under
  // the keys of both missions.
  for (const [x, url] of ['own', 'shared', 'own', 'shared'].entries()) {
    await page.show(url)
    await page.draw(x)
  }
  expect(await page.upload()).toEqual({ 10: '0,2,1,3', 11: '1,3' })
})

test('the board that was prepared takes its place with pictures and ink, and no other does', async () => {
  const page = open(answer(1, 10, ['a', 'b']), answer(2, 11, ['c']))
  await page.show('b')
  await page.draw(1)
  await page.show('a')
  const content = { group: page.group, teacherInkUrl: '', isHorizontal: false }
  // Reads the board in the same turn as the change, without settling, so ink that is found must
  // have been loaded before.
  const change = (url: string) => {
    runInAction(() => page.shown.set(url))
    return page.ink.board?.noteBoard.getTracesData().length
  }
  await page.ink.prepare({ ...content, imageUrls: ['b'] })
  expect([change('b'), page.ink.board?.status]).toEqual([1, 'loaded'])
  // 'a' is prepared but 'c' is wanted: the keys differ, so the prepared board is dropped and 'c'
  // starts to load from nothing.
  await page.ink.prepare({ ...content, imageUrls: ['a'] })
  expect([change('c'), page.ink.board?.status]).toEqual([0, 'loading'])
  await settle()
  expect(page.ink.board?.status).toBe('loaded')
})

test('what a full device does not take is shown and submitted all the same, and written later', async () => {
  const page = open(answer(1, 10, ['a', 'b']), answer(2, 11, ['c']))
  // Each draft write fails from here on. The strokes stay in memory, and the upload goes on
  // although its flush is rejected.
  const write = vi.spyOn(server.device.drafts, 'set').mockRejectedValue(new Error('full'))
  await page.show('a')
  await page.draw(1)
  await page.show('b')
  await page.draw(2)
  expect(await page.show('a')).toEqual([1])
  expect(await page.upload()).toEqual({ 10: '1,2', 11: '' })
  write.mockRestore()
  await page.upload()
  expect(server.device.drafts.values.size).toBe(1)
})

test('what the browser has deleted is submitted from memory, once', async () => {
  const page = open(answer(1, 10, ['a']))
  await page.show('a')
  await page.draw(1)
  server.device.drafts.values.clear()
  expect(await page.upload()).toEqual({ 10: '1' })
  await page.ink.submitted(page.group)
  expect(await page.upload()).toEqual({ 10: '' })
})

test('what has not become a draft when the app ends is there at the next start', async () => {
  const earlier = open(answer(1, 10, ['a', 'b']))
  await earlier.show('a')
  await earlier.draw(1)
  const write = vi.spyOn(server.device.drafts, 'set').mockRejectedValue(new Error('busy'))
  await earlier.draw(2)
  await earlier.show('b')
  await earlier.draw(3)
  earlier.ink.keepInk()
  write.mockRestore()
  // A second controller over the same device plays the next start; the screen of the first was
  // never ended, only `keepInk` was called.
  const page = open(answer(1, 10, ['a', 'b']))
  expect(await page.show('b')).toEqual([3])
  await page.draw(4)
  expect(await page.show('a')).toEqual([1, 2])
  expect(await page.upload()).toEqual({ 10: '1,2,3,4' })
  expect(server.device.preferences.values.size).toBe(0)
})

test('earlier ink is fetched only for pictures without a draft, and must come', async () => {
  const page = open(answer(1, 10, ['a', 'b'], 'ink.json'))
  const histories = [7, 8].map((x, imageIndex) => ({ imageIndex, points: [[x, 0]] }))
  const serve = () => server.replyRaw('ink.json', () => ({ imageUrls: ['a', 'b'], histories }))
  server.cut('ink.json')
  await page.show('b')
  expect(page.ink.board?.status).toBe('failed')
  serve()
  expect(await page.show('a')).toEqual([7])
  await page.draw(1)
  expect(await page.show('b')).toEqual([8])
  server.cut('ink.json')
  expect(await page.show('a')).toEqual([7, 1])
  // A submit covers the whole mission, and 'b' was only read and never written, so its ink must be
  // fetched again. Without it the upload gives undefined, and stroke 8 is not lost.
  expect(await page.upload()).toBeUndefined()
  // Timers are faked before the upload starts, so that its time limit runs on them: a reply that
  // never comes counts as a failure within the 30 seconds.
  vi.useFakeTimers()
  server.replyRaw('ink.json', () => new Promise(() => {}))
  const waiting = page.upload()
  await settle(30_000)
  expect(await waiting).toBeUndefined()
  vi.useRealTimers()
  serve()
  expect(await page.upload()).toEqual({ 10: '7,1,8' })
})

function serveInk(url: string, ...strokes: number[]): void {
  const histories = strokes.map((x) => ({ points: [[x, 0]] }))
  server.replyRaw(url, () => ({ imageUrls: ['a'], histories }))
}

/** As the view does once it has a size. */
function makeReady({ board }: ClassworkNoteBoardController): void {
  runInAction(() => board && (board.status = 'ready'))
}

/** The draft lies over the strokes 7 and 8, of which the second was taken back; 1 is its own. */
async function leaveDraft() {
  serveInk('old.json', 7, 8)
  const page = open(answer(1, 10, ['a'], 'old.json'))
  await page.show('a')
  page.ink.board?.noteBoard.restoreViewportState({ scale: 1, dx: 0, dy: 0 })
  makeReady(page.ink)
  // One known stroke is left against a submitted count of 2, so this is a change that becomes a
  // draft, and not a revert.
  page.ink.undo()
  await page.draw(1)
  return page
}

describe('ink that was submitted since the draft', () => {
  // Each row gives the address now on the answer, the strokes to serve there (none: 'old.json'
  // stays as it was), the strokes that show, and whether ink still waits.
  test.each([
    ['the same ink: as it was drawn', 'old.json', [], [7, 1], true],
    ['the same, signed anew', 'old.json?Expires=2&Signature=b', [7, 8], [7, 1], true],
    ['newer ink: it shows, below what is the draft’s own', 'new.json', [8, 9], [8, 9, 1], true],
    ['the draft itself, whose reply was lost: no stroke twice', 'new.json', [7, 1], [7, 1], false],
  ])('%s', async (_, url, submitted, shown, isWaiting) => {
    await leaveDraft()
    if (submitted.length > 0) serveInk(url, ...submitted)
    const page = open(answer(1, 10, ['a'], url))
    expect(await page.show('a')).toEqual(shown)
    // In the last row both strokes come back as submitted, so nothing waits; yet the draft is
    // still stored, and the upload sends it again.
    expect(page.ink.hasNewInk(page.group)).toBe(isWaiting)
    expect(await page.upload()).toEqual({ 10: shown.join() })
  })

  test('on a marked answer the draft goes when it is not to be submitted', async () => {
    const page = await leaveDraft()
    await page.ink.discard(page.group)
    await settle()
    expect(page.ink.board?.noteBoard.getTracesData()).toHaveLength(2)
    expect([server.device.drafts.values.size, page.ink.hasNewInk(page.group)]).toEqual([0, false])
  })
})

test.each([
  ['an ink file that is gone', () => server.cut('gone.json')],
  [
    'a store that can’t be read',
    () => vi.spyOn(server.device.drafts, 'get').mockRejectedValue(new Error('broken')),
  ],
])('the answer can be scored without %s, and its ink stays as it is', async (_, fail) => {
  // The draft knows only another picture, so the ink of 'a' has to come from 'gone.json'.
  server.device.drafts.values.set('classwork_ink_v2:0:1:2:1:10', '{"imageUrls":["other"]}')
  fail()
  const page = open(answer(1, 10, ['a'], 'gone.json'))
  await page.show('a')
  expect([page.ink.board?.status, page.ink.board?.isInkMissing]).toEqual(['failed', true])
  await page.ink.goWithoutMissing(async () => true)
  await settle()
  expect([page.ink.board?.status, page.ink.board?.isComplete]).toEqual(['loaded', false])
  // Ink that the user does without is neither uploaded nor cleared: the earlier address is sent,
  // and the draft outlasts the submit.
  expect(await page.upload()).toEqual({ 10: 'gone.json' })
  await page.ink.submitted(page.group)
  expect(server.device.drafts.values.size).toBe(1)
})

test("a draft that does not decode is set aside, and the server's ink shows", async () => {
  const { values } = server.device.drafts
  values.set('classwork_ink_v2:0:1:2:1:10', '{"histories":[3')
  server.replyRaw('ink.json', () => ({ histories: [{ points: [[7, 0]] }] }))
  expect(await open(answer(1, 10, ['a'], 'ink.json')).show('a')).toEqual([7])
  // The text moves unchanged to a key of its own, where a new draft of this answer does not
  // overwrite it.
  expect([...values]).toEqual([['unreadable:classwork_ink_v2:0:1:2:1:10', '{"histories":[3']])
})

test('without a picture that is gone, the answer is there and its ink stays as it is', async () => {
  // Puts the real `take` back, so that pictures load through the stubbed `Image`, which fails by
  // url.
  vi.restoreAllMocks()
  vi.stubGlobal('Image', TestPicture)
  pictureFates.set('gone', 'error')
  const page = open(answer(3, 10, ['gone'], 'earlier'))
  server.reply('earlier', {})
  await page.show('gone')
  expect([page.ink.board?.status, page.ink.board?.missing]).toEqual(['failed', [0]])
  await page.ink.goWithoutMissing(async () => true)
  await settle()
  expect([page.ink.board?.status, page.ink.board?.canDraw]).toEqual(['loaded', false])
  expect(await page.upload()).toEqual({ 10: 'earlier' })
  pictureFates.clear()
  page.ink.retry()
  await settle()
  expect(page.ink.board?.missing).toEqual([])
})
