/*
 * Tests of the video players: the one with a list of answer videos, the full screen and the
 * general one that takes an address. `Player` reads what the video element really does, such as
 * its source, speed and position, so labels aren't taken for proof. Failures are set up at
 * different places, namely the leave to play, the file and the index of a stream, and each has its
 * own way out. The last test works with mouse and touch at fixed points of a wide window, where
 * each gesture begins where the former left the pointer.
 */
import { clipAddress } from '../../sandbox/videos/clips'
import { VideoStore } from '../../sandbox/videos/video_store'
import { expect, phone, tablet, test } from '../fixtures'
import { openAnswerVideos, Player } from '../pages/player'
import { openSlowServer } from './slow_server'

test('a video plays on through another speed, quality and shape', async ({
  app,
  sandbox,
  school,
}) => {
  await app.start()
  const player = await openAnswerVideos(app, sandbox, ['fractions', 'pythagoras'])
  await player.plays('fractions_HD')
  // A position well past the start, so that a change of quality that began again from 0 would be
  // noticed.
  await player.jumpTo(8)
  await app.button('更多').tap()
  await app.screen.getByLabel('1.5x').tap()
  await app.screen.getByLabel('标清').tap()
  await app.button('确定').tap()
  await player.plays('fractions_LD', 1.5)
  expect((await player.facts()).seconds).toBeGreaterThanOrEqual(8)

  // Width and height change places, as when a phone is turned on its side.
  await app.page.setViewportSize({ width: phone.height, height: phone.width })
  await app.button('清晰度').tap()
  await app.button('流畅').tap()
  await player.plays('fractions_FD', 1.5)
  await app.page.setViewportSize(phone)
  await app.button('全屏').tap()
  await player.plays('fractions_FD', 1.5)
  // One leave to play covers all qualities of a video, so three of them cost one request.
  expect(await school.requests('holidayvideo/playauth')).toHaveLength(1)

  // its best track is a stream
  await app.button('列表').tap()
  await player.row('勾股定理').tap()
  // A stream is fed to the video element through a blob address, and the speed chosen for the
  // former video holds for it too.
  await player.plays('blob:', 1.5)
  await expect(app.screen.getByRole('heading', { name: '列表' })).toHaveCount(0)
  // The first step back only leaves the full screen, where the list shows the same video playing;
  // the second leaves the page.
  await app.back()
  await expect(player.row('勾股定理')).toContainText('播放中')
  await app.back()
  await expect(player.video).toHaveCount(0)
})

test('after a damaged video the others play, one after the other', async ({
  app,
  sandbox,
  school,
}) => {
  await app.start()
  const player = await openAnswerVideos(app, sandbox, ['damaged', 'roots', 'journeys'])
  await app.shows('该视频正在处理中，暂不能播放，请稍后再试')
  await player.row('增根与验根').tap()
  await player.plays('roots_SD')

  // Arranged while the second video plays, so it meets the request for the third.
  await school.refuse('holidayvideo/playauth', { code: 'FAILURE', msg: '服务繁忙' })
  // Close to its end, so the player soon goes on to the next video by itself.
  await player.jumpTo(19.8)
  await app.shows('服务繁忙')
  await app.button('播放').tap()
  await player.plays('journeys_HD')
  // Nothing follows the last video, so it stops at its end, and the play button starts it again.
  await player.jumpTo(9.8)
  await expect(player.row('行程问题')).toContainText('暂停中')
  await expect(player.thumb).toHaveClass(/ended/)
  await app.button('播放').tap()
  await player.plays('journeys_HD')
  // One each for the damaged video and the second, and two for the third, the first of them
  // refused. Playing the last one again needs no new leave.
  expect(await school.requests('holidayvideo/playauth')).toHaveLength(4)
})

test('a stream whose index was lost once plays when it is asked for again', async ({
  app,
  sandbox,
  school,
}) => {
  await app.start()
  // Only the index of the stream is lost, and only once, so asking again is enough.
  await school.drop('GET storage', { of: 'm3u8' })
  const player = await openAnswerVideos(app, sandbox, ['pythagoras'])
  await app.button('重新加载').tap()
  await player.plays('blob:')
})

test('a full screen tells of a video that is damaged, and leads on', async ({ app, sandbox }) => {
  await app.start()
  const player = new Player(app)
  const resultDic = (['damaged', 'roots'] as const).map((clip) => {
    const { videoId, title } = sandbox.state.part(VideoStore).add(clip)
    return { videoId, title }
  })
  await app.openRoute('/fullScreenVideoPage', { homework_name: '分式方程', resultDic })
  await app.shows('该视频正在处理中，暂不能播放，请稍后再试')
  await app.button('列表').tap()
  await player.row('增根与验根').tap()
  await player.plays('roots_SD')
  await app.back()
  await expect(player.video).toHaveCount(0)

  // An id that is a list can't be read, so the page shows that it has no video and the error is
  // noted.
  const unreadable = { homework_name: '通分', resultDic: [{ videoId: ['7'] }] }
  await app.openRoute('/fullScreenVideoPage', unreadable)
  await app.shows('暂无视频')
  // `splice(0)` empties the list while it is checked, so the expected error doesn't stay among the
  // app's errors.
  expect(app.errors.splice(0)).toEqual([expect.stringContaining('videoId')])
  await app.back()

  await app.openRoute('/QorViedoPage', { videoUrl: `${sandbox.url}/missing.mp4` })
  await app.shows('视频加载失败')
  await expect(app.button('播放')).toBeVisible()
  await app.button('返回').tap()
  await expect(player.video).toHaveCount(0)
})

