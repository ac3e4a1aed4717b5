/*
 * Tests the state objects of the two board pages without rendering them, against a simulated
 * school server and device. `open` builds a page, starts it and returns the handles by which a
 * test acts on it and looks at the outcome. The tests follow a recording from start to hand-over,
 * with its refusals, delays and early ends, and then check the tools, the paper, copied pictures
 * and the board's width. Tests that need a simulated clock install it before they open the page.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { VideoUtils } from '../../../common/media/video_utils'
import { OssManager } from '../../../common/upload/oss_manager'
import type { QorJsonMap } from '../../../json/qor_json'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { hasUnsentWork } from '../../../kit/life/unsent_work'
import { zvNavigator } from '../../../kit/navigation/zv_navigator'
import { chooseInDialog, FakeSchool } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { lastToast } from '../../../testing/toasts'
import { RecordBoardData } from './board_arguments'
import type { BoardPageState } from './board_page_state'
import { StuNoteBoardPageState } from './stu_note_board_page_state'
import { TchRecordBoardPageState } from './tch_record_board_page_state'

/**
 * `vi.mock` is moved above the imports, so its factory can use this function just because it is
 * hoisted too.
 */
const editImage = vi.hoisted(() => vi.fn())
vi.mock('../../../common/media/qor_image_editor', () => ({ editImage }))

// Gives the next test a real clock again and takes the spies off the shared classes.
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/**
 * Whatever the page reports ends up in `told`. Closing the page aborts `life`, so
 * `life.signal.aborted` tells whether it has closed.
 */
function open<S extends BoardPageState>(
  make: (told: (...result: unknown[]) => void, close: () => void) => S,
) {
  const school = new FakeSchool()
  const life = screenLife()
  const told = vi.fn()
  const state = make(told, () => life.abort())
  state.open(life.signal)
  // Drops what was shown up to here, so that `lastToast` speaks of the test's own steps.
  ZVToast.messages = []
  const record = async () => {
    await state.bar.videoHandle()
    // Has to be read while the recording runs, because the device forgets the path when it stops.
    const path = school.device.screenRecord.path ?? ''
    await state.bar.stopRecording()
    // `stopRecording` doesn't wait for what the page does with the film, so that work gets its
    // time here.
    await settle()
    return path
  }
  return { school, device: school.device, life, told, state, record }
}

/**
 * One mock serves both callbacks: a call with a path is a named answer video, one without is a
 * finished explanation.
 */
const recordPage = (data: QorJsonMap) =>
  open(
    (told, close) =>
      new TchRecordBoardPageState(
        { arguments: RecordBoardData(data), callBack: told, recordCallback: told },
        close,
      ),
  )
/**
 * Presses the confirming button. Without an open dialog nothing is pressed, and the expectations
 * that follow would fail.
 */
const upload = async () => {
  ZVConfirm.shown?.press('right')
  await settle()
}
const notePage = () => open((callBack, close) => new StuNoteBoardPageState({ callBack }, close))

// The first recording is ended by the device and its film declined. The second gets no answer to
// its stop within the test.
test('a recording that ends by itself is offered, and a stop without an answer lets go', async () => {
  vi.useFakeTimers()
  const { state, device, told } = notePage()
  const { screenRecord } = device
  await state.bar.videoHandle()
  // Set after the start, so that just the stop is slow.
  screenRecord.delay = 2000
  screenRecord.receive('onRecordEnd', 'sharing')
  // The reason is shown at once, two seconds before the stop is answered.
  expect(lastToast()).toBe('屏幕共享已结束，录屏已停止')
  await settle(2000)
  expect(state.notify).toMatchObject({ recordTime: 0, showBottomBtn: true })
  ZVConfirm.shown?.press('left')

  screenRecord.delay = 0
  await state.bar.videoHandle()
  // Far longer than the test runs. After a minute of simulated time the recorder must have given
  // up and reported the failure.
  screenRecord.delay = 1e9
  void state.bar.stopRecording()
  await settle(60_000)
  expect(lastToast()).toBe('录屏失败')
  // Going back is possible again after the failed stop, and the callback has run once in the whole
  // test.
  state.backAction()
  expect(told).toHaveBeenCalledTimes(1)
})

