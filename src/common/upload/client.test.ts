/*
 * Runs `Client` with a real `Auth` against a played request and a clock that the tests move. Each
 * test starts an upload, takes the request from `FakeRequest.last` and ends it by hand, which
 * settles the promise of `putObject`. The storage's time, once learnt, outlives a test: the fixed
 * signature needs a lag of 0, so its test has to come before those of the clock.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { Auth } from './auth'
import { Client } from './client'

const auth = new Auth({ accessKeyId: 'key', accessKeySecret: 'secret', securityToken: 'token+1' })
const place = { bucket: 'lumora', endpoint: 'oss.school.test', customDomain: '' }

/** A request as the browser offers it; the test plays the network. */
class FakeRequest extends EventTarget {
  static last: FakeRequest
  readonly upload = new EventTarget()
  readonly headers: Record<string, string> = {}
  url = ''
  status = 0
  responseURL = ''
  responseText = ''

  constructor() {
    super()
    FakeRequest.last = this
  }

  open = (_verb: string, url: string) => void (this.url = url)
  setRequestHeader = (name: string, value: string) => void (this.headers[name] = value)
  send = () => {}
  /**
   * Status 0 and `loadend`, so a given-up upload settles as undefined.
   */
  abort = () => this.end(0)

  end(status: number, text = ''): void {
    Object.assign(this, { status, responseText: text })
    this.dispatchEvent(new Event('loadend'))
  }
}

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2026, 6, 9, 3, 4, 5) })
  vi.stubGlobal('XMLHttpRequest', FakeRequest)
})

test('the address is encoded and the plain key is signed', async () => {
  const stored = new Client(place, auth).putObject(new Blob(), '考试 2026/a b.json')
  // A Blob needs no reading first, so the request exists as soon as `putObject` returns.
  const { url, headers } = FakeRequest.last
  expect(url).toBe('https://lumora.oss.school.test/%E8%80%83%E8%AF%95%202026/a%20b.json')
  // made with openssl
  expect(headers['Authorization']).toBe('OSS key:8XuAZQSVQQQMMOWMyvG75Q96nDY=')
  FakeRequest.last.end(200)
  expect(await stored).toBe(url)
})

test('an upload that stands still has failed, one that moves has not', async () => {
  const client = new Client({ ...place, customDomain: 'https://files.school.test' }, auth)
  const stored = client.putObject(new Blob(), 'a.unknown')
  const request = FakeRequest.last
  expect(request.url).toBe('https://files.school.test/a.unknown')
  expect(request.headers['content-type']).toBe('application/octet-stream')
  // 125 seconds in all, far beyond the 30 allowed, but each progress starts the wait anew.
  for (let step = 0; step < 5; step++) {
    vi.advanceTimersByTime(25_000)
    request.upload.dispatchEvent(new Event('progress'))
  }
  const ended = vi.fn<() => void>()
  void stored.then(ended)
  // The async form lets promise callbacks run; without it, `ended` could be uncalled merely
  // because it had no turn yet.
  await vi.advanceTimersByTimeAsync(25_000)
  expect(ended).not.toHaveBeenCalled()
  // Now 35 seconds have passed since the last progress.
  vi.advanceTimersByTime(10_000)
  expect(await stored).toBeUndefined()
})

test.each([-50, 20])('a clock that is off by %i minutes costs one refusal', async (minutes) => {
  const client = new Client(place, auth)
  // For -50 the storage's clock shows 03:54:05 while the device's shows 03:04:05; for 20 it shows
  // 02:44:05.
  const now = Date.now() - minutes * 60_000
  const first = client.putObject(new Blob(), 'a.json')
  const refused = FakeRequest.last
  refused.end(403, `<Error><ServerTime>${new Date(now).toISOString()}</ServerTime></Error>`)
  await vi.advanceTimersByTimeAsync(0)
  expect(FakeRequest.last).not.toBe(refused)
  expect(FakeRequest.last.headers['x-oss-date']).toBe(new Date(now).toUTCString())
  // The second attempt is final: its refusal is not followed by a third request.
  FakeRequest.last.end(403, '<Error><Code>AccessDenied</Code></Error>')
  expect(await first).toBeUndefined()
  const second = client.putObject(new Blob(), 'b.json')
  expect(FakeRequest.last.headers['x-oss-date']).toBe(new Date(now).toUTCString())
  FakeRequest.last.end(200)
  expect(await second).toMatch(/b\.json$/)
})
