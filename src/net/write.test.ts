/*
 * Runs `write` against a fake server and checks the status it returns together with the toasts
 * left on the screen, then tests the look-up helpers by themselves. `send` is cut before each
 * test, so a request loses its reply until the test sets another. The doubtful requests that
 * `write` remembers outlive a single test. They are keyed by session, path and parameters and
 * consulted only when `isDone` is given, so an equal request from an earlier test can matter to a
 * later one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { kind } from '../json/qor_model'
import { ZVToast } from '../kit/feedback/zv_toast'
import { QorUser } from '../model/qor_user'
import { FakeServer } from '../testing/fake_server'
import { settle } from '../testing/settle'
import { toasts } from '../testing/toasts'
import { body, query } from './qor_sender'
import { ask, done, type QorAnswer } from './ask'
import { compareWithNow, haveBecome, oneMore, type Truth, write } from './write'

/**
 * After a lost reply this leaves the same doubt as `done(undefined)`. At the next tap it differs,
 * because it alone holds the request back.
 */
const unreached = { status: 'failed', code: '', message: '', isUnreached: true } as const
const told = { network: '请检查您的网络连接', doubt: '可能已提交，请稍后确认' }

let server: FakeServer
/**
 * Read when the look-up runs, not when `send` is called, so a test sets it before sending.
 */
let truth: QorAnswer<Truth>
const send = (text: string) =>
  write(body('POST', 'send', { text }), kind.text, { isDone: async () => truth })

/** With a look-up of twelve seconds. */
async function sendSlowly(longest: number): Promise<string> {
  // Twelve seconds outlast the ten that `write` grants a look-up after a lost reply. The text is
  // the same at each call, so the second call meets the doubt left by the first.
  const answer = write(body('POST', 'send', { text: 'slow' }), kind.text, {
    isDone: () => new Promise((resolve) => setTimeout(resolve, 12_000, done(false))),
  })
  // The clock has to move before the answer is awaited: under fake timers the look-up would
  // otherwise never end.
  await settle(longest)
  return (await answer).status
}

const row = (id: number, isSo: boolean) => ({ id, isSo })
const readList = () => ask(query('GET', 'list'), kind.list(kind.text))

beforeEach(() => {
  vi.unstubAllGlobals()
  server = new FakeServer()
  server.cut('send')
})

test.each<[string, QorAnswer<Truth>, string, string[]]>([
  ['has done it', done(true), 'done', []],
  ['has not done it', done(false), 'failed', [told.network]],
  ['does not tell', done(undefined), 'failed', [told.doubt]],
  ['refuses to tell', { status: 'failed', code: 'NO', message: '' }, 'failed', [told.doubt]],
  ['can not be reached', unreached, 'failed', [told.doubt]],
])('the reply is lost, and the server %s', async (text, isDone, status, toast) => {
  // The case's name is sent as the text, which gives each row its own key among the doubtful
  // requests.
  truth = isDone
  expect((await send(text)).status).toBe(status)
  expect(toasts()).toEqual(toast)
})

// The number counts the requests of both taps: 1 means that the second was held back or found
// already done, 2 that it went out.
test.each<[string, () => QorAnswer<Truth>, number]>([
  ['has done it by now', () => done(true), 1],
  ['has not done it', () => done(false), 2],
  ['does not tell', () => done(undefined), 2],
  ['can not be reached', () => unreached, 1],
  [
    'sends what the look-up stumbles over',
    () => {
      // Thrown inside an async look-up, this becomes a rejection. `write` reports it and takes it
      // as no answer, so the request is sent again.
      throw new TypeError('no row')
    },
    2,
  ],
])('at the next tap the truth comes first: the server %s', async (_, isDone, times) => {
  vi.stubGlobal('reportError', () => {})
  QorUser.instance.initData()
  const tap = () => write(body('POST', 'send', {}), kind.text, { isDone: async () => isDone() })
  // Even a clear "not done" leaves the request doubtful, as it may still be on its way. That is
  // why the second tap looks again.
  truth = done(false)
  await write(body('POST', 'send', {}), kind.text, { isDone: async () => truth })
  server.reply('send', 'new')
  await tap()
  expect(server.requests('send')).toHaveLength(times)
})