// The exam centre keeps its paper id even when a classwork id is sent along. Elsewhere the mere
// presence of `classworkId` decides, so a null one gives 0 and not the 5 of the paper. The long id
// is 2 to the power of 53 plus 1, which a number can't hold exactly, so it has to arrive as a
// bigint.
test.for<[QorJsonMap, bigint | number]>([
  [{ resourceSource: 'EXAM_CENTER', examPaperId: 5, classworkId: '6' }, 5],
  [{ resourceSource: 'OTHER', examPaperId: 5, classworkId: '9007199254740993' }, 9007199254740993n],
  [{ resourceSource: 'OTHER', examPaperId: 5, classworkId: null }, 0],
  [{ resourceSource: 'OTHER', examPaperId: 5 }, 5],
])('the paper of %o', ([sent, id]) => {
  expect(RecordBoardData(sent).examPaperId).toBe(id)
})

// The device takes 100 ms to answer. Closing at 0 comes before the start is sent, at 50 while it
// is under way, and at 150 when the recording runs. A start that has gone out must be followed by
// a stop.
test.for([
  ['asks for permissions', 0, []],
  ['starts', 50, ['startRecord', 'stopRecord']],
  ['records', 150, ['startRecord', 'stopRecord']],
] as const)('a page that closes while it %s leaves no recording', async ([, after, calls]) => {
  vi.useFakeTimers()
  const { state, device, life } = recordPage({ resourceSource: 'EXAM_CENTER' })
  device.screenRecord.delay = 100
  void state.bar.videoHandle()
  // A second tap at the same moment must not send a second start.
  void state.bar.videoHandle()
  // For 0 not even a waiting promise gets its turn before the page closes.
  if (after > 0) await vi.advanceTimersByTimeAsync(after)
  life.abort()
  // Long enough for the late start and the stop after it, and for a clock that was left running to
  // give itself away below.
  await vi.advanceTimersByTimeAsync(3000)
  expect(device.screenRecord.calls.map(({ method }) => method)).toEqual(calls)
  expect(device.screenRecord.path).toBeUndefined()
  expect(state.notify.recordTime).toBeLessThan(2)
  expect(device.playback.isAwake).toBe(false)
})

test('a slow stop goes out once, holds the page, and ends in one film that counts as unsent', async () => {
  vi.useFakeTimers()
  const { state, device, told } = notePage()
  // The device refuses the first start, which must bring the buttons back and leave the recorder
  // ready for another try.
  device.screenRecord.startAnswer = false
  await state.bar.videoHandle()
  expect(lastToast()).toBe('当前设备无法录屏')
  expect(state.notify.showBottomBtn).toBe(true)
  device.screenRecord.startAnswer = true
  await state.bar.videoHandle()
  await vi.advanceTimersByTimeAsync(2000)
  expect(state.notify.recordTime).toBe(2)
  expect(hasUnsentWork()).toBe(true)
  device.screenRecord.delay = 3000
  void state.bar.stopRecording()
  // The second stop falls into the three seconds of the first and must not reach the device.
  void state.bar.stopRecording()
  state.backAction()
  expect(lastToast()).toBe('当前正在录屏, 无法返回')
  await vi.advanceTimersByTimeAsync(3000)
  // The recording is over, but its film waits for the user's answer, so leaving now would still
  // lose work.
  expect(hasUnsentWork()).toBe(true)
  ZVConfirm.shown?.press('right')
  await vi.advanceTimersByTimeAsync(0)
  // The refused start, the successful start and a single stop.
  expect(device.screenRecord.calls).toHaveLength(3)
  expect(told.mock.calls).toEqual([[undefined, expect.stringMatching(/ZVVideoDir\/\d+\.mp4$/)]])
})

