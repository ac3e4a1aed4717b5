/*
 * Drives ZVNetRequest against a fake server: `fetch` records each request in `asked` and leaves it
 * open until a test answers it by its index, so replies can arrive in any order. `events` gathers
 * in one list the paths whose callbacks ran and the names of the events fired. Each test starts
 * with a login that holds the token t1, and most of them follow what happens to waiting requests
 * while that token is renewed.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { QorJson } from '../../json/qor_json'
import { kind, qorModel } from '../../json/qor_model'
import { setHost } from '../../host/current_host'
import { QorLogin } from '../../model/qor_user_record'
import { MemoryHost } from '../../testing/memory_host'
import { ZVEvent, ZVEventBus } from '../../kit/events/zv_event_bus'
import { ZVNAuthTokenUpdateSuccessEvent } from '../../kit/events/zv_events'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorUser } from '../../model/qor_user'
import { settle } from '../../testing/settle'
import { toasts } from '../../testing/toasts'
import { ask, valueOf } from '../ask'
import { body, query, withoutToken } from '../qor_sender'
import { ZVNetConfig } from '../zv_net_config'
import { ZVNetRequest } from './zv_net_request'
import type { ZVNetParams } from '../zv_net_sender'

interface Asked {
  /** The address after the API's base address. */
  path: string
  headers: Record<string, string>
  body: string | null
  answer(reply: unknown, status?: number): void
}

const user = QorUser.instance
let asked: Asked[]
let events: string[]

const { signal } = new AbortController()
ZVEventBus.on(ZVEvent, (event) => events.push(event.constructor.name), signal)
// ZVNetRequest only announces the new token. Were it not stored here, a request that expires after
// the renewal would find its own token still current and begin another renewal instead of going
// out again.
ZVEventBus.on(
  ZVNAuthTokenUpdateSuccessEvent,
  ({ newToken }) => user.updateAuthToken(newToken),
  signal,
)

const tokens = () => asked.map(({ path, headers }) => `${path} ${headers.AuthToken}`)
const expired = { code: 'AUTH_EXPIRED', msg: '过期' }
const login = (authtoken: string, id = 1) =>
  user.updateUserFromLogin(QorLogin({ authtoken, user: { id } }))
const renewed = (authtoken: string) => ({ code: 'SUCCESS', data: { authtoken } })

/**
 * The index counts requests in the order they went out, renewals included. An index that was not
 * asked yet is skipped silently, and the test then fails at a later expectation.
 */
async function answer(index: number, reply: unknown, status?: number): Promise<void> {
  asked[index]?.answer(reply, status)
  await settle()
}

function start(path: string): { ended: string[] } {
  const ended: string[] = []
  ZVNetRequest.startRequestWithSender(query('GET', path), (reply) => {
    ended.push(reply.success ? 'SUCCESS' : `${reply.code} ${reply.msg}`)
    events.push(path)
  })
  return { ended }
}

beforeEach(async () => {
  setHost(new MemoryHost())
  asked = []
  events = []
  ZVToast.messages = []
  vi.stubGlobal('fetch', (url: string, init: Omit<Asked, 'path' | 'answer'>) => {
    return new Promise<Response>((resolve) => {
      asked.push({
        path: url.replace('https://school.test/api/', ''),
        headers: init.headers,
        body: init.body,
        // A string is sent as it stands, so that a case can answer with broken JSON.
        answer: (reply, status = 200) =>
          resolve(
            new Response(typeof reply === 'string' ? reply : QorJson.stringify(reply), { status }),
          ),
      })
    })
  })
  Object.assign(ZVNetConfig.instance, {
    hostList: ['https://school.test/api/'],
    tokenRefreshUrl: 'refresh',
    ignoreToastCode: ['AUTH_EXPIRED', 'AUTH_INVALID'],
  })
  await user.clearCacheUser()
  login('t1')
})

// In the third row the leading slash goes and `a//b` shrinks to `a/b`, while `x//y` in the path's
// own query stays. In the fourth, `[2]` is nested and gets the name `list[0]`, but the null beside
// it repeats the plain key `list`.
test.each<[string, ZVNetParams, string]>([
  ['a/b', { text: '一 &', yes: true, gone: undefined }, 'a/b?text=%E4%B8%80+%26&yes=true'],
  ['a/b', { name: null, list: ['A', 'B'], none: [] }, 'a/b?name&list=A&list=B'],
  ['/a//b?from=x//y', { page: 1 }, 'a/b?from=x//y&page=1'],
  ['a', { map: { x: 1 }, list: [[2], null] }, 'a?map%5Bx%5D=1&list%5B0%5D=2&list'],
  ['a', {}, 'a'],
])('the address of %j with %j', (path, params, address) => {
  void ZVNetRequest.send(query('GET', path, params))
  expect(asked.map((one) => one.path)).toEqual([address])
})

