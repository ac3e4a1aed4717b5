import { beforeEach, expect, test, vi } from 'vitest'
import { settle } from '../../testing/settle'
import { body } from '../qor_sender'
import { ZVNetConfig } from '../zv_net_config'
import { zvNetExchange } from './zv_net_exchange'

const failed = () => Promise.reject(new TypeError('Failed to fetch'))
const secrets = { ...body('POST', 'login?phone=1', { password: 'p' }), header: { AuthToken: 't' } }

beforeEach(() => {
  ZVNetConfig.instance.hostList = ['https://school.test/api/']
  vi.stubGlobal('location', new URL('https://app.test/app.html'))
})

test.each<[string, (init: RequestInit) => Promise<Response>]>([
  ['answered with the status 403', async () => new Response('', { status: 403 })],
  ['answered with something else', async () => new Response('<html>')],
  ['the server was not reached', failed],
  ['no answer in time', () => Promise.reject(new DOMException('', 'TimeoutError'))],
  [
    'without CORS headers that allow https://app.test',
    async ({ mode }) => (mode === 'no-cors' ? new Response() : failed()),
  ],
])('the console says "%s", and nothing of what was sent', async (reason, serve) => {
  const log = vi.spyOn(console, 'info').mockReturnValue()
  vi.stubGlobal('fetch', (_: string, init: RequestInit) => serve(init))
  expect(await zvNetExchange(secrets)).toMatchObject({ code: '-9999', msg: '请检查您的网络连接' })
  await settle()
  expect(log.mock.calls).toEqual([[expect.stringContaining(reason)]])
  expect(log.mock.lastCall?.[0]).toMatch(/^POST https:\/\/school.test\/api\/login: /)
})

test('without a network nothing goes out, and the console says so', async () => {
  const log = vi.spyOn(console, 'info').mockReturnValue()
  vi.stubGlobal('navigator', { onLine: false })
  await zvNetExchange(secrets)
  vi.unstubAllGlobals()
  expect(log.mock.lastCall?.[0]).toContain('the device has no network')
})
