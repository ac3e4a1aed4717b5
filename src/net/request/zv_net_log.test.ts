/*
 * Checks what zvNetExchange replies and logs when a request gets no usable answer. `fetch`, the
 * console and some browser globals are replaced, so each case decides how the server behaves. The
 * second test depends on the order of its cases, because the exchange remembers whether a server
 * answered while the device called itself offline.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { settle } from '../../testing/settle'
import { body } from '../qor_sender'
import { ZVNetConfig } from '../zv_net_config'
import { zvNetExchange } from './zv_net_exchange'

const failed = () => Promise.reject(new TypeError('Failed to fetch'))
const late = () => Promise.reject(new DOMException('', 'TimeoutError'))
const answered = async () => Response.json({ code: 'SUCCESS' })
/**
 * Status and headers arrive, but the body fails: `fetch` resolves and `text()` rejects.
 */
const brokenOff = async () =>
  new Response(new ReadableStream({ start: (stream) => stream.error(new TypeError('')) }))
const secrets = { ...body('POST', 'login?phone=1', { password: 'p' }), header: { AuthToken: 't' } }

beforeEach(() => {
  ZVNetConfig.instance.hostList = ['https://school.test/api/']
  // Another origin than the API's, since reasonOf sends its no-cors probe only then.
  vi.stubGlobal('location', new URL('https://app.test/app.html'))
})

test.each<[string, (init: RequestInit) => Promise<Response>]>([
  ['answered with the status 403', async () => new Response('', { status: 403 })],
  ['answered with something else', async () => new Response('<html>')],
  ['the server was not reached', failed],
  ['no answer in time', late],
  [
    'without CORS headers that allow https://app.test',
    async ({ mode }) => (mode === 'no-cors' ? new Response() : failed()),
  ],
])('the console says "%s", and nothing of what was sent', async (reason, serve) => {
  const log = vi.spyOn(console, 'info').mockReturnValue()
  vi.stubGlobal('fetch', (_: string, init: RequestInit) => serve(init))
  expect(await zvNetExchange(secrets)).toMatchObject({ code: '-9999', msg: '请检查您的网络连接' })
  // The reply doesn't wait for the reason, so the log line comes later.
  await settle()
  expect(log.mock.calls).toEqual([[expect.stringContaining(reason)]])
  expect(log.mock.lastCall?.[0]).toMatch(/^POST https:\/\/school.test\/api\/login: /)
})

test('a device that calls itself offline asks all the same, and is believed until a server answers', async () => {
  const log = vi.spyOn(console, 'info').mockReturnValue()
  // The fourth failure is in doubt only because the third row was answered offline. The online
  // answer in the fifth row resets that, so the seventh is a plain failure again.
  const cases: [string, boolean, () => Promise<Response>, object][] = [
    ['no network', false, failed, { success: false }],
    ['no answer in time', false, late, { success: false, isUnknown: true }],
    ['a server on a cable', false, answered, { success: true }],
    ['its lost reply', false, failed, { success: false, isUnknown: true }],
    ['a network', true, answered, { success: true }],
    ['its lost reply', true, failed, { success: false, isUnknown: true }],
    ['no network again', false, failed, { success: false }],
    ['an answer that breaks off', false, brokenOff, { success: false, isUnknown: true }],
  ]
  for (const [name, onLine, serve, expected] of cases) {
    vi.stubGlobal('navigator', { onLine })
    vi.stubGlobal('fetch', serve)
    const { success, isUnknown } = await zvNetExchange(secrets)
    // An undefined isUnknown equals a missing one here.
    expect([name, { success, isUnknown }]).toEqual([name, expected])
  }
  vi.unstubAllGlobals()
  expect(log.mock.calls[0]?.[0]).toContain('the device has no network')
})
