/*
 * The two ends of a list, `QorRefreshListHead` and `QorRefreshListPages`, are driven without
 * rendering. Most tests use `slowServer`, which holds requests back until the test answers them,
 * so that refreshes, renewals and further pages can overlap in a chosen order. The page number or
 * query recorded with a request shows what was asked for, and an empty `waiting` shows that
 * nothing was. Late answers are delivered on purpose, to prove that they change nothing.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { done, type QorAnswer } from '../../net/ask'
import { screenLife } from '../../testing/screen_life'
import { QorLoad } from '../load/qor_load'
import { QorRefreshListHead } from './qor_refresh_list_head'
import { type QorPage, QorRefreshListPages } from './qor_refresh_list_pages'

// `slowServer` flushes its answers through the fake clock, and the head shows how a refresh ended
// for 600 ms of it.
beforeEach(() => void vi.useFakeTimers())

const failure = { status: 'failed', code: 'NO', message: '' } as const

/** A server that answers when the test says so. */
function slowServer<T>() {
  const waiting: { asked: unknown; answer: (value: T) => Promise<void> }[] = []
  const ask = (asked: unknown) =>
    new Promise<T>((resolve) => {
      const answer = async (value: T) => {
        resolve(value)
        // Lets the code that awaits the answer run on, so that a test can check the new state
        // right after `answer`.
        await vi.advanceTimersByTimeAsync(0)
      }
      waiting.push({ asked, answer })
    })
  const next = () => {
    const first = waiting.shift()
    // A request that was never made fails the test here rather than leaving it to wait.
    if (!first) throw new Error('nobody asked')
    return first
  }
  return { ask, next, waiting }
}

test('a list refreshes only when it was pulled far enough, and then shows how that ended', async () => {
  const server = slowServer<QorAnswer>()
  const head = new QorRefreshListHead({ reload: () => server.ask('again') })
  head.pullTo(100)
  // The rows follow at half the distance: 100 gives 50, short of the 60 that a refresh needs, so
  // letting go asks for nothing.
  expect([head.status, head.height]).toEqual(['pulling', 50])
  head.release()
  expect([head.status, head.height, server.waiting.length]).toEqual(['idle', 0, 0])

  head.pullTo(1000)
  // Half of 1000 is cut to the farthest pull of 80.
  expect([head.status, head.height]).toEqual(['ready', 80])
  head.release()
  expect([head.status, head.height]).toEqual(['refreshing', 0])
  // A pull during a refresh is ignored; otherwise the status would turn to `pulling`.
  head.pullTo(20)
  expect(head.status).toBe('refreshing')
  await server.next().answer(failure)
  expect(head.status).toBe('failed')
  vi.advanceTimersByTime(600)
  expect(head.status).toBe('idle')

  head.pullTo(1000)
  head.release()
  await server.next().answer(done(undefined))
  expect(head.status).toBe('done')
})

test('only the newest refresh counts, and none after the screen has closed', async () => {
  const server = slowServer<QorAnswer>()
  const life = screenLife()
  const load = new QorLoad((_query: void, signal) => server.ask(signal)).endWith(life.signal)
  const head = new QorRefreshListHead(load)
  void head.show(load.start())
  void head.refresh()
  const older = server.next()
  const newer = server.next()
  expect((older.asked as AbortSignal).aborted).toBe(true)
  // The older load still ends, but its signal is aborted, so the head goes on waiting for the
  // newer one.
  await older.answer(failure)
  expect(head.status).toBe('refreshing')
  await newer.answer(done(undefined))
  // This refresh was not pulled, so its success is not announced: the status is `idle`, not
  // `done`.
  expect(head.status).toBe('idle')

  void head.refresh()
  life.abort()
  await server.next().answer(done(undefined))
  expect(head.status).toBe('idle')
})

/**
 * With a total of 3, the rows a and b leave one to come, and a page with c ends the list.
 */
const page = (...rows: string[]) => done({ rows, totalCount: 3 })
const pageOfNine = (...rows: string[]) => done({ rows, totalCount: 9 })

