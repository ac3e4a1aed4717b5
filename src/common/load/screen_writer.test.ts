/*
 * Runs a `ScreenWriter` over a single `QorLoad` against a fake server, and judges it by the
 * requests that arrive, the toasts and the state of the rows. `beforeEach` builds all of it anew
 * and leaves `tap` as the way in; `server` then decides how the change and the list are met.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { kind } from '../../json/qor_model'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { ask } from '../../net/ask'
import { body, query } from '../../net/qor_sender'
import { shows } from '../../net/write'
import { FakeServer } from '../../testing/fake_server'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { toasts } from '../../testing/toasts'
import { QorLoad } from './qor_load'
import { ScreenWriter } from './screen_writer'

let server: FakeServer
let rows: QorLoad<string[]>
let tap: (about?: string[]) => Promise<unknown>

beforeEach(async () => {
  server = new FakeServer()
  server.reply('list', ['a'])
  const { signal } = screenLife()
  rows = new QorLoad((_: void, signal) => {
    const asked = ask(query('GET', 'list'), kind.list(kind.text), signal)
    return ZVLoading.whileReading(asked, { signal })
  })
  const writer = new ScreenWriter(
    () => [rows],
    () => rows.reload(),
  )
  writer.endWith(signal)
  // Awaited, since a tap during the first load would count as one on a screen that is behind.
  await rows.endWith(signal).start()
  // The condition never holds, so no list that the look-up loads can prove the change done.
  const isDone = () => shows(rows.reload(), () => false)
  // Without `about` the writer takes the values shown at the moment of the tap.
  tap = (about) =>
    writer.run(async () => ({ sender: body('POST', 'change'), isDone }), about && { about })
})

test('a refusal says that the screen is out of date, so it loads anew', async () => {
  server.refuse('change', 'TAKEN', '已结束')
  server.reply('list', ['b'])
  await tap()
  // The writer does not wait for the load after a change, so `tap` ends before the new list is
  // there.
  await settle()
  expect([toasts(), rows.value]).toEqual([['已结束'], ['b']])
})

// `sent` includes the first tap's change. After a refusal the old value `['a']` is still there and
// the server was reached, so the change goes out and makes 2.
test.each<[string, () => void, number, string[]]>([
  ['the same', () => server.reply('list', ['a']), 2, []],
  ['something new', () => server.reply('list', ['b']), 1, ['页面已更新，请确认后再操作']],
  ['a refusal', () => server.refuse('list', 'BROKEN', '读取失败'), 2, ['读取失败']],
  ['no server', () => server.cut('list'), 1, ['请检查您的网络连接']],
])('when that load has failed, the next tap reads first, and meets %s', async (...row) => {
  const [, meet, sent, told] = row
  server.reply('change')
  server.cut('list')
  await tap()
  await settle()
  ZVToast.messages = []
  meet()
  await tap()
  expect([server.requests('change').length, toasts()]).toEqual([sent, told])
})

test('whoever changes one row after the other is not held up by what the first has changed', async () => {
  server.reply('list', ['a', 'b', 'c'])
  await rows.reload()
  server.reply('change')
  const release = server.hold('list')
  await tap(['a'])
  server.reply('list', ['a, changed', 'b', 'c'])
  for (const row of ['b', 'a']) {
    // Not awaited yet: the tap waits for the held load, which ends only with the release.
    const tapped = tap([row])
    await release()
    await tapped
  }
  // at first, before and after the first change, and after the second
  expect(server.requests('list')).toHaveLength(4)
  expect(server.requests('change')).toHaveLength(2)
  // The row 'b' is still in the new list, but 'a' has become 'a, changed', so the last tap is
  // declined.
  expect(toasts()).toEqual(['页面已更新，请确认后再操作'])
})

test('a slow server holds the overlay no longer than its look-up, and the next tap goes out', async () => {
  vi.useFakeTimers()
  server.cut('change')
  const release = server.hold('list')
  void tap()
  await settle()
  expect([ZVLoading.visible, rows.status]).toEqual([true, 'loading'])
  await settle(10_000)
  expect([ZVLoading.visible, rows.status, rows.value]).toEqual([false, 'failed', ['a']])

  server.reply('change')
  void tap()
  // Longer than the ten seconds above: the reading before a change is not given up by then.
  await settle(12_000)
  await release(1)
  expect(server.requests('change')).toHaveLength(2)
  vi.useRealTimers()
})