test('a video opens however slowly it comes, and may be asked for again or left', async ({
  app,
  sandbox,
  school,
}) => {
  const slow = await openSlowServer('fractions_HD')
  // Installed before the app starts, so that the timers the app sets can be moved forward by the
  // test.
  await app.page.clock.install()
  await app.start()
  const player = new Player(app)
  await app.openRoute('/QorViedoPage', { videoUrl: slow.url })
  await expect.poll(slow.timesAsked).toBe(1)
  // After 31 seconds of the page's time the player offers to load again but hasn't given up: the
  // rest of the first answer still makes the video play.
  await app.page.clock.fastForward(31_000)
  await app.shows('视频加载中')
  await expect(app.button('重新加载')).toBeVisible()
  slow.sendRest()
  await player.plays('fractions_HD')
  // The player didn't ask a second time on its own.
  expect(slow.timesAsked()).toBe(1)
  await app.back()
  await slow.close()

  // the file's server has gone, and the one that gives the leave to play answers
  await app.page.route('**/clips/**', (route) => route.abort('connectionrefused'))
  await openAnswerVideos(app, sandbox, ['fractions', 'roots'])
  await app.shows('视频加载失败')
  // The block is lifted before the retry, which then reaches the file.
  await app.page.unroute('**/clips/**')
  await app.button('重新加载').tap()
  await player.plays('fractions_HD')

  // Keeps the player waiting for its leave, so that it can be left in the middle of loading.
  const leave = await school.hold('holidayvideo/playauth')
  await player.row('增根与验根').tap()
  await leave.reached()
  await expect(app.screen.getByRole('img', { name: '加载中' })).toBeVisible()
  const { x = 0, y = 0 } = (await app.screen.getByLabel('返回').boundingBox()) ?? {}
  // A tap at a point of the screen, 20 pixels into the button, goes out without the waits of a tap
  // on a locator.
  await app.page.touchscreen.tap(x + 20, y + 20)
  await expect(player.video).toHaveCount(0)
  // The answer comes only after the page was left, and must find nothing to start.
  await leave.release()
})

test.describe('in a wide window', () => {
  test.use({ size: tablet, mode: 'dev' })

  test('the general player follows the finger', async ({ app, sandbox, page }) => {
    await app.start()
    const videoUrl = clipAddress(sandbox.state.storage, sandbox.url, 'long')
    await app.openRoute('/QorViedoPage', { videoUrl })
    const player = new Player(app)
    await player.plays('long')
    await player.thumb.hover()
    const { y = 0 } = (await player.thumb.boundingBox()) ?? {}
    await page.mouse.down()
    // The drag goes along the height of the thumb. While it lasts the video is paused, and letting
    // go plays it on.
    await page.mouse.move(640, y, { steps: 5 })
    await expect(app.button('播放')).toBeVisible()
    await page.mouse.up()
    await player.plays('long')
    // The thumb's top plus 16 hits the bar itself, and a click there jumps straight to that place.
    await page.mouse.click(1000, y + 16)
    await expect(app.screen.getByRole('timer')).toHaveText(/^00:0[56]/)

    // Away from the controls, a press that is held doubles the speed, and its release brings back
    // 1.
    await page.mouse.move(400, 300)
    await page.mouse.down()
    await app.shows('2.0x 快进中')
    await player.plays('long', 2)
    await page.mouse.up()
    await player.plays('long', 1)
    await expect(player.thumb).toBeVisible()

    const { seconds } = await player.facts()
    await page.mouse.down()
    // From x 400 to 100: a drag to the left goes back in the video, here by more than 20 seconds.
    await page.mouse.move(100, 300, { steps: 20 })
    await page.mouse.up()
    await expect.poll(async () => (await player.facts()).seconds).toBeLessThan(seconds - 20)

    await page.mouse.down()
    // The pointer is still at 100, 300, so this drag goes straight down near the left edge, which
    // changes the brightness and not the position.
    await page.mouse.move(100, 600, { steps: 20 })
    await expect(app.screen.getByRole('progressbar', { name: '亮度' })).toBeVisible()
    await page.mouse.up()
    // The brightness lies as a filter on the frame around the app, so leaving the player has to
    // take it off again.
    await expect(page.locator('iframe')).toHaveCSS('filter', /brightness/)
    await expect(player.thumb).toBeVisible()
    // A tap may also bring the controls back, so it is repeated until they are hidden.
    await expect(async () => {
      await page.touchscreen.tap(400, 300)
      await expect(player.thumb).toBeHidden({ timeout: 1000 })
    }).toPass()
    await app.back()
    await expect(page.locator('iframe')).toHaveCSS('filter', 'none')
  })
})
