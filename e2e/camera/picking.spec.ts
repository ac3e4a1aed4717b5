/*
 * Tests taking photos and choosing them from the album, by way of the trial screen that lists what
 * was attached. Each test opens the picking sheet first and then changes the camera functions
 * inside the page, before the tap that starts a camera. Results are read in three places: the
 * lines of the list, the states of the camera tracks, and the number of temporary files, which has
 * to fall back to zero when photos are discarded or used.
 */
import { createCanvas } from '@napi-rs/canvas'
import { expect, mediaFlags, test } from '../fixtures'
import type { App } from '../pages/app'
import { sendTouch, type TouchType } from '../pages/touch'
import { watchCameras } from './camera_watch'
import { playPhoneCameras } from './phone_cameras'
import { openPicking, previewOf } from './picking'

test.use({ mode: 'dev', browserFlags: mediaFlags.camera })

/**
 * Asks the app's own file host inside the page, so it counts what the app has really stored.
 */
async function temporaryFiles(app: App): Promise<number> {
  const inside = await app.inside()
  return inside.evaluate(async ({ host }) => (await host().files.list('/temporary')).length)
}

/** As a camera stores it: lying on its side, with a note that says so. */
function sidewaysPhoto(width: number, height: number): Buffer {
  const jpeg = createCanvas(width, height).toBuffer('image/jpeg')
  const note = 'ffe100224578696600004d4d002a00000008000101120003000000010006000000000000'
  // The note goes right behind the two bytes that open a JPEG, ahead of the picture's other
  // segments.
  return Buffer.concat([jpeg.subarray(0, 2), Buffer.from(note, 'hex'), jpeg.subarray(2)])
}

test('a photo is taken, thrown away, taken again and confirmed', async ({ app }) => {
  await openPicking(app)
  const cameras = await watchCameras(app)
  await app.button('拍照').click()
  await previewOf(app).tap()
  await expect(app.screen.locator('.camera-focus')).toBeVisible()
  // this camera has no lamp
  await app.button('闪光模式: 关闭').click()

  const shot = app.screen.getByRole('img', { name: '预览', exact: true })
  // The second tap of the double tap must not take another photo: one temporary file is expected
  // below.
  await app.button('拍照按钮').dblclick()
  await expect(shot).toBeVisible()
  expect(await temporaryFiles(app)).toBe(1)
  await app.button('返回').last().click()
  await expect(shot).toHaveCount(0)
  // Throwing the photo away has to set the preview going again.
  await expect(app.screen.locator('video')).toHaveJSProperty('paused', false)
  // Polled, since the file may go a little later than its picture on the screen.
  await expect.poll(() => temporaryFiles(app)).toBe(0)

  await app.button('拍照按钮').click()
  await app.button('确认').click()
  await expect(app.screen.getByRole('listitem')).toHaveText([/\.jpg image\/jpeg 1920×1080$/])
  await expect(app.text('轻触拍照')).toHaveCount(0)
  await app.shows('附件')
  // One track for both shots: the second photo used the camera that was already running, and
  // confirming stopped it.
  expect(await cameras.states()).toEqual(['ended'])
})

