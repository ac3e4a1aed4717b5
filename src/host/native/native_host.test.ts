/*
 * Drives `NativeHost` over a fake port and checks the JSON texts in both directions. Calls go out
 * with an id, and a text with that id settles the call; a text that names a channel and method is
 * a call from the host. Each test gets a new port and host, so its ids start at 1.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { screenLife } from '../../testing/screen_life'
import { NativeHost } from './native_host'
import type { NativePort } from './native_link'

/** Plays the native side: it keeps the texts that arrive and sends what a test tells it to. */
class FakePort implements NativePort {
  onmessage: NativePort['onmessage'] = null
  readonly received: string[] = []
  postMessage = (text: string) => void this.received.push(text)
  send = (text: string) => this.onmessage?.({ data: text })
}

let port: FakePort
let host: NativeHost
beforeEach(() => {
  port = new FakePort()
  host = new NativeHost(port)
})

test('a call names its channel, and its own answer completes it', async () => {
  const flag = host.preferences.get('QorPolicyFlag')
  // This number is 2^53 + 1, which a plain number would round to 9007199254740992. The bigint has
  // to reach the text with all its digits, and without quotes.
  const update = host.commonChannel.invoke('updateUserInfo', { userId: 9007199254740993n })
  expect(port.received).toEqual([
    '{"id":1,"channel":"device","method":"preferences.get","argument":{"key":"QorPolicyFlag"}}',
    '{"id":2,"channel":"QorCommonMethodChannel","method":"updateUserInfo","argument":{"userId":9007199254740993}}',
  ])
  // An unknown id is ignored, the answers may come in another order than the calls, and a second
  // answer to id 1 changes nothing.
  port.send('{"id":99,"answer":"nobody asked"}')
  port.send('{"id":2}')
  port.send('{"id":1,"answer":true}')
  port.send('{"id":1,"answer":false}')
  expect([await flag, await update]).toEqual([true, undefined])
})

test('an absent value may come as null; an error rejects the call', async () => {
  const secret = host.secureStorage.get('token')
  const opened = host.commonChannel.invoke('showActivity', { filePath: '/a.pdf' })
  // An `error` of null counts as none, so this call completes instead of rejecting.
  port.send('{"id":1,"answer":null,"error":null}')
  port.send('{"id":2,"error":"No app opens this file."}')
  expect(await secret).toBeUndefined()
  await expect(opened).rejects.toThrow('No app opens this file.')
})

test('calls from the host reach the one back key listener and the handlers of the app', () => {
  const heard: unknown[] = []
  // No listener is set yet, so this key press is not heard, nor is it kept for the listeners that
  // follow.
  port.send('{"channel":"device","method":"backKey"}')
  host.onBackKey(() => heard.push('replaced'))
  host.onBackKey(() => heard.push('back'))
  host.commonChannel.on('homeworkInfo', (info) => heard.push(info), screenLife().signal)
  // With a null id the text still counts as a call from the host, not as an answer.
  port.send('{"id":null,"channel":"device","method":"backKey"}')
  port.send('{"channel":"QorCommonMethodChannel","method":"homeworkInfo","argument":{"a":1}}')
  port.send('{"channel":"of a later host","method":"news"}')
  expect(heard).toEqual(['back', { a: 1 }])
})

test('a download reports its own progress until it ends', async () => {
  const heard: unknown[] = []
  const path = host.packages.download('https://school.example/app', 'v2.apk', (...progress) =>
    heard.push(progress),
  )
  // `size` is a raw piece of JSON, so a test can leave `total` out or send it as null.
  const progress = (fileName: string, size: string) =>
    port.send(
      `{"channel":"device","method":"downloadProgress","argument":{"fileName":"${fileName}",${size}}}`,
    )
  progress('v2.apk', '"received":5,"total":null')
  // This belongs to another file name, so the listener for `v2.apk` must not hear of it.
  progress('v1.apk', '"received":7')
  progress('v2.apk', '"received":9,"total":10')
  port.send('{"id":1,"answer":"/cache/v2.apk"}')
  expect(await path).toBe('/cache/v2.apk')
  // The download has been answered, so this last report must not be heard any more.
  progress('v2.apk', '"received":10,"total":10')
  expect(heard).toEqual([
    [5, undefined],
    [9, 10],
  ])
})

test('a file download is cancelled by its run; the display stays on until the last wish ends', async () => {
  const [download, first, second] = [screenLife(), screenLife(), screenLife()]
  const ended = host.files.download('https://a.test/a', '/a', { signal: download.signal })
  // The run's id is random, so the test has to take it from the text of the download call, which
  // must be the first to arrive.
  await vi.waitUntil(() => port.received.length > 0)
  download.abort()
  port.send('{"id":1,"error":"cancelled"}')
  await expect(ended).rejects.toThrow('cancelled')
  for (const { signal } of [first, second]) await host.playback.keepAwake(signal)
  first.abort()
  // These are the download, its cancel and a single wish to stay on: neither the second
  // `keepAwake` nor the end of the first sends anything. Only when the second ends does `on:
  // false` follow as the fourth.
  expect(port.received).toHaveLength(3)
  second.abort()
  const [begun, ...later] = port.received.map((text) => JSON.parse(text).argument)
  expect(later).toEqual([{ run: begun.run }, { on: true }, { on: false }])
})
