/*
 * Brings the app to the states of picking and scanning that are to be pictured. The picking states
 * build on each other: the sheet, then the open camera, then a locked exposure or a shot. They go
 * through `fromSources`, while the scan starts in the running app.
 */
import type { App } from '../pages/app'
import { fromSources, type Pictures } from '../pictures/pictures'
import { playPhoneCameras } from './phone_cameras'
import { openPicking, previewOf } from './picking'

async function openCamera(app: App): Promise<void> {
  // The cameras are replaced once the app is open and before the tap that starts one, since the
  // change is made inside the running page.
  await openPicking(app)
  await playPhoneCameras(app)
  await app.button('拍照').click()
  await previewOf(app).tap()
}

export const pictures: Pictures = {
  'camera or album': fromSources(openPicking),
  capture: fromSources(openCamera),
  'exposure locked': fromSources(async (app) => {
    await openCamera(app)
    await app.button('闪光模式: 关闭').click()
    await app.screen.locator('.camera-focus__lock').click()
    await app.screen.locator('input[type=range]').fill('1')
  }),
  shot: fromSources(async (app) => {
    await openCamera(app)
    await app.button('拍照按钮').click()
    await app.button('确认').waitFor()
  }),
  'camera failed': fromSources(async (app) => {
    await openPicking(app)
    const inside = await app.inside()
    // An empty list of devices makes the start fail, so it has to be in place before the tap.
    await inside.evaluate('navigator.mediaDevices.enumerateDevices = async () => []')
    await app.button('拍照').click()
    await app.shows('无法打开相机')
  }),
  scan: async (app) => {
    await app.startAt('个人中心')
    await app.button('扫一扫').click()
    await app.screen.locator('video').waitFor()
  },
}
