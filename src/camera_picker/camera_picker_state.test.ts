/*
 * Runs CameraPickerState and its controls against cameras, a host and an app lifecycle that live
 * in memory. Each test opens a screen, plays taps, lifecycle changes or refusals, and lets
 * settle() finish the pending work before it looks at the state or at the calls the device has
 * recorded. Time is faked, so the display timers run only as far as a test moves them.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { setHost } from '../host/current_host'
import { MemoryCameras } from '../testing/memory_cameras'
import { MemoryHost } from '../testing/memory_host'
import { playLifecycle } from '../testing/play_lifecycle'
import { screenLife } from '../testing/screen_life'
import { settle } from '../testing/settle'
import { toasts } from '../testing/toasts'
import { CameraPickerState } from './camera_picker_state'

let device: MemoryCameras
/**
 * Made anew for each test, like the device, so that no lifecycle change reaches the screen of an
 * earlier one.
 */
let appBecomes: ReturnType<typeof playLifecycle>

beforeEach(() => {
  vi.useFakeTimers()
  appBecomes = playLifecycle()
  setHost(new MemoryHost())
  device = new MemoryCameras()
})
afterEach(() => void vi.useRealTimers().unstubAllGlobals())

async function openScreen() {
  const viewers: { close: () => void; fail: (error: Error) => void }[] = []
  const life = screenLife()
  // The second argument stands in for the viewer. Each shot adds an entry whose close or fail
  // settles the promise that takePicture() waits for, so a test decides when and how the viewer
  // ends.
  const state = new CameraPickerState(
    device,
    () => new Promise((close, fail) => viewers.push({ close, fail })),
  )
  state.open(life.signal)
  await settle()
  return { state, life, viewers }
}

async function openControls() {
  const { controls } = (await openScreen()).state
  if (!controls) throw new Error('The camera is not on.')
  // Forgets the settings that were sent while the camera started, so that a test sees only its own
  // calls.
  device.calls = []
  return controls
}

const inactive = () => appBecomes('inactive', 'paused')
const resumed = () => appBecomes('resumed')

test('one camera of each side takes turns, and the background frees the one that comes back', async () => {
  const { state } = await openScreen()
  const seen: string[] = []
  const next = () => state.switchCameras()
  // The first step does nothing, so that the state after opening is recorded too. In the
  // background no camera is on and there is no flash mode, which gives the entry with nothing
  // before its space. The front camera shows 'auto' because only other cameras have their flash
  // turned off at the start.
  for (const step of [() => {}, next, inactive, resumed, next]) {
    step()
    await settle()
    seen.push(`${[...device.on].join()} ${state.controller?.value.flashMode}`)
  }
  expect(seen).toEqual(['back off', 'front auto', ' undefined', 'front auto', 'back off'])
})

test('after a camera was unplugged, another try finds the one that is left', async () => {
  device.cameras = [{ name: 'usb', lensDirection: 'external' }]
  const { state } = await openScreen()
  // Only the next opening fails. The one after it works again, and the last call shows that it
  // asked for the new camera and not for the one that is gone.
  const open = vi.spyOn(device, 'open').mockRejectedValueOnce(new Error('It is gone.'))
  state.initCameras()
  await settle()
  expect(state.hasFailed).toBe(true)
  device.cameras = [{ name: 'built-in', lensDirection: 'front' }]
  state.initCameras()
  await settle()
  expect([...device.on, open.mock.lastCall?.[0].name]).toEqual(['built-in', 'built-in'])
})

test('a start that is overtaken, by another or by the end of the screen, leaves no camera on', async () => {
  // Starts wait until the returned function is called, which leaves room for something to overtake
  // them.
  let start = device.holdStarts()
  const { state, life } = await openScreen()
  resumed()
  start()
  await settle()
  // The signal must not be aborted: the controller that the screen holds has to be the one that
  // won, not the one that was overtaken.
  expect([...device.on, state.controller?.signal.aborted]).toEqual(['back', false])

  start = device.holdStarts()
  state.switchCameras()
  await settle()
  life.abort()
  start()
  await settle()
  // A start that the end of the screen cuts short doesn't count as a failure.
  expect([device.on.size, state.controller, state.hasFailed]).toEqual([0, undefined, false])
})

test('without a camera the shutter does nothing', async () => {
  device.cameras = []
  const { state, viewers } = await openScreen()
  // Must return before the viewer is reached, and without throwing.
  await state.takePicture()
  expect(viewers).toEqual([])
  expect(state.hasFailed).toBe(true)
})

test('the flash goes round, past a mode that is refused and never asked for again', async () => {
  device.refused = /always/
  const { state } = await openScreen()
  device.calls = []
  for (let press = 0; press < 5; press++) await state.switchFlashesMode()
  const asked = device.calls.map((call) => call.split(' ')[1])
  // The camera starts at 'off'. The presses lead to auto, then to torch after always was refused,
  // then to off, to auto, and to torch again with always left out. That makes six requests for
  // five presses.
  expect(asked).toEqual(['auto', 'always', 'torch', 'off', 'auto', 'torch'])
})