test('a page that failed is asked for again, and the last one ends the list', async () => {
  const server = slowServer<QorAnswer<QorPage<string>>>()
  const pages = new QorRefreshListPages(server.ask)
  void pages.head.refresh()
  await server.next().answer(failure)
  // A first page that failed does not make the list empty: nobody knows yet whether it has rows.
  expect([pages.head.status, pages.status, pages.isEmpty]).toEqual(['failed', 'failed', false])

  void pages.loadMore()
  void pages.loadMore()
  // The second call finds a request under way and adds none. Page 1 is asked for, because it has
  // not arrived yet.
  expect(server.waiting.map((one) => one.asked)).toEqual([1])
  await server.next().answer(page('a', 'b'))
  expect([pages.status, pages.totalCount]).toEqual(['idle', 3])

  void pages.loadMore()
  await server.next().answer(failure)
  expect([pages.status, pages.rows]).toEqual(['failed', ['a', 'b']])
  pages.pullTo(200)
  pages.release()
  const again = server.next()
  // The failed page 2 is asked for again, not skipped, and the rows before it have stayed.
  expect(again.asked).toBe(2)
  await again.answer(page('c'))
  expect([pages.status, pages.rows]).toEqual(['exhausted', ['a', 'b', 'c']])
  void pages.loadMore()
  expect(server.waiting).toEqual([])
})

test.each([
  ['known by their ids', (row: string) => row],
  ['without ids', undefined],
])('a total that is too high ends with a page of rows that are there: %s', async (_, idOf) => {
  const server = slowServer<QorAnswer<QorPage<string>>>()
  const pages = new QorRefreshListPages(server.ask, idOf)
  let totalCount = 9
  const load = async (...rows: string[]) => {
    void pages.loadMore()
    // An empty page reports two rows left out, which tells it apart from a page behind the end.
    await server.next().answer(done({ rows, totalCount, leftOut: rows.length > 0 ? 0 : 2 }))
  }
  await load('a', 'b')
  // a page of which nothing can be shown has others behind it
  await load()
  await load('c')
  // a new row at the top has moved it here
  totalCount = 10
  // c is already there, but the total has risen from 9 to 10, so the repetition is put down to a
  // shift and the list goes on. When the same page comes again with the total unchanged, the list
  // ends, with 3 rows of a claimed 10.
  await load('c')
  expect(pages.status).toBe('idle')
  await load('c')
  expect([pages.status, pages.rows]).toEqual(['exhausted', ['a', 'b', 'c']])
})

test('rows that look alike are all shown', async () => {
  const pages = new QorRefreshListPages(async (pageNum) =>
    done({ rows: Array<string>(pageNum < 3 ? 10 : 5).fill('the same'), totalCount: 25 }),
  )
  // Pages of 10, 10 and 5 equal rows must add up to 25; taking equal rows for repeated ones would
  // stop at 10.
  for (const count of [10, 20, 25]) {
    await pages.loadMore()
    expect(pages.rows).toHaveLength(count)
  }
  expect(pages.status).toBe('exhausted')
})

test('a refresh overtakes the page that is on its way', async () => {
  const server = slowServer<QorAnswer<QorPage<string>>>()
  const pages = new QorRefreshListPages(server.ask)
  void pages.head.refresh()
  await server.next().answer(page('a', 'b'))
  void pages.loadMore()
  const late = server.next()
  void pages.head.refresh()
  // While the refresh is under way, no further page is asked for, so page 1 is the only request
  // waiting.
  void pages.loadMore()
  const [refresh, ...others] = server.waiting
  expect([refresh?.asked, others]).toEqual([1, []])
  // This page belongs to the list before the refresh and must not be appended.
  await late.answer(page('c'))
  expect(pages.rows).toEqual(['a', 'b'])
  await refresh?.answer(done({ rows: [], totalCount: 0 }))
  expect([pages.rows, pages.status, pages.isEmpty, pages.hasFoot]).toEqual([
    [],
    'exhausted',
    true,
    false,
  ])
})

test('renewed pages arrive together, and their rows keep what only the screen knows', async () => {
  type Row = { id: string; isOpen?: boolean | undefined }
  const rows = (...ids: string[]) => done({ rows: ids.map((id): Row => ({ id })), totalCount: 9 })
  const server = slowServer<QorAnswer<QorPage<Row>>>()
  const pages = new QorRefreshListPages(server.ask, ({ id }) => id)
  void pages.reload()
  await server.next().answer(rows('a', 'b'))
  void pages.loadMore()
  await server.next().answer(done({ rows: [{ id: 'c', isOpen: true }], totalCount: 9 }))
  const before = pages.rows
  // In the first round page 2 fails and the old rows stay; in the second both pages arrive and
  // replace them together.
  for (const second of [failure, rows('b', 'c')]) {
    void pages.renew((former, row) => (row.isOpen = former.isOpen))
    await server.next().answer(rows('new', 'b'))
    // The same array, not just equal rows: half a renewal must not show.
    expect(pages.rows).toBe(before)
    await server.next().answer(second)
  }
  // b came on both pages and is shown once, and c has its `isOpen` from the former row. `toEqual`
  // overlooks the undefined `isOpen` that b was given.
  expect(pages.rows).toEqual([{ id: 'new' }, { id: 'b' }, { id: 'c', isOpen: true }])
  void pages.loadMore()
  // Renewing two pages leaves the count at two, so page 3 follows.
  expect(server.next().asked).toBe(3)
})