// A JavaScript number can't hold 9007199254740993 and would round it to 9007199254740992, so the
// digits must survive reading, the JSON body and the query alike.
test('an id above 2^53 goes out as it came in', async () => {
  const reply = ask(query('GET', 'a'), qorModel({ id: kind.id }))
  await answer(0, '{"code":"SUCCESS","data":{"id":9007199254740993}}')
  const id = valueOf(await reply)?.id
  void ZVNetRequest.send(body('POST', 'b', { id }))
  void ZVNetRequest.send(query('GET', 'c', { id }))
  expect(asked[1]?.body).toBe('{"id":9007199254740993}')
  expect(asked[2]?.path).toBe('c?id=9007199254740993')
})

const offline = '请检查您的网络连接'
// The second row has no text and the third an ignored code, so neither shows a toast. The last
// four carry no usable envelope or a failing status, and all end in the common code and text.
test.each([
  [{ code: 'NO_RIGHT', msg: '没有权限' }, 200, 'NO_RIGHT', '没有权限', ['没有权限']],
  [{ code: 'NO_RIGHT' }, 200, 'NO_RIGHT', '', []],
  [{ code: 'AUTH_INVALID', msg: '无效' }, 200, 'AUTH_INVALID', '无效', []],
  [{ data: 1 }, 200, '-9999', offline, [offline]],
  [{ code: 'SUCCESS' }, 500, '-9999', offline, [offline]],
  ['<html>', 200, '-9999', offline, [offline]],
  ['[1]', 200, '-9999', offline, [offline]],
])('the answer %j with status %i is the failure %s', async (reply, status, code, msg, shown) => {
  const sent = ZVNetRequest.send(query('GET', 'a'))
  await answer(0, reply, status)
  expect(await sent).toMatchObject({ success: false, code, msg })
  expect(toasts()).toEqual(shown)
})

// The server reports success here. It is `ask` that turns the reply into a failure, since a string
// is no list.
test('data of another shape than the caller reads are a failure', async () => {
  const reply = ask(query('GET', 'a'), kind.list(kind.any))
  await answer(0, { code: 'SUCCESS', data: 'no list' })
  expect(await reply).toMatchObject({ status: 'failed', code: '-9999' })
  expect(toasts()).toHaveLength(1)
})

test('requests that expire together cause one renewal and go out again in their order', async () => {
  const sender = query('GET', 'a')
  const first = ZVNetRequest.send({ ...sender, header: { ...sender.header, schoolID: '7' } })
  const others = [start('b'), start('c')]
  for (const index of [0, 1, 2]) await answer(index, expired)
  // This one starts during the renewal and needs a login, so it joins the waiting list and isn't
  // asked yet. The next one carries no token and goes out at once.
  const late = start('d')
  void ZVNetRequest.send({ ...query('GET', 'open'), ...withoutToken })
  expect(tokens().slice(3)).toEqual(['refresh t1', 'open undefined'])

  await answer(3, renewed('t2'))
  // Indexes 0 to 2 were the first tries, 3 the renewal and 4 the open request, so the repeats
  // begin at 5. They keep their other headers, and only AuthToken is replaced.
  expect(tokens().slice(5)).toEqual(['a t2', 'b t2', 'c t2', 'd t2'])
  expect(asked[5]?.headers.schoolID).toBe('7')
  for (const index of [5, 6, 7, 8]) await answer(index, { code: 'SUCCESS' })
  expect((await first).success).toBe(true)
  expect([...others, late].flatMap(({ ended }) => ended)).toEqual(Array(3).fill('SUCCESS'))
  expect(events).toEqual(['ZVNAuthTokenUpdateSuccessEvent', 'b', 'c', 'd'])
})

// A SUCCESS without a token counts as a refusal too: the server answered in its envelope, and
// there is nothing to go on with.
test.each([expired, { code: 'SUCCESS' }, { code: 'AUTH_INVALID' }])(
  'a renewal answered %j fails everyone who waits, and the login is lost once',
  async (refusal) => {
    const all = [start('a'), start('b'), start('c')]
    for (const index of [0, 1, 2]) await answer(index, { ...expired, msg: `过期${index}` })
    await answer(3, refusal)
    // The renewal keeps the reply of the request that began it, so all three end with the first
    // text. The later expired replies only join the list.
    expect(all.flatMap(({ ended }) => ended)).toEqual(Array(3).fill('AUTH_EXPIRED 过期0'))
    expect(events).toEqual(['a', 'b', 'c', 'ZVNAuthTokenUpdateFailedEvent'])
    expect(asked).toHaveLength(4)
  },
)

// The body is empty, so the status is the only sign of a refusal. The user sees no toast, because
// the requests fail with AUTH_EXPIRED, which is in ignoreToastCode.
test.each([401, 403])('a renewal refused by the status %i alone ends the login', async (status) => {
  const { ended } = start('a')
  await answer(0, expired)
  await answer(1, '', status)
  expect([ended, toasts()]).toEqual([['AUTH_EXPIRED 过期'], []])
  expect(events).toEqual(['a', 'ZVNAuthTokenUpdateFailedEvent'])
})

