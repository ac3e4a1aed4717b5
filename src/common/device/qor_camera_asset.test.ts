/*
 * Runs the picking of photos and videos against a host in memory, from the permission to the
 * deletion of the copies. Each test sets what the album or the permission answers, then looks at
 * the callback, the toasts, the alert or the open layers.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { setHost } from '../../host/current_host'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import { MemoryHost } from '../../testing/memory_host'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { toasts } from '../../testing/toasts'
import { QorCameraAsset } from './qor_camera_asset'

let device: MemoryHost
const picked = vi.fn()

// The host, the spy and the layers are shared by the tests; a camera left open by one would be
// counted in another.
beforeEach(() => {
  device = new MemoryHost()
  setHost(device)
  picked.mockClear()
  zvNavigator.layers = []
})

test('the album gives what is small enough, in order, and says what is not', async () => {
  // The limits themselves still pass: 500 × 1024 × 1024 = 524,288,000 bytes for a video, 30 × 1024
  // × 1024 = 31,457,280 for a picture. One byte more is refused.
  device.album.chosen = [
    { name: 'a.mp4', kind: 'video', size: 524_288_000 },
    { name: 'b.mp4', kind: 'video', size: 524_288_001 },
    { name: 'c.jpg', size: 31_457_281 },
    { name: 'd.mp3', kind: 'other' },
    { name: 'e.jpg', isGone: true },
    { name: 'f.jpg', size: 31_457_280 },
  ]
  await QorCameraAsset.assetImages(picked, 9, { includeVideo: true })
  expect(device.album.choices).toEqual([{ maxCount: 9, kinds: ['image', 'video'] }])
  expect(picked).toHaveBeenCalledExactlyOnceWith([
    { path: '/temporary/a.mp4', size: 524_288_000 },
    { path: '/temporary/f.jpg', size: 31_457_280 },
  ])
  // Nothing is said about `d.mp3`, which is left out silently. The unreadable file comes last
  // because its copy has to fail first, while sizes are checked before copying.
  expect(toasts()).toEqual([
    '视频最大不超过500M,请重新选择',
    '文件最大不超过30M,请重新选择',
    '所选文件无法读取，请重新选择',
  ])

  device.album.chosen = [{ name: 'e.jpg', isGone: true }]
  await QorCameraAsset.assetImages(picked, 9)
  // Unlike backing out, a choice of which nothing is usable still calls back, with an empty list.
  expect(picked).toHaveBeenLastCalledWith([])
})

test('a copy lasts until the screen has used it, and a full device says that it is', async () => {
  device.album.chosen = [{ name: 'a.jpg' }]
  let use: (() => void) | undefined
  // `assetImages` waits for the copying and not for the callback, so it returns while this promise
  // is still open.
  await QorCameraAsset.assetImages(() => new Promise<void>((used) => (use = used)), 1)
  expect(device.files.contents.size).toBe(1)
  // Only now does `handOver` get past its `await` and discard the file.
  use?.()
  await settle()
  expect(device.files.contents.size).toBe(0)

  vi.spyOn(device.files, 'write').mockRejectedValue(new DOMException('', 'QuotaExceededError'))
  await QorCameraAsset.assetImages(picked, 1)
  expect(toasts().at(-1)).toBe('设备存储空间不足，请清理后重试')
})

test('nothing is called back after backing out, a picture in place of a video, or the screen', async () => {
  // Nothing has been chosen yet, which stands for backing out.
  await QorCameraAsset.assetImages(picked, 1)
  device.album.chosen = [{ name: 'a.jpg' }]
  // `onlyVideo` outweighs `includeVideo`: the album is asked for videos alone, and the single
  // picture it gives all the same is refused.
  await QorCameraAsset.assetImages(picked, 1, { onlyVideo: true, includeVideo: true })
  expect(device.album.choices.map(({ kinds }) => kinds)).toEqual([['image'], ['video']])
  expect(toasts()).toEqual(['请选择视频'])
  const life = screenLife()
  // The screen ends during the copying, after the earlier looks at the signal, so the last look,
  // just before handing over, must catch it.
  vi.spyOn(device.files, 'write').mockImplementation(async () => {
    life.abort()
  })
  await QorCameraAsset.assetImages(picked, 1, { signal: life.signal })
  expect(picked).not.toHaveBeenCalled()
})

test.for([
  ['12', ['storage']],
  ['13', ['storage', 'photos']],
] as const)('Android %s is asked for %s, and the last answer counts', async ([release, asked]) => {
  device.device.release = release
  const request = vi.spyOn(device.permissions, 'request').mockResolvedValue('denied')
  // On 13 `storage` is granted, yet the refusal of `photos` decides.
  if (asked.length > 1) request.mockResolvedValueOnce('granted')
  await QorCameraAsset.assetImages(picked, 1)
  expect(request.mock.calls.flat()).toEqual(asked)
  // The host app hears the deciding permission before the system asks, and a call without argument
  // afterwards.
  expect(device.calls.map(({ argument }) => argument)).toEqual([asked.at(-1), undefined])
  expect(ZVConfirm.shown?.message).toBe('应用相册权限未开启，请在设置界面启用')
  expect(device.album.choices).toEqual([])
})

test.for([true, false])('isDialog %s: whether the alert stays after 设置', async (isDialog) => {
  device.permission = 'denied'
  await QorCameraAsset.cameraImages(picked, { isDialog })
  // The alert is not awaited by `cameraImages`, so it is still open here and can be pressed.
  ZVConfirm.shown?.press('right')
  await settle()
  expect(device.calls.at(-1)?.method).toBe('openSettings')
  expect(ZVConfirm.shown !== undefined).toBe(isDialog)
})

// Both taps go through one `Once`, which drops the second while the first is still at the
// permission or the pause.
test('two taps open one camera, and none opens for a screen that is gone', async () => {
  await Promise.all([QorCameraAsset.cameraImages(picked), QorCameraAsset.cameraImages(picked)])
  await QorCameraAsset.cameraImages(picked, { signal: AbortSignal.abort() })
  expect(zvNavigator.live).toHaveLength(1)
})
