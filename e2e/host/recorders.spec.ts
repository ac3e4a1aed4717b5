import type { JSHandle } from '@playwright/test'
import { QorAudioConfig } from '../../src/common/sound/qor_audio_config'
import type { Host } from '../../src/host/host'
import { expect, mediaFlags, tablet, test } from '../fixtures'
import type { App } from '../pages/app'
import { hostOf } from './host_of'

test.use({ size: tablet, browserFlags: [...mediaFlags.camera, ...mediaFlags.tabCapture] })

declare const window: Window & { tracks: MediaStreamTrack[] }

/** The host of an app whose every track is noted. */
async function watchedHost(app: App): Promise<JSHandle<Host>> {
  await app.page.addInitScript(() => {
    window.tracks = []
    for (const name of ['getUserMedia', 'getDisplayMedia'] as const) {
      const ask = navigator.mediaDevices[name].bind(navigator.mediaDevices)
      navigator.mediaDevices[name] = async (wish?: DisplayMediaStreamOptions) => {
        const stream = await ask(wish)
        window.tracks.push(...stream.getTracks())
        return stream
      }
    }
  })
  await app.open()
  return hostOf(app)
}

const liveTracks = (host: JSHandle<Host>) =>
  host.evaluate(() => window.tracks.filter((track) => track.readyState === 'live').length)

/** What a player finds in the file. `top` is the colour at the top of a film's last picture. */
function inspect(host: JSHandle<Host>, path: string) {
  return host.evaluate(async ({ files }, file) => {
    const content = await files.read(file)
    const head = new Uint8Array(await content.slice(0, 8).arrayBuffer())
    const sound = await new OfflineAudioContext(1, 1, 48_000).decodeAudioData(
      await content.arrayBuffer(),
    )
    const player = document.createElement('video')
    const event = (name: string) =>
      new Promise((resolve, reject) => {
        player.addEventListener(name, resolve)
        player.addEventListener('error', () => reject(new Error(player.error?.message)))
      })
    player.src = await files.address(file, new AbortController().signal)
    await event('loadedmetadata')
    const { duration, videoWidth, videoHeight } = player
    await Promise.all([event('ended'), player.play()])
    const pen = new OffscreenCanvas(3, 3).getContext('2d')
    pen?.drawImage(player, 0, 0, 3, 3)
    return {
      head: String.fromCharCode(...head),
      duration,
      isHeard: sound.getChannelData(0).some((sample) => Math.abs(sample) > 0.01),
      width: videoWidth,
      shape: videoWidth / videoHeight,
      top: [...(pen?.getImageData(1, 0, 1, 1).data ?? [])],
    }
  }, path)
}

test('three seconds of voice become an MP3 of that length', async ({ app }) => {
  const host = await watchedHost(app)
  const path = '/storage/voice/1.mp3'
  const format = QorAudioConfig.defaultConfig
  const start = () =>
    host.evaluate(
      ({ audioRecord }, to) => audioRecord.invoke('startRecord', [to.format, to.path]),
      { format, path },
    )
  const stop = () => host.evaluate(({ audioRecord }) => audioRecord.invoke('stopRecord'))

  expect(await start()).toBe(true)
  const began = Date.now()
  expect(await start()).toBe(false)
  await app.page.waitForTimeout(3000)
  const seconds = (Date.now() - began) / 1000
  expect(await stop()).toBe(path)
  const file = await inspect(host, path)
  expect(file).toMatchObject({ head: expect.stringMatching(/^\xff\xfb/), isHeard: true })
  expect(Math.abs(file.duration - seconds)).toBeLessThan(0.75)
  expect(await stop()).toBeUndefined()

  // a stop that overtakes the start, and a microphone that is pulled out
  await Promise.all([start(), stop()])
  expect(await liveTracks(host)).toBe(0)
  await start()
  await host.evaluate(
    ({ audioRecord }) =>
      new Promise((heard) => {
        audioRecord.on('onAudioError', heard, new AbortController().signal)
        window.tracks.at(-1)?.dispatchEvent(new Event('ended'))
      }),
  )
  await app.deviceRefuses('recordedFile')
  expect(await stop()).toBeUndefined()
  await app.deviceRefuses('recording')
  expect(await start()).toBe(false)
  expect(await liveTracks(host)).toBe(0)
})

test('three seconds of the screen become an MP4 with sound, through a resize', async ({ app }) => {
  const host = await watchedHost(app)
  const path = '/storage/films/1.mp4'
  const start = () =>
    host.evaluate(({ screenRecord }, to) => screenRecord.invoke('startRecord', to), path)
  const stop = () => host.evaluate(({ screenRecord }) => screenRecord.invoke('stopRecord'))

  // only the app's frame is filmed, not the page around it
  await app.page.addStyleTag({ content: 'body iframe { width: 50%; height: 25cqw }' })
  expect(await start()).toBe(true)
  const began = Date.now()
  await app.page.waitForTimeout(1000)
  await app.page.setViewportSize({ width: 1000, height: 700 })
  await host.evaluate(() => {
    const cover = document.body.appendChild(document.createElement('div'))
    cover.style.cssText = 'position: fixed; inset: 0; z-index: 99999; background: red'
  })
  await app.page.waitForTimeout(2000)
  const seconds = (Date.now() - began) / 1000
  expect(await stop()).toBe(path)
  const film = await inspect(host, path)
  expect(film).toMatchObject({ head: expect.stringMatching(/ftyp$/), isHeard: true })
  expect(Math.abs(film.duration - seconds)).toBeLessThan(1)
  expect(film.shape).toBeCloseTo(2, 1)
  expect(film.top.map((part) => part > 128)).toEqual([true, false, false, true])

  await app.deviceRefuses('quickStop')
  await start()
  const stopping = stop()
  await expect.poll(() => liveTracks(host)).toBe(0)
  expect(await Promise.race([stopping, Promise.resolve('under way')])).toBe('under way')
  await stopping
})

test('the film of an app that is turned in a narrow window stands upright', async ({ app }) => {
  const host = await watchedHost(app)
  await app.page.setViewportSize({ width: 400, height: 800 })
  const path = await host.evaluate(async ({ display, screenRecord }) => {
    await display.setOrientation('landscape')
    const cover = document.body.appendChild(document.createElement('div'))
    cover.style.cssText =
      'position: fixed; inset: 0; z-index: 99999; background: linear-gradient(red 50%, blue 0)'
    await screenRecord.invoke('startRecord', '/storage/films/2.mp4')
    await new Promise((resolve) => setTimeout(resolve, 2000))
    return screenRecord.invoke('stopRecord')
  })
  const film = await inspect(host, path ?? '')
  expect(film.duration).toBeGreaterThan(1)
  expect(film.width).toBe(800)
  expect(film.shape).toBeCloseTo(2, 1)
  expect(film.top.map((part) => part > 128)).toEqual([true, false, false, true])
})