// A name is compared and used as typed: with spaces around it, a taken title passes, and the
// spaces stay in the file name. Both kinds of slash are refused. A name that an older file bears,
// or the film's own, is accepted.
test.for([
  ['第1题', '视频名称重复, 请重新输入'],
  ['例1/例2', '视频名称不能包含“/”或“\\”'],
  ['..\\x', '视频名称不能包含“/”或“\\”'],
  [' 第1题 ', undefined],
  ['older', undefined],
  ['its own', undefined],
] as const)('an answer video named "%s"', async ([typed, refusal]) => {
  const list = [{ title: '第1题' }]
  const { device, told, life, record } = recordPage({
    resourceSource: 'ANSWER_QUESTION_VIDEO_LIST',
    list,
  })
  const path = await record()
  // Exchanges the digits before `.mp4` and keeps the folder, which is how the page is expected to
  // rename a film.
  const named = (name: string) => path.replace(/\d+(?=\.mp4)/, name)
  await device.files.write(named('older'), new Blob(['older']))
  const name = typed === 'its own' ? (/\d+(?=\.mp4)/.exec(path)?.[0] ?? '') : typed
  chooseInDialog(name)
  // Answers twice, as a hurried double tap would; the film may be handed over just once.
  chooseInDialog(name)
  await settle()
  expect(lastToast()).toBe(refusal)
  expect(life.signal.aborted).toBe(!refusal)
  expect(told.mock.calls).toEqual(refusal ? [] : [[named(name)]])
  // After a refusal the film lies untouched at its first path. Otherwise it has moved, and has
  // replaced the older file where the names meet.
  expect(await (await device.files.read(refusal ? path : named(name))).text()).toBe('recorded')
})

test('a film without a length is not registered, and the page stays', async () => {
  vi.spyOn(OssManager, 'uploadFiles_v2').mockResolvedValue(['https://school.test/1.mp4'])
  // The upload succeeds and reading the length fails, so the error falls between the upload and
  // the registration. No request may reach the school.
  vi.spyOn(VideoUtils, 'getVideoDuration').mockRejectedValue(new Error('damaged'))
  const { school, life, record } = recordPage({ resourceSource: 'EXAM_CENTER' })
  await record()
  await upload()
  expect(lastToast()).toBe('录屏失败')
  expect(ZVLoading.visible).toBe(false)
  expect(ZVConfirm.shown).toBeUndefined()
  expect(school.names).toEqual([])
  expect(life.signal.aborted).toBe(false)
})

test('a film whose registration got no reply is sent again only when the library lacks it', async () => {
  const film = 'https://school.test/1.mp4'
  vi.spyOn(OssManager, 'uploadFiles_v2').mockResolvedValue([film])
  vi.spyOn(VideoUtils, 'getVideoDuration').mockResolvedValue(5)
  const { school, device, life, record } = recordPage({ resourceSource: 'EXAM_CENTER' })
  const path = await record()
  // Cuts off the reply to the registration, so the page can't know whether the film has arrived.
  school.cut('question/video')
  await upload()
  expect(lastToast()).toBe('可能已提交，请稍后确认')
  // Two entries with one on each page: the film can be found just by a search that goes on to the
  // second page.
  const library = (second: string) =>
    school.reply('teacher_video_list', ({ pageNum }) => {
      return { dataList: [{ url: pageNum === 1 ? 'first' : second }], totalCount: 2 }
    })
  library('second')
  await upload()
  // The library lacks the film, so this try has registered it once more.
  expect(school.requests('question/video')).toHaveLength(2)
  // a further try needs it
  expect(await device.files.exists(path)).toBe(true)
  // The same film with a query behind its address must be recognised, so no third request goes out
  // and the local file is deleted.
  library(`${film}?key=1`)
  await upload()
  // the second has arrived late
  expect(school.requests('question/video')).toHaveLength(2)
  expect(await device.files.exists(path)).toBe(false)
  expect(life.signal.aborted).toBe(true)
})