test('a camera that refuses every setting takes one picture for two taps, as it is held', async () => {
  device.refused = /^set/
  const { state, viewers } = await openScreen()
  // The first pull is strongest along x and negative, which means landscapeRight. The second is
  // strongest along z, as for a device that lies flat, and must not change that.
  device.accelerate({ x: -9, y: 1, z: 2 })
  device.accelerate({ x: 1, y: 2, z: 9 })
  device.calls = []
  void state.takePicture()
  // The second tap comes before the first has got any answer, so the camera must be marked as busy
  // before the first wait.
  void state.takePicture()
  await settle()
  expect(device.calls).toEqual(['takePicture landscapeRight'])
  expect([viewers.length, state.controller?.value.isPreviewPaused]).toEqual([1, true])
})

test.for(['close', 'fail'] as const)('the preview goes on after a viewer’s %s', async (end) => {
  const { state, viewers } = await openScreen()
  void state.takePicture()
  await settle()
  // While the viewer is open, focus and exposure are held. Both ways out must release them and
  // free the shutter, but only the failure may show a toast.
  expect(state.controller?.value).toMatchObject({ focusMode: 'locked', exposureMode: 'locked' })
  viewers[0]?.[end](new Error('No picture.'))
  await settle()
  const atRest = { focusMode: 'auto', exposureMode: 'auto', isPreviewPaused: false }
  expect(state.controller?.value).toMatchObject(atRest)
  expect(state.isCaptureBusy).toBe(false)
  expect(toasts()).toEqual(end === 'fail' ? ['拍照失败，请重试'] : [])
})

test('the background during the viewer leaves a shutter and a focus that work', async () => {
  const { state, viewers } = await openScreen()
  void state.takePicture()
  await settle()
  inactive()
  resumed()
  viewers[0]?.close()
  await settle()
  void state.takePicture()
  await settle()
  // The second viewer shows that the capture left over from before the background doesn't block
  // the camera that came back. The locked focus shows that the old capture's return to 'auto'
  // didn't reach the new one.
  expect([viewers.length, state.controller?.value.focusMode]).toEqual([2, 'locked'])
  expect(toasts()).toEqual([])
})

describe('focus, exposure and zoom', () => {
  // A twelfth of this height is 100, so y 99 lies just inside the top band and y 600 in the
  // middle.
  const body = { width: 400, height: 1200 }

  test('a tap’s point fades and goes; that of a long press stays until it is unlocked', async () => {
    const controls = await openControls()
    await controls.requestFocusAndExposureOnPosition({ x: 100, y: 99 }, body, { lock: true })
    expect([controls.exposurePoint, device.calls]).toEqual([undefined, []])

    await controls.requestFocusAndExposureOnPosition({ x: 100, y: 600 }, body)
    expect(device.calls).toContain('setPoint 0.25 0.5')
    // Two seconds bring the fading, and three more reach the five after which the point goes.
    await settle(2000)
    expect(controls).toMatchObject({ isFaded: true, exposurePoint: { x: 100 } })
    await settle(3000)
    expect(controls.exposurePoint).toBeUndefined()

    // The second round presses while the first point is still locked, and must end locked as well.
    // Nine seconds are longer than any of the display timers.
    for (const x of [100, 200]) {
      await controls.requestFocusAndExposureOnPosition({ x, y: 600 }, body, { lock: true })
      await settle(9000)
      expect([controls.isLocked, controls.exposurePoint?.x]).toEqual([true, x])
    }
    await controls.switchExposureMode()
    await settle(5000)
    expect([controls.isLocked, controls.exposurePoint]).toEqual([false, undefined])
  })

  test('the slider sends whole steps inside the range, and jumps back when refused', async () => {
    const controls = await openControls()
    // Four movements lead to only two requests, because a value that falls on the step already
    // sent is not sent again.
    for (const value of [0.2, 0.95, 0.7, -0.95]) await controls.updateExposureOffset(value)
    expect(device.calls).toEqual(['setExposureOffset 0.6', 'setExposureOffset -0.6'])
    device.refused = /Offset/
    await controls.updateExposureOffset(0.5)
    expect(controls.sliderOffset).toBe(-0.95)
  })

  test('only two fingers zoom, inside the range, from where the last pinch ended', async () => {
    const controls = await openControls()
    for (const pinch of [[2], [1.5, 3, 5, 0.1]]) {
      controls.handleScaleStart()
      // Three fingers must change nothing, though the scale alone would give a new level.
      controls.handleScaleUpdate(1.2, 3)
      for (const scale of pinch) controls.handleScaleUpdate(scale, 2)
    }
    // The first pinch goes from 1 to 2. The second starts there: 1.5 gives 3, 3 gives 6 and is cut
    // to 4, 5 is cut to 4 again and not sent, and 0.1 gives 0.2, which is raised to 1.
    expect(device.calls).toEqual([2, 3, 4, 1].map((level) => `setZoomLevel ${level}`))
  })
})
