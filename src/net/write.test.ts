import { beforeEach, expect, test, vi } from 'vitest'
import { kind } from '../json/qor_model'
import { ZVToast } from '../kit/feedback/zv_toast'
import { FakeServer } from '../testing/fake_server'
import { settle } from '../testing/settle'
import { toasts } from '../testing/toasts'
import { body, query } from './qor_sender'
import { ask } from './ask'
import { creationsIn, type Truth, write } from './write'

let server: FakeServer
let truth: Truth
const send = (text: string) =>
  write(body('POST', 'send', { text }), kind.text, { isDone: async () => truth })

beforeEach(() => {
  vi.unstubAllGlobals()
  server = new FakeServer()
  server.cut('send')
})

test.each([
  ['has done it', true, 'done', []],
  ['has not done it', false, 'failed', ['请检查您的网络连接']],
  ['can not be asked', undefined, 'failed', ['可能已提交，请刷新后确认']],
] as const)('the reply is lost, and the server %s', async (text, isDone, status, told) => {
  truth = isDone
  expect((await send(text)).status).toBe(status)
  expect(toasts()).toEqual(told)
})

test('what may have been done is looked up before it is sent again', async () => {
  truth = undefined
  await send('c')
  await send('c')
  expect(server.requests('send')).toHaveLength(1)
  server.reply('send', 'new')
  truth = false
  expect(await send('c')).toEqual({ status: 'done', value: 'new' })
  expect(await send('d')).toEqual({ status: 'done', value: 'new' })
})

test('what arrives late is not sent again', async () => {
  truth = false
  await send('e')
  truth = true
  expect(await send('e')).toEqual({ status: 'done', value: undefined })
  expect(server.requests('send')).toHaveLength(1)
})

test('where the server can not tell, another try is sent', async () => {
  truth = 'unclear'
  await send('f')
  expect(toasts()).toEqual(['可能已提交，请刷新后确认'])
  server.reply('send', 'new')
  expect(await send('f')).toEqual({ status: 'done', value: 'new' })
})

test.each([
  ['a refusal', () => server.refuse('send', 'NO', '不可以'), ['不可以']],
  ['data of another shape', () => server.reply('send', { a: 1 }), ['可能已提交，请刷新后确认']],
] as const)('%s needs no truth, or has none', async (_, prepare, told) => {
  prepare()
  const answer = await write(query('POST', 'send'), kind.text)
  expect([answer.status, toasts()]).toEqual(['failed', told])
})

test('what can be repeated is sent once more before the user hears of it', async () => {
  server.replyRaw('send', () => {
    server.reply('send', 'again')
    throw new TypeError('Failed to fetch')
  })
  const answer = await write(query('PUT', 'send'), kind.text, { isRepeatable: true })
  expect([answer, toasts()]).toEqual([{ status: 'done', value: 'again' }, []])
})

test('a second try without a network leaves open whether the first was carried out', async () => {
  server.replyRaw('send', () => {
    vi.stubGlobal('navigator', { onLine: false })
    throw new TypeError('Failed to fetch')
  })
  const answer = await write(query('PUT', 'send'), kind.text, { isRepeatable: true })
  expect([answer.status, toasts()]).toEqual(['failed', ['可能已提交，请刷新后确认']])
})

test('an equal thing that was there before is not taken for the new one', async () => {
  server.reply('list', ['a', 'b'])
  const isCreated = creationsIn(() => ask(query('GET', 'list'), kind.list(kind.text)))
  expect(await isCreated((one) => one === 'a')).toBe(false)
  server.reply('list', ['a', 'b', 'a'])
  expect(await isCreated((one) => one === 'a')).toBe(true)
  server.cut('list')
  expect(await isCreated((one) => one === 'a')).toBe(undefined)
  const isCreatedNow = creationsIn(() => ask(query('GET', 'list'), kind.list(kind.text)))
  await settle()
  server.reply('list', ['a'])
  expect(await Promise.all(['a', 'c'].map((text) => isCreatedNow((one) => one === text)))).toEqual([
    'unclear',
    false,
  ])
})

test('a success takes away what was said before it, as soon as that could be read', async () => {
  vi.useFakeTimers()
  ZVToast.show('请选择班级')
  server.reply('send', 'new')
  await send('g')
  await settle(1100)
  expect(toasts()).toEqual(['请选择班级'])
  await settle(100)
  expect(toasts()).toEqual([])
  vi.useRealTimers()
})