test('the tools: hurried changes, menus, the line style and the way back to the pen', async () => {
  // Just `performance` is simulated, so the gap between taps can be stepped over while `settle`
  // still runs on real timers.
  vi.useFakeTimers({ toFake: ['performance'] })
  const { bar, controller } = notePage().state
  const later = (tool: Parameters<typeof bar.tapTool>[0]) => {
    // One millisecond more than `barClickGap`, so the tap counts as unhurried.
    vi.advanceTimersByTime(301)
    return bar.tapTool(tool)
  }
  // No time passes between these three taps. The pen is already current and opens its menu, the
  // eraser is accepted, and the image tool comes too soon, so the eraser stays.
  expect([bar.tapTool('pen'), bar.tapTool('eraser'), bar.tapTool('image')]).toEqual([
    'pen',
    undefined,
    undefined,
  ])
  expect(controller.painterType).toBe('eraser')
  later('sharp')
  bar.changeSharp('sharpDottedLine')
  bar.toggleTouch()
  expect(bar.currentSharpType).toBe('sharpDottedLine')
  expect(controller.sharpType).toBe('sharpDottedLine')
  expect(later('image')).toBe('image')
  expect(controller.painterType).toBe('image')
  // The board's own return to the pen reaches the bar through the event bus, not through a tap.
  controller.penResetCallBack?.()
  await settle()
  expect(bar.currentType).toBe('pen')
  later('sharp')
  // The dotted style chosen earlier is gone, in the bar and in the controller alike.
  expect(bar.currentSharpType).toBe('sharpLine')
  expect(controller.sharpType).toBe('sharpLine')
})

test('only another colour lays the question anew', async () => {
  const { state } = recordPage({ resourceSource: 'EXAM_CENTER' })
  const changed = vi.spyOn(state.controller, 'changeImageData').mockResolvedValue()
  // The first round keeps the board's colour and changes just the paper. The second changes the
  // colour, so the one expected call carries 0xff000000.
  for (const boardColor of [0xfffffae7, 0xff000000]) {
    await state.selectHandle('pageStyle')
    chooseInDialog({ boardColor, paperType: 'shortGridLine' })
    zvNavigator.top?.close()
  }
  expect(state.controller).toMatchObject({ boardColor: 0xff000000, paperType: 'shortGridLine' })
  expect(changed.mock.calls).toMatchObject([[{ imageResource: { backgroundColor: 0xff000000 } }]])
})

// Each row gives the download's status, the editor's result and the expected toast. An editor that
// returns nothing was left without saving, which is no error; a result without data is one.
test.for([
  ['is gone', 404, undefined, '获取照片失败, 请重试'],
  ['is not saved', 200, undefined, undefined],
  ['can’t be cropped', 200, { data: undefined }, '获取照片失败, 请重试'],
  ['is edited', 200, { data: new Uint8Array(4) }, undefined],
] as const)('a copied picture that %s', async ([, status, edited, toast]) => {
  const { state, device, life } = notePage()
  const added = vi.spyOn(state.controller, 'addImageData').mockResolvedValue(true)
  const address = 'https://school.test/1.jpg'
  await device.preferences.set('DuplicateImageUrl0', address)
  vi.stubGlobal('fetch', async () => new Response('picture', { status }))
  editImage.mockResolvedValue(edited)
  await state.selectHandle('duplicateImage')
  expect(lastToast()).toBe(toast)
  expect(life.signal.aborted).toBe(false)
  expect(added).toHaveBeenCalledTimes(edited?.data ? 1 : 0)
  // The address is cleared just when the picture has reached the board. In the other cases it
  // stays, so the picture can be added later.
  expect(await device.preferences.get('DuplicateImageUrl0')).toBe(edited?.data ? '' : address)
})

// No board view is mounted, so there is nothing to take a picture of. The callback must not run,
// or the page would hand over an empty result.
test('a board that gives no picture stays', async () => {
  const { state, told } = notePage()
  await state.submitHandle()
  expect(lastToast()).toBe('图片生成失败')
  expect(told).not.toHaveBeenCalled()
})

test('a board that is drawn on keeps its size when the device is turned', () => {
  const { state } = notePage()
  const { controller } = state
  // Asks for the narrow width and then the wide one, like a device turned from upright to
  // sideways, so 1200 is the last width before the stroke is loaded.
  const widths = () => [700, 1200].map((wanted) => state.keptWidth(wanted))
  expect(widths()).toEqual([700, 1200])
  const paint = { color: 0xff000000, strokeWidth: 2 }
  // The point at 1100 would lie outside a board 700 wide.
  controller.loadTraces([{ type: 'pen', paint, penPoints: [{ x: 1100, y: 9 }] }])
  expect(widths()).toEqual([1200, 1200])
  // Takes back the only stroke, after which the width follows the device again.
  controller.revoke()
  expect(widths()).toEqual([700, 1200])
})