test('a phone’s cameras: zoom, exposure, flash, the other lens and a photo held sideways', async ({
  app,
}) => {
  await openPicking(app)
  const settings = await playPhoneCameras(app)
  // Two fingers need raw touch events, so they are sent through a devtools session.
  const input = await app.page.context().newCDPSession(app.page)
  const touch = (type: TouchType, ...points: [number, number][]) =>
    sendTouch(input, type, ...points.map(([x, y]) => ({ x, y })))
  await app.button('拍照').click()
  await app.button('闪光模式: 关闭').click()
  // The button's name carries the current mode, so this line finds it only after the first tap has
  // switched from off to automatic.
  await app.button('闪光模式: 自动').click()

  await touch('touchStart', [170, 400], [220, 400])
  // The fingers start 50 apart and end 250 apart, since 320 − 70 = 250. Five times the distance is
  // more than the camera offers, so the zoom stops at its maximum of 3.
  for (const way of [10, 30, 60, 100]) await touch('touchMove', [170 - way, 400], [220 + way, 400])
  await touch('touchEnd')
  await expect.poll(settings).toContainEqual({ zoom: 3 })

  // The middle of a 390×844 screen, hence the point of interest 0.5, 0.5 below. The finger stays
  // down until the lock shows, as the lock comes from a long press.
  await touch('touchStart', [195, 422])
  await expect(app.screen.locator('.camera-focus--locked')).toBeVisible()
  await touch('touchEnd')
  // A tap near this end of the slider gives 2, the top of the range that `playPhoneCameras`
  // offers.
  await app.screen.locator('input[type=range]').tap({ position: { x: 20, y: 14 } })
  await expect.poll(settings).toContainEqual({ exposureCompensation: 2 })
  expect(await settings()).toContainEqual({ pointsOfInterest: [{ x: 0.5, y: 0.5 }] })
  // Setting the exposure must not undo the lock.
  await expect(app.screen.locator('.camera-focus--locked')).toBeVisible()

  await app.button('拍照按钮').click()
  await app.button('确认').waitFor()
  await app.back()
  await expect.poll(() => temporaryFiles(app)).toBe(0)
  // The settings are kept in the order they were given. The last two for the lamp show it lit for
  // the shot and put out afterwards.
  const lamp = (await settings()).filter((one) => 'torch' in one)
  expect(lamp.slice(-2)).toEqual([{ torch: true }, { torch: false }])

  await app.button('切换至前置摄像头').click()
  await expect(previewOf(app)).toHaveAccessibleName('前置画面预览')
  // A double tap on the preview changes the lens as well, here from the front back to the rear.
  await previewOf(app).dblclick({ position: { x: 80, y: 200 } })
  await expect(previewOf(app)).toHaveAccessibleName('后置画面预览')
  await previewOf(app).evaluate(() => {
    // Gravity pulls mostly along x, as with a phone held sideways. The photo is turned for it:
    // 1080×1920, where the first test got 1920×1080.
    const accelerationIncludingGravity = { x: 9, y: 1, z: 1 }
    dispatchEvent(new DeviceMotionEvent('devicemotion', { accelerationIncludingGravity }))
  })
  await app.button('拍照按钮').click()
  await app.button('确认').click()
  await expect(app.screen.getByRole('listitem')).toHaveText([/1080×1920$/])
})

test('a camera that is refused says so, and one that is left while it starts goes off', async ({
  app,
}) => {
  await openPicking(app)
  await app.deviceRefuses('camera')
  await app.button('拍照').click()
  await app.alert('应用相机权限未开启').getByRole('button', { name: '取消' }).click()
  // Without a name nothing is refused any more, so the second half can start a camera.
  await app.deviceRefuses()

  const cameras = await watchCameras(app, { isHeld: true })
  await app.button('添加图片').click()
  await app.button('拍照').click()
  // The track is live although the app does not have it yet: the watch notes it before it holds
  // the stream back.
  await expect.poll(cameras.states).toEqual(['live'])
  await app.back()
  await expect(app.text('轻触拍照')).toHaveCount(0)
  // The stream reaches the app only now, after the screen was left. The app still has to stop it,
  // or the camera would stay on.
  await cameras.letStart()
  await expect.poll(cameras.states).toEqual(['ended'])
})

test('a camera that fails says so, is tried again, and is left by a tap', async ({ app }) => {
  await openPicking(app)
  const cameras = await watchCameras(app)
  await app.button('拍照').click()
  await previewOf(app).waitFor()
  await cameras.takeAway()
  await app.shows('无法打开相机')
  await app.button('重试').click()
  await previewOf(app).waitFor()
  // Hits the newest track, so this is the camera that the retry started.
  await cameras.takeAway()
  await app.shows('无法打开相机')
  await app.button('返回').last().click()
  await expect(app.text('无法打开相机')).toHaveCount(0)
  await app.shows('附件')
})

test('of five pictures the album gives two, which are made small and upright', async ({ app }) => {
  const choose = async (...files: [name: string, buffer: Buffer][]) => {
    // The wait begins before the tap, so the chooser cannot open unnoticed.
    const chooser = app.page.waitForEvent('filechooser')
    await app.button('相册').click()
    await (
      await chooser
    ).setFiles(files.map(([name, buffer]) => ({ name, buffer, mimeType: 'image/*' })))
  }
  const small = createCanvas(300, 200).toBuffer('image/png')
  await openPicking(app)
  // Five files against a limit of two: the first two are kept, in their order.
  await choose(
    ['板书.jpg', sidewaysPhoto(4000, 3000)],
    ['1.png', small],
    ['2.png', small],
    ['3.png', small],
    ['4.png', small],
  )
  await app.shows('最多可选择2个文件')
  const lines = app.screen.getByRole('listitem')
  // Upright, 4000×3000 becomes 3000×4000, and 0.64 of that is 1920×2560. The small picture keeps
  // its size, but comes out as a JPEG too.
  await expect(lines).toHaveText(['板书.jpg image/jpeg 1920×2560', '1.png image/jpeg 300×200'])
  await expect.poll(() => temporaryFiles(app)).toBe(0)

  await app.button('添加图片').click()
  // Bytes that are no picture, so reading them has to fail with a message.
  await choose(['坏.png', Buffer.from('no picture')])
  await app.shows('获取照片失败, 请重试')
})
