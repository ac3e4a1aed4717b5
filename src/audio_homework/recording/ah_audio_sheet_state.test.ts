/*
 * Drives `AHAudioSheetState` with its real recorder state and audio model on a device held in
 * memory, with fake timers, so minutes pass at once. `openSheet` collects what the sheet causes in
 * `heard`, in order, and the tests compare that list with the toasts, the calls to the device and
 * the files left behind. The recorder is one shared instance, so each test has to leave it stopped
 * for the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { QorAudioConfig } from '../../common/sound/qor_audio_config'
import { QorAudioRecord } from '../../common/sound/qor_audio_record'
import { setHost } from '../../host/current_host'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { MemoryHost } from '../../testing/memory_host'
import { playLifecycle } from '../../testing/play_lifecycle'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { toasts } from '../../testing/toasts'
import { AHStopPlayAudioEvent } from '../audio_homework_events'
import { AHAudioSheetState } from './ah_audio_sheet_state'
import { PIHTchAudioModel } from './pih_tch_audio_model'

let device: MemoryHost
let appBecomes: ReturnType<typeof playLifecycle>
beforeEach(() => {
  vi.useFakeTimers()
  appBecomes = playLifecycle()
  device = new MemoryHost()
  setHost(device)
})
// The delay goes back to 0 and pending work runs out first; then the shared recorder is stopped,
// whatever state the test ended in.
afterEach(async () => {
  device.audioRecord.delay = 0
  await settle(1000)
  await QorAudioRecord.instance.stopRecord()
})

const breakOff = () => device.audioRecord.receive('onAudioError')
/**
 * Two lifecycle steps in a row, yet the recording may be saved only once.
 */
const goToBackground = () => appBecomes('inactive', 'paused')

async function openSheet(isDialog = false) {
  const life = screenLife()
  const heard: string[] = []
  const audioModel = await PIHTchAudioModel.init('', 7)
  // Reads `localExist` at the moment of the call, so the sheet must have set it before it calls
  // back.
  const finishCallback = () => heard.push(audioModel.localExist ? 'recorded' : 'failed')
  const options = { audioModel, finishCallback, isDialog, bottomSafeArea: true }
  // Closing ends the screen's life as well, which makes the recorder's own clean-up run after a
  // normal save too.
  const sheet = new AHAudioSheetState(options, () => {
    heard.push('closed')
    life.abort()
  })
  sheet.open(life.signal)
  ZVEventBus.on(AHStopPlayAudioEvent, () => heard.push('silence'), life.signal)
  return { sheet, audioModel, heard, life }
}

test('a double tap starts once, in place of an earlier file; the first second is too short', async () => {
  const { sheet, audioModel, heard } = await openSheet()
  await device.files.write(audioModel.localPath, new Blob(['earlier']))
  device.audioRecord.startAnswer = 1
  // The second tap meets the status `starting` and does nothing.
  await Promise.all([sheet.tapMicrophone(), sheet.tapMicrophone()])
  // While one recording runs, the shared recorder refuses another.
  expect(await QorAudioRecord.instance.startRecord('/another.mp3')).toBe(false)
  await sheet.tapMicrophone()
  expect(device.audioRecord.calls).toEqual([
    { method: 'startRecord', argument: [QorAudioConfig.defaultConfig, audioModel.localPath] },
  ])
  expect([toasts(), heard]).toEqual([['录音时长过短'], ['silence']])
  // No files: the earlier one was discarded before the start. The recording still runs, so the
  // display is kept awake.
  expect([device.files.contents.size, device.playback.isAwake]).toEqual([0, true])
})

/**
 * Each row has a name, the act that ends the recording and the seconds expected. An error row has
 * 0, because a recorder that breaks off gives no seconds and the model keeps its initial 0. When a
 * tap comes along with the error, the tap wins: the status is already `finishing` when the
 * break-off arrives, so the 3 seconds are kept.
 */
