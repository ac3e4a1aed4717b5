/*
 * Drives the link with a fake Worker and fake timers through three starts that fail, and after
 * each through one that succeeds. Every fake adds itself to `workers`, so the test can pick out
 * the first or the second one and speak for it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { SqliteWorkerLink, type SqliteWorkerRequest } from './sqlite_worker_link'

/** A worker that does only what the test says. */
class TestWorker extends EventTarget {
  readonly requests: SqliteWorkerRequest[] = []
  readonly postMessage = (request: SqliteWorkerRequest) => void this.requests.push(request)
  readonly terminate = vi.fn()

  constructor() {
    super()
    workers.push(this)
  }

  say(data: unknown): void {
    this.dispatchEvent(new MessageEvent('message', { data }))
  }
}

let workers: TestWorker[]
const request = { fileName: 'a.db', tables: [], statements: [] }

beforeEach(() => {
  vi.useFakeTimers()
  workers = []
  vi.stubGlobal('Worker', TestWorker)
})

test.each<[string, (worker: TestWorker) => void, string]>([
  ['is not loaded', (worker) => worker.dispatchEvent(new Event('error')), '加载失败'],
  ['never answers', () => vi.advanceTimersByTime(30_000), '加载失败'],
  [
    'finds the files taken',
    (worker) => worker.say({ kind: 'failed', reason: 'heldElsewhere', detail: '' }),
    '另一个窗口',
  ],
])(
  'a worker that %s fails all that waits, and the next request starts another',
  async (_, fail, reason) => {
    const link = new SqliteWorkerLink()
    // `run` starts the worker at once, so it can be picked on the next line. `allSettled` handles
    // both rejections before `fail` brings them about.
    const waiting = Promise.allSettled([link.run(request), link.run(request)])
    const [first] = workers
    if (!first) throw new Error('no worker')
    fail(first)
    for (const end of await waiting) {
      expect(end).toMatchObject({ reason: { message: expect.stringContaining(reason) } })
    }
    expect(first.terminate).toHaveBeenCalled()

    const answer = link.run(request)
    const second = workers[1]
    second?.say({ kind: 'open' })
    // Twice the start limit passes. `open` has cleared the timer, so this worker is kept and can
    // still answer.
    vi.advanceTimersByTime(60_000)
    // The link goes on counting after a failure, so this id is 3.
    second?.say({ kind: 'rows', id: second.requests[0]?.id, rows: [{ n: 1 }] })
    expect(await answer).toEqual([{ n: 1 }])
  },
)