// None of these answers says anything about the login. Those who wait get the renewal's own
// failure instead of their expired reply, and the token stays for a later try.
test.each([
  ['no JSON', 200],
  ['', 502],
  ['', 404],
  [{ code: 'CIRCUIT_BREAK', msg: '维护中' }, 200],
])(
  'a renewal answered %j with %i fails everyone who waits, and the login stays',
  async (reply, status) => {
    const { ended } = start('a')
    await answer(0, expired)
    await answer(1, reply, status)
    expect(ended).toHaveLength(1)
    expect(ended).not.toEqual(['AUTH_EXPIRED 过期'])
    expect(events).not.toContain('ZVNAuthTokenUpdateFailedEvent')
    expect(user.authtoken).toBe('t1')
  },
)

// A repeated request is marked as renewed. When it expires again, the login is given up instead of
// a second renewal, so the requests stop at three: the first try, the renewal and the repeat.
test('a server that calls the fresh token expired as well is not asked for ever', async () => {
  const { ended } = start('a')
  await answer(0, expired)
  await answer(1, renewed('t2'))
  await answer(2, expired)
  expect(ended).toEqual(['AUTH_EXPIRED 过期'])
  expect(events.slice(1)).toEqual(['a', 'ZVNAuthTokenUpdateFailedEvent'])
  expect(asked).toHaveLength(3)
})

test.each([expired, { code: 'AUTH_ANOTHERNEW' }])(
  'a request that finds out during the renewal or after it goes out again with the new token: %j',
  async (refusal) => {
    // The indexes are 0 for `late`, 1 for `during`, 2 for `a` and 3 for the renewal. `during` is
    // refused while the renewal is open and joins its list; `late` is refused afterwards and is
    // repeated because its t1 is no longer the user's token.
    const slow = [start('late'), start('during')]
    start('a')
    await answer(2, expired)
    await answer(1, refusal)
    await answer(3, renewed('t2'))
    await answer(0, refusal)
    expect(tokens().slice(4)).toEqual(['a t2', 'during t2', 'late t2'])
    await answer(5, { code: 'SUCCESS' })
    await answer(6, { code: 'AUTH_ANOTHERNEW' })
    expect(slow.map(({ ended }) => ended)).toEqual([['AUTH_ANOTHERNEW '], ['SUCCESS']])
    // with the new token it is true
    expect(events.slice(-2)).toEqual(['late', 'ZVNUserDidKickedOutEvent'])
  },
)

// The second reply joins the renewal and replaces the reason kept there, so the refused renewal is
// told as a login elsewhere and not as an expired token.
test('a login elsewhere that shows during the renewal is told when that is refused', async () => {
  start('a')
  start('b')
  await answer(0, expired)
  await answer(1, { code: 'AUTH_ANOTHERNEW' })
  await answer(2, { code: 'AUTH_ANOTHERNEW' })
  expect(events).toEqual(['a', 'b', 'ZVNUserDidKickedOutEvent'])
})

test('a refused renewal does not end a login that got a new token elsewhere', async () => {
  const { ended } = start('a')
  await answer(0, expired)
  // The renewal was sent with t1. As the user holds another token by the time it is refused, the
  // waiting request goes out with that one, and no update event is fired.
  user.updateAuthToken('page')
  await answer(1, expired)
  await answer(2, { code: 'SUCCESS' })
  expect(tokens().slice(2)).toEqual(['a page'])
  expect(ended).toEqual(['SUCCESS'])
  expect(events).toEqual(['a'])
})

// Both the waiting list and each request remember their session. The old renewal still succeeds
// here, but its t2 belongs to a session that is over: it is neither announced nor used, and its
// request fails without an event.
test('what belongs to an earlier login does not touch the next one', async () => {
  const old = [start('old'), start('kicked')]
  await answer(0, expired)
  void user.clearCacheUser()
  login('u1', 2)
  const fresh = start('new')
  expect(tokens().slice(2)).toEqual(['refresh t1', 'new u1'])

  // the new login renews its own token while the old renewal is still under way
  await answer(3, expired)
  // By now the new login's renewal has taken the shared place. The old one must not clear it when
  // it ends, or a further request of the new login would no longer wait.
  await answer(2, renewed('t2'))
  await answer(1, { code: 'AUTH_ANOTHERNEW' })
  await answer(4, renewed('u2'))
  await answer(5, { code: 'SUCCESS' })
  expect(tokens().slice(4)).toEqual(['refresh u1', 'new u2'])
  expect(old.map(({ ended }) => ended)).toEqual([['AUTH_EXPIRED 过期'], ['AUTH_ANOTHERNEW ']])
  expect(fresh.ended).toEqual(['SUCCESS'])
  expect(events).toEqual(['old', 'kicked', 'ZVNAuthTokenUpdateSuccessEvent', 'new'])
  expect(user.authtoken).toBe('u2')
})

test('a login from elsewhere and maintenance are told to the shell', async () => {
  start('a')
  start('b')
  await answer(0, { code: 'AUTH_ANOTHERNEW' })
  await answer(1, { code: 'CIRCUIT_BREAK', msg: '维护中' })
  expect(events).toEqual(['a', 'ZVNUserDidKickedOutEvent', 'b', 'ZVNSystemUnusableEvent'])
  // The first reply has no text, so only the maintenance message is shown.
  expect(toasts()).toEqual(['维护中'])
})