const endings: [string, (sheet: AHAudioSheetState) => unknown, number][] = [
  ['a double tap', (sheet) => [sheet.tapMicrophone(), sheet.tapMicrophone(), sheet.tapClose()], 3],
  ['the background', goToBackground, 3],
  ['the back key', (sheet) => [sheet.back(), sheet.back()], 3],
  ['退出保存', (sheet) => [sheet.tapClose(), ZVConfirm.shown?.press('right')], 3],
  ['ten minutes, under the question', (sheet) => [sheet.tapClose(), settle(700_000)][1], 600],
  ["the recorder's error", breakOff, 0],
  ['an error and a tap together', (sheet) => [breakOff(), sheet.tapMicrophone()], 3],
]
test.each(endings)('%s saves the recording once', async (_name, end, duration) => {
  const { sheet, audioModel, heard } = await openSheet()
  await sheet.tapMicrophone()
  // 3900 ms hold three whole ticks, hence the 3 seconds in most rows.
  await settle(3900)
  // A slow stop leaves time for the second tap, close or back to arrive while the first is still
  // finishing.
  device.audioRecord.delay = 50
  await end(sheet)
  await settle(2000)
  expect(heard).toEqual(['silence', 'recorded', 'closed'])
  expect([audioModel.duration, device.audioRecord.calls.length]).toEqual([duration, 2])
  // A question still open when the recording ends goes away with it, as after ten minutes.
  expect([ZVConfirm.shown, device.playback.isAwake]).toEqual([undefined, false])
})

test('after a refused permission, start or file the sheet stays, and the next attempt works', async () => {
  const { sheet, heard } = await openSheet(true)
  device.permission = 'denied'
  await sheet.tapMicrophone()
  // `heard` is empty: permission is asked before other sound is silenced, so a refusal interrupts
  // nothing.
  expect([ZVConfirm.shown?.message, heard]).toEqual(['应用麦克风权限未开启，请在设置界面启用', []])
  ZVConfirm.shown?.press('left')
  device.permission = 'granted'
  device.audioRecord.startAnswer = false
  await sheet.tapMicrophone()
  expect(toasts()).toEqual(['录音初始化失败,请重新录音'])

  device.audioRecord.startAnswer = true
  // The first round ends without a file, so the sheet reports `failed` and stays; the second
  // leaves one and closes it. With `isDialog` the close button only shows a toast in both.
  for (const leavesFile of [false, true]) {
    device.audioRecord.leavesFile = leavesFile
    await sheet.tapMicrophone()
    await settle(2000)
    await sheet.tapClose()
    await sheet.tapMicrophone()
    expect(toasts()).toEqual(['当前正在录音中', ...(leavesFile ? [] : ['保存失败,请重新录音'])])
  }
  expect(heard.filter((one) => one !== 'silence')).toEqual(['failed', 'recorded', 'closed'])
})

// The device needs 500 ms to answer. After 100 ms the start is still pending and has to be undone
// once it succeeds; after 3000 ms a running recording is stopped. In both cases the callback is
// never called.
test.each([100, 3000])(
  'a sheet taken away after %d ms leaves no recorder and no file',
  async (time) => {
    const { sheet, heard, life } = await openSheet()
    device.audioRecord.delay = 500
    void sheet.tapMicrophone()
    await settle(time)
    life.abort()
    await settle(2000)
    expect([QorAudioRecord.instance.status, device.audioRecord.path]).toEqual(['init', undefined])
    expect([heard, device.files.contents.size]).toEqual([['silence'], 0])
  },
)

// Started without a callback for errors, the recorder must still become free for the next file.
test('an error that nobody listens to frees the recorder', async () => {
  await QorAudioRecord.instance.startRecord('/1.mp3')
  breakOff()
  await settle()
  expect(await QorAudioRecord.instance.startRecord('/2.mp3')).toBe(true)
})

// The fake clock stands still, so both get the same time and only the counter in the model keeps
// the names apart.
test('two comments of one moment have a file each', async () => {
  const [one, other] = await Promise.all([
    PIHTchAudioModel.init('', 7),
    PIHTchAudioModel.init('', 7),
  ])
  expect(one.localPath).toMatch(/\/ZVAudioDir\/\d+\/tch_7\/\d{13}\.mp3$/)
  expect(other.localPath).not.toBe(one.localPath)
})
