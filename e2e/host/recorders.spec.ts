/*
 * Drives the host's sound and screen recorders directly, without the app's own buttons, and plays
 * the files to judge them. `watchedHost` wraps the request for a microphone before the app loads,
 * so that `liveTracks` can later tell whether one is still held. Each test first makes a good
 * recording of known length, or the refusals that come before it, and then goes on to starts and
 * stops that fail or overlap.
 */
import type { JSHandle } from '@playwright/test'
import { QorAudioConfig } from '../../src/common/sound/qor_audio_config'
import type { Host } from '../../src/host/host'
import { expect, mediaFlags, tablet, test } from '../fixtures'
import type { App } from '../pages/app'
import { hostOf } from './host_of'

test.use({ size: tablet, browserFlags: mediaFlags.camera })

declare const window: Window & { tracks: MediaStreamTrack[] }

/** The host of an app whose every microphone is noted. */
async function watchedHost(app: App): Promise<JSHandle<Host>> {
  await app.page.addInitScript(() => {
    window.tracks = []
    // Bound, because the browser's method throws when it is called without its object, and taken
    // before the next line replaces it.
    const ask = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
    navigator.mediaDevices.getUserMedia = async (wish) => {
      const stream = await ask(wish)
      window.tracks.push(...stream.getTracks())
      return stream
    }
  })
  await app.open()
  return hostOf(app)
}

/**
 * Ended tracks stay in the list, so only their state counts. Zero means that no microphone is
 * held.
 */
const liveTracks = (host: JSHandle<Host>) =>
  host.evaluate(() => window.tracks.filter((track) => track.readyState === 'live').length)

/** What a player finds in the file. `top` is the colour at the top of a film's last picture. */
function inspect(host: JSHandle<Host>, path: string) {
  return host.evaluate(async ({ files }, file) => {
    const content = await files.read(file)
    const head = new Uint8Array(await content.slice(0, 8).arrayBuffer())
    // The context is never rendered and may be as short as one sample; it is there to decode,
    // which works for the sound of a film too.
    const sound = await new OfflineAudioContext(1, 1, 48_000).decodeAudioData(
      await content.arrayBuffer(),
    )
    const player = document.createElement('video')
    // An error of the player rejects the promise, so a file that cannot be played fails at once
    // with the player's message instead of running into the time limit.
    const event = (name: string) =>
      new Promise((resolve, reject) => {
        player.addEventListener(name, resolve)
        player.addEventListener('error', () => reject(new Error(player.error?.message)))
      })
    player.src = await files.address(file, new AbortController().signal)
    // The listener is added in the same turn as the source above, before the browser can send the
    // event.
    await event('loadedmetadata')
    const { duration, videoWidth } = player
    // The wait for the end is set up before playing starts, so that even a very short file cannot
    // end unnoticed.
    await Promise.all([event('ended'), player.play()])
    // The whole picture is squeezed into 3 × 3 pixels, and the one read at (1, 0) is the middle of
    // the top row.
    const pen = new OffscreenCanvas(3, 3).getContext('2d')
    pen?.drawImage(player, 0, 0, 3, 3)
    return {
      head: String.fromCharCode(...head),
      duration,
      isHeard: sound.getChannelData(0).some((sample) => Math.abs(sample) > 0.01),
      width: videoWidth,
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
  // The clock starts once the recorder has answered, so it can differ a little from the length of
  // the file; the comparison below allows for 0.75 s.
  const began = Date.now()
  expect(await start()).toBe(false)
  await app.page.waitForTimeout(3000)
  const seconds = (Date.now() - began) / 1000
  expect(await stop()).toBe(path)
  const file = await inspect(host, path)
  // The file has to begin directly with an MP3 frame, with no tag before it.
  expect(file).toMatchObject({ head: expect.stringMatching(/^\xff\xfb/), isHeard: true })
  expect(Math.abs(file.duration - seconds)).toBeLessThan(0.75)
  expect(await stop()).toBeUndefined()

  // a stop that overtakes the start, and a microphone that is pulled out
  await Promise.all([start(), stop()])
  // However the two calls interleave, no microphone may stay on.
  expect(await liveTracks(host)).toBe(0)
  await start()
  await host.evaluate(
    ({ audioRecord }) =>
      new Promise((heard) => {
        // The listener is in place before the next line sends the event, or the promise would
        // never resolve.
        audioRecord.on('onAudioError', heard, new AbortController().signal)
        window.tracks.at(-1)?.dispatchEvent(new Event('ended'))
      }),
  )
  await app.deviceRefuses('recordedFile')
  // After the loss of the microphone there is no recording left to stop, so no path comes back.
  expect(await stop()).toBeUndefined()
  await app.deviceRefuses('recording')
  expect(await start()).toBe(false)
  // A start that fails must let go of a microphone that it has already got.
  expect(await liveTracks(host)).toBe(0)
})

test('three seconds of a page become an MP4 with sound, through a turn of the device', async ({
  app,
}) => {
  const host = await watchedHost(app)
  const path = '/storage/films/1.mp4'
  const start = () =>
    host.evaluate(({ screenRecord }, to) => screenRecord.invoke('startRecord', to), path)
  const stop = () => host.evaluate(({ screenRecord }) => screenRecord.invoke('stopRecord'))

  // nobody has said what to film
  expect(await start()).toBe(false)
  expect(await liveTracks(host)).toBe(0)
  // Without its worker the recorder cannot start. The same call succeeds once the route is gone,
  // so a failed start must leave nothing behind that blocks the next.
  await app.page.route('**/film_worker*', (route) => route.abort())
  await host.evaluate((device) =>
    device.films((pen) => {
      // The colour tells how the page stood when a picture was drawn: red after the turn to 700 ×
      // 1000.
      pen.fillStyle = innerWidth > innerHeight ? 'blue' : 'red'
      pen.fillRect(0, 0, pen.canvas.width, pen.canvas.height)
    }, new AbortController().signal),
  )
  expect(await start()).toBe(false)
  await app.page.unrouteAll()
  expect(await start()).toBe(true)
  const began = Date.now()
  expect(await start()).toBe(false)
  await app.page.waitForTimeout(1000)
  await app.page.setViewportSize({ width: 700, height: 1000 })
  await app.page.waitForTimeout(2000)
  const seconds = (Date.now() - began) / 1000
  expect(await stop()).toBe(path)
  const film = await inspect(host, path)
  // An MP4 begins with four bytes of length and then "ftyp", which makes eight. The film keeps its
  // width of 1280 although the page was turned.
  expect(film).toMatchObject({ head: expect.stringMatching(/ftyp$/), isHeard: true, width: 1280 })
  expect(Math.abs(film.duration - seconds)).toBeLessThan(1)
  // Red, green, blue and opacity of the last picture. Compression shifts colours, so each is only
  // compared with the middle of its range.
  expect(film.top.map((part) => part > 128)).toEqual([true, false, false, true])

  await app.deviceRefuses('quickStop')
  await start()
  const stopping = stop()
  await expect.poll(() => liveTracks(host)).toBe(0)
  // `race` takes the first promise in the list that has settled. "under way" can win only while
  // the stop is pending, so the microphone was released before the file was finished.
  expect(await Promise.race([stopping, Promise.resolve('under way')])).toBe('under way')
  await stopping
})
