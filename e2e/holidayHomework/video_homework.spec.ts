/*
 * Tests the player in a homework, over a web page and with videos handed over by a route. The
 * checks combine what the player reports with the requests that the sandbox has received. The last
 * test also plays the host's part, putting a file on the device and passing it to the upload
 * channel.
 */
import { readFile } from 'node:fs/promises'
import { kind, qorModel } from '../../src/json/qor_model'
import { expect, tablet, test } from '../fixtures'
import { tapTopicEntry } from '../pages/holiday_lists'
import { fiveVideos, Player, startAtVideoHomework } from '../pages/player'
import { tap } from '../pages/touch'
import { openTrialPage } from '../pages/web_page'

test('a homework is watched, logged, and taken up at the same place', async ({ app, school }) => {
  const player = await startAtVideoHomework(app)
  await player.plays('fractions_LD')
  await player.row('课堂实录').tap()
  await app.shows('该视频正在处理中，暂不能播放，请稍后再试')
  await player.row('专题总复习').tap()
  await player.plays('long')
  await player.jumpTo(100)

  await app.button('全部公告').tap()
  await expect(app.screen.getByRole('article')).toHaveCount(3)
  await app.button('图片2').tap()
  await app.shows('2/2')
  await app.back()
  await app.alert('公告').getByLabel('关闭').tap()
  // From second 100 the video has to play on behind the notices and the picture, which takes more
  // than 6.5 seconds; hence the long timeout.
  await expect
    .poll(async () => (await player.facts()).seconds, { timeout: 20_000 })
    .toBeGreaterThan(106.5)
  await app.back()
  // A precision of -2 allows a difference below 10² / 2 = 50, so a place between 70 and 170
  // passes, while one near the start fails.
  await expect
    .poll(async () => (await school.requests('playlog')).at(-1)?.params)
    .toMatchObject({ lastPlayPointSec: expect.closeTo(120, -2) })
  // The first entry of the log is sent before there is an id to continue.
  expect((await school.requests('playlog'))[0]).toMatchObject({
    code: 'SUCCESS',
    params: { playLogId: null },
  })

  // The old player must be gone, or the checks after reopening could be met by it. It was left
  // beyond 106.5, so 106 also allows for a place kept in whole seconds.
  await expect(player.video).toHaveCount(0)
  await tapTopicEntry(app, fiveVideos, '观看视频')
  await player.plays('long')
  expect((await player.facts()).seconds).toBeGreaterThanOrEqual(106)
})

test('a web page plays a video over the whole screen, and is there again', async ({ app }) => {
  await app.start()
  const page = await openTrialPage(app)
  await tap(page, '题目讲解')
  const player = new Player(app)
  await player.plays('long')
  await expect(app.page.locator('.landscape')).toBeVisible()
  await expect(app.button('列表')).toBeVisible()
  await app.back()
  await expect(player.video).toHaveCount(0)
  // Going back must also undo the landscape view. The web page below is still there, as it takes
  // the next tap.
  await expect(app.page.locator('.landscape')).toHaveCount(0)
  await tap(page, '播放视频')
  await player.plays('pythagoras')
})

test.describe('in a wide window', () => {
  test.use({ size: tablet, profile: 'disk' })

  test('an upload plays once the host has delivered its file', async ({ app, school }) => {
    const { text } = kind
    const Upload = qorModel({
      videoId: text,
      uploadAuth: text,
      uploadAddress: text,
      requestId: text,
    })
    const file = { filename: '讲解.mp4', title: '讲解', hideUploadUserName: false }
    const path = 'holidayvideo/common/aliyun/vod/createupload'
    const upload = Upload(await school.call('teacher', 'PUT', path, file))
    // Two entries with one video id, so that the list has a row to tap later.
    const resultDic = ['讲解', '补充'].map((title) => ({ title, videoId: upload.videoId }))
    await app.start()
    await app.openRoute('/VideoPlayPage', { navTitle: '答疑', resultDic, currentVideoIndex: 0 })
    // The id exists, but no file has been delivered for it yet.
    await app.shows('该视频正在处理中，暂不能播放，请稍后再试')

    // A plain array of numbers can be handed into the page, where the bytes are put together
    // again.
    const bytes = [...(await readFile('sandbox/videos/clips/roots_LD.mp4'))]
    const inside = await app.inside()
    const deliver = (uploadAuth: string) =>
      inside.evaluate(
        async ({ host }, { content, ...call }) => {
          // The file must be written first, as the call to the channel names only its path.
          await host().files.write(call.filePath, new Blob([new Uint8Array(content)]))
          await host().commonChannel.invoke('ossUploadVideo', call)
        },
        { ...upload, uploadAuth, filePath: '/temporary/a.mp4', content: bytes },
      )
    // A refused upload must leave things so that the same file can be delivered with the right
    // authorisation.
    await expect(deliver('wrong')).rejects.toThrow('403')
    await deliver(upload.uploadAuth)
    const player = new Player(app)
    await player.row('讲解').tap()
    await player.plays(upload.videoId)
    await app.back()
    await expect(player.video).toHaveCount(0)
  })
})