test('a slow look-up holds the user for ten seconds, and the next tap for as long as it lasts', async () => {
  vi.useFakeTimers()
  // The cut request fails at once and the look-up is given up after ten seconds, so its "not done"
  // comes too late to be told.
  expect([await sendSlowly(10_000), toasts()]).toEqual(['failed', [told.doubt]])
  server.reply('send', 'new')
  // Before a repeated request the look-up has no limit. It ends after twelve seconds with "not
  // done", and only then does the second request go out.
  expect(await sendSlowly(12_000)).toBe('done')
  expect(server.requests('send')).toHaveLength(2)
  vi.useRealTimers()
})

test.each([
  ['a refusal', () => server.refuse('send', 'NO', '不可以'), ['不可以']],
  ['data of another shape', () => server.reply('send', { a: 1 }), [told.doubt]],
] as const)('%s needs no truth, or has none', async (_, prepare, toast) => {
  // `server` is replaced before each test, so the rows hold functions that are run only here.
  prepare()
  const answer = await write(query('POST', 'send'), kind.text)
  expect([answer.status, toasts()]).toEqual(['failed', toast])
})

test('what can be repeated is sent once more before the user hears of it', async () => {
  // The handler puts another reply in its own place before it throws: the first request is lost
  // and the second answered.
  server.replyRaw('send', () => {
    server.reply('send', 'again')
    throw new TypeError('Failed to fetch')
  })
  const answer = await write(query('PUT', 'send'), kind.text, { isRepeatable: true })
  expect([answer, toasts()]).toEqual([{ status: 'done', value: 'again' }, []])
})

test('a server that is silent then holds the user for ten seconds more', async () => {
  vi.useFakeTimers()
  server.replyRaw('send', () => {
    server.hold('send')
    throw new TypeError('Failed to fetch')
  })
  const answer = write(query('PUT', 'send'), kind.text, { isRepeatable: true })
  // Only the second request is waited for. When it is given up the first answer stands, and
  // without a look-up that means doubt.
  await settle(10_000)
  expect([(await answer).status, toasts()]).toEqual(['failed', [told.doubt]])
  vi.useRealTimers()
})

test('a second try without a network leaves open whether the first was carried out', async () => {
  server.replyRaw('send', () => {
    // Being offline proves only that the second request did not go out. `repeat` therefore marks
    // that failure as unknown too, or the user would be told that nothing was done.
    vi.stubGlobal('navigator', { onLine: false })
    throw new TypeError('Failed to fetch')
  })
  const answer = await write(query('PUT', 'send'), kind.text, { isRepeatable: true })
  expect([answer.status, toasts()]).toEqual(['failed', ['可能已提交，请稍后确认']])
})

test('a batch is done when all that it meant has changed, and unclear without its rows', () => {
  // Row 3 was so beforehand and is not looked for, which leaves the ids 1 and 2. One of them found
  // unchanged gives false, one missing gives undefined, and row 4 is ignored.
  const areSo = haveBecome({
    meant: [row(1, false), row(2, false), row(3, true)],
    idOf: ({ id }) => id,
    isSo: ({ isSo }) => isSo,
  })
  const [one, two] = [row(1, true), row(2, true)]
  expect([
    areSo([one, two]),
    areSo([one, row(2, false), row(4, true)]),
    areSo([one]),
    areSo([]),
  ]).toEqual([true, false, undefined, undefined])
})

test('an equal thing that was there before is not taken for the new one', async () => {
  const isNew = oneMore((one) => one === 'a')
  server.reply('list', ['a', 'b'])
  // The first load starts with this call, so the earlier list must be in place by now. It holds
  // one "a": one again is no change, two are one more.
  const compare = compareWithNow(readList)
  expect(await compare(isNew)).toEqual(done(false))
  server.reply('list', ['a', 'b', 'a'])
  expect(await compare(isNew)).toEqual(done(true))
  server.cut('list')
  expect(await compare(isNew)).toMatchObject({ status: 'failed', isUnreached: true })
  const blind = compareWithNow(readList)
  // Lets the first load fail before the list can be read again. With nothing to compare with, a
  // later success still tells nothing.
  await settle()
  server.reply('list', ['a'])
  expect(await blind(isNew)).toEqual(done(undefined))
})

test('a success takes away what was said before it, as soon as that could be read', async () => {
  vi.useFakeTimers()
  ZVToast.show('请选择班级')
  server.reply('send', 'new')
  await send('g')
  // The toast from before the request is still there after 1100 ms and gone after 1200.
  await settle(1100)
  expect(toasts()).toEqual(['请选择班级'])
  await settle(100)
  expect(toasts()).toEqual([])
  vi.useRealTimers()
})
