/*
 * Tests playing and recording on the sound trial page by what the media elements really do, not
 * only by the marks on screen. Before each test a script wraps `play` so that played elements
 * gather in a set on the window, and `hears` polls that set for the ones now running. The tests
 * then check that a new sound silences the former one, that leaving the page ends the sound, and
 * that a new recording can be played.
 */
import { expect, mediaFlags, test } from '../fixtures'
import type { App } from '../pages/app'
import { openSounds } from './open_sounds'

test.use({ mode: 'dev', browserFlags: mediaFlags.camera })

declare const window: Window & { played: Set<HTMLMediaElement> }

test.beforeEach(async ({ app, sandbox }) => {
  // An init script runs only in documents loaded after it was added, so it has to come before the
  // page is opened.
  await app.page.addInitScript(`window.played = new Set()
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () { played.add(this); return play.call(this) }`)
  await openSounds(app, sandbox)
})

const row = (app: App, name: string) => app.screen.getByRole('group', { name, exact: true })
const press = (app: App, name: string, mark: '播放' | '暂停') =>
  row(app, name).getByAltText(mark).tap()

/** Waits until just these sounds can be heard, by their lengths. */
async function hears(app: App, ...lengths: number[]): Promise<void> {
  const inside = await app.inside()
  const heard = () =>
    inside.evaluate(() =>
      [...window.played]
        .filter((sound) => !sound.paused && sound.currentTime > 0)
        .map((sound) => Math.floor(sound.duration)),
    )
  // Lengths are whole seconds, rounded down, in the order in which the elements were first played.
  // Called without lengths, this waits for silence.
  await expect.poll(heard).toEqual(lengths)
}

test('voice messages play one at a time, and learn their lengths', async ({ app }) => {
  await expect(row(app, '回答')).toHaveText('')
  await press(app, '提问', '播放')
  await hears(app, 75)
  // The row counts down while it plays: anything from 01:14 to 01:00 will do, but not the full
  // 01:15, which returns once another message takes over.
  await expect(row(app, '提问')).toHaveText(/01:(1[0-4]|0\d)/)
  await press(app, '回答', '播放')
  await app.shows('3秒')
  await expect(row(app, '提问')).toHaveText('01:15')
  await expect(row(app, '回答').getByAltText('播放')).toBeVisible()
  await expect(row(app, '回答')).toHaveText('00:03')

  await press(app, '旧留言', '播放')
  await expect(app.screen.getByAltText('暂停')).toHaveCount(0)
  await press(app, '提问', '播放')
  await hears(app, 75)
  await app.back()
  await hears(app)
})

test('audio cells yield to each other and to a video', async ({ app }) => {
  await app.shows('02:05', '00:59')
  await press(app, '范读', '播放')
  await hears(app, 59)
  // a touch in the middle of a paused cell's slider plays from there
  await row(app, '听力').getByRole('slider').tap()
  await hears(app, 125)
  // Half of 125 seconds is 62.5, so about 01:02 remains. The pattern takes 01:04 down to 00:50 to
  // leave time for the checks before it.
  await expect(row(app, '听力')).toHaveText(/01:0[0-4]|00:5\d/)
  await press(app, '听力', '暂停')
  // The slider holds the position and the row shows the rest: 125 - 61 = 64 seconds, or 01:04.
  await row(app, '听力').getByRole('slider').fill('61')
  await expect(row(app, '听力')).toHaveText('01:04')
  await press(app, '丢失', '播放')
  await app.shows('音频加载失败')
  await expect(app.screen.getByAltText('暂停')).toHaveCount(0)

  await press(app, '听力', '播放')
  await hears(app, 125)
  await app.button('播放视频').tap()
  await app.isAt('/QorViedoPage')
  await hears(app)
})

test('a voice comment is recorded in the sheet, and played', async ({ app }) => {
  await app.deviceRefuses('microphone')
  await app.button('录制语音').tap()
  await app.button('点击录音').tap()
  await app.alert('应用麦克风权限未开启').getByRole('button', { name: '取消' }).tap()
  // Called without a device, this lifts the refusal, so the same button can now start a recording.
  await app.deviceRefuses()
  await app.button('点击录音').tap()
  // Waits for at least two seconds of sound before the sheet is closed.
  await app.screen.getByRole('button', { name: /结束录音 00:0[2-9]/ }).waitFor()
  await app.button('关闭').tap()
  await app.button('再想想').tap()
  await app.back()
  await expect(app.screen.getByRole('dialog')).toHaveCount(0)

  const seconds = Number((await row(app, '我的录音').innerText()).slice(-2))
  await press(app, '我的录音', '播放')
  // A precision of -0.5 allows a difference below 10^0.5 / 2, about 1.58, so the shown and the
  // real length may round to neighbouring seconds. The cast lets the matcher stand in for a
  // number.
  await hears(app, expect.closeTo(seconds, -0.5) as unknown as number)
})