test('the next page waits for a renewal, whichever was wished for first', async () => {
  const server = slowServer<QorAnswer<QorPage<string>>>()
  const pages = new QorRefreshListPages(server.ask)
  void pages.reload()
  await server.next().answer(pageOfNine('a', 'b'))
  void pages.loadMore()
  const late = server.next()
  void pages.renew()
  // Page 2 was asked for before the renewal began, so its row is dropped, and the new wish for it
  // waits until page 1 is back.
  await late.answer(pageOfNine('old'))
  void pages.loadMore()
  expect([pages.rows, pages.status, server.waiting.length]).toEqual([['a', 'b'], 'loading', 1])
  await server.next().answer(pageOfNine('new', 'a'))
  expect([pages.rows, server.waiting.length]).toEqual([['new', 'a'], 1])
  await server.next().answer(pageOfNine('b', 'c'))
  expect(pages.rows).toEqual(['new', 'a', 'b', 'c'])
  void pages.renew()
  void pages.loadMore()
  await server.next().answer(failure)
  // The failure of page 1 settles the renewal. Its page 2 is still unanswered, but page 3 goes out
  // at once, behind the old rows.
  expect([pages.status, server.waiting.map(({ asked }) => asked)]).toEqual(['loading', [2, 3]])
  await server.waiting[1]?.answer(pageOfNine('d'))
  expect(pages.rows).toEqual(['new', 'a', 'b', 'c', 'd'])
})

test('a pull submits what the search field holds, and later pages go on with it', async () => {
  const server = slowServer<QorAnswer<QorPage<string>>>()
  let typed: string | undefined = 'A'
  const pages = new QorRefreshListPages((pageNum, query: string) =>
    server.ask(query + pageNum),
  ).searchedBy(() => typed)
  const pull = () => {
    pages.head.pullTo(200)
    pages.head.release()
  }
  expect(pages.awaitsSearch).toBe(true)
  pull()
  await server.next().answer(page('a', 'b'))
  typed = 'B'
  void pages.loadMore()
  // B is typed but not submitted, so the next page still belongs to A.
  expect(server.next().asked).toBe('A2')
  pull()
  // The pull submits B: the rows of A go at once, before B1 is answered.
  expect([pages.query, pages.rows, server.next().asked]).toEqual(['B', [], 'B1'])
  typed = undefined
  pull()
  // With nothing to submit, a pull asks for nothing and the query stays B.
  expect([pages.query, server.waiting]).toEqual(['B', []])
})

test('a new query never goes on from the rows of the former', async () => {
  const server = slowServer<QorAnswer<QorPage<string>>>()
  const pages = new QorRefreshListPages((pageNum, query: string) => server.ask(query + pageNum))
  void pages.start('A')
  await server.next().answer(page('a', 'b'))
  void pages.loadMore()
  const late = server.next()
  void pages.start('B')
  expect([pages.query, pages.value]).toEqual(['B', undefined])
  await server.next().answer(failure)
  // An answer to A that comes after B has failed must not fill the list of B.
  await late.answer(page('c'))
  expect([pages.status, pages.rows]).toEqual(['failed', []])

  void pages.loadMore()
  expect(server.waiting[0]?.asked).toBe('B1')
  await server.next().answer(page('x'))
  void pages.reload()
  await server.next().answer(failure)
  void pages.loadMore()
  // A failed reload keeps x and the place in the list, so page 2 follows; after the failed start
  // there were no rows, and page 1 was asked for.
  expect([pages.rows, server.next().asked]).toEqual([['x'], 'B2'])
})

test('after a row has left, the list ends with the last page, and shows none of it twice', async () => {
  let all = ['a', 'b', 'c', 'd', 'e']
  // asked for more, this server repeats its last page
  const pages = new QorRefreshListPages(async (pageNum) => {
    // With four rows left, page 2 starts at min(4, 4) - 2 = 2 and gives c and d; page 3 would
    // start at min(6, 4) - 2 = 2 and give them again.
    const from = Math.min(pageNum * 2, all.length) - 2
    return done({ rows: all.slice(from, from + 2), totalCount: all.length })
  })
  await pages.start()
  all = all.slice(0, 4)
  // After page 2 there are four rows of a total of 4, so the second call must add nothing.
  for (const _ of [2, 3]) await pages.loadMore()
  expect([pages.rows, pages.totalCount, pages.status]).toEqual([all, 4, 'exhausted'])
})
