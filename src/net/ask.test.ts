/*
 * Checks both halves of a request's outcome: the answer a caller gets and the toasts the user
 * sees. Each test prepares replies, refusals or a cut connection on a new fake server and then
 * compares the two.
 */
import { beforeEach, expect, test } from 'vitest'
import { kind } from '../json/qor_model'
import { QorUser } from '../model/qor_user'
import { FakeServer } from '../testing/fake_server'
import { screenLife } from '../testing/screen_life'
import { toasts } from '../testing/toasts'
import { ask, askAll } from './ask'
import { query, silent } from './qor_sender'

let server: FakeServer
const askFor = (path: string, signal?: AbortSignal) => ask(query('GET', path), kind.int, signal)

beforeEach(() => void (server = new FakeServer()))

test('a refusal carries its reason, and is told unless the sender is silent', async () => {
  server.refuse('a', 'TAKEN', '已被批阅')
  const refusal = { status: 'failed', code: 'TAKEN', message: '已被批阅' }
  expect(await ask(silent(query('GET', 'a')), kind.int)).toMatchObject(refusal)
  expect(toasts()).toEqual([])
  expect(await askFor('a')).toMatchObject(refusal)
  expect(toasts()).toEqual(['已被批阅'])
})

test('what comes after the screen or the login has ended is dropped without a word', async () => {
  server.refuse('a', 'TAKEN', '已被批阅')
  const life = screenLife()
  // The login ends first, while the signal is still alive, so each round proves one check alone.
  // An aborted signal would drop the second answer too and hide a missing session check.
  for (const end of [() => QorUser.instance.initData(), () => life.abort()]) {
    const answer = askFor('a', life.signal)
    // The request has already noted its session when this runs, so the end falls between asking
    // and the reply.
    end()
    expect(await answer).toEqual({ status: 'dropped' })
  }
  expect(toasts()).toEqual([])
})

test('several requests give all their values or one failure, which is told once', async () => {
  server.reply('a', 1)
  server.reply('b', 2)
  server.cut('c')
  expect(await askAll([askFor('a'), askFor('b')])).toEqual({ status: 'done', value: [1, 2] })
  // Two of the three requests fail with the same text, which must appear only once below.
  expect((await askAll([askFor('a'), askFor('c'), askFor('c')])).status).toBe('failed')
  expect(toasts()).toEqual(['请检查您的网络连接'])
})
