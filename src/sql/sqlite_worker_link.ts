import { noRoom } from '../host/no_room'
import { ZVToast } from '../kit/feedback/zv_toast'
import type { SqliteEngine, SqliteRequest, SqliteRow } from './sqlite_files'

export type SqliteWorkerRequest = SqliteRequest & { id: number }

export type SqliteWorkerAnswer =
  | { kind: 'rows'; id: number; rows: SqliteRow[] }
  | { kind: 'error'; id: number; message: string }

/**
 * `open` and `failed` tell how the start ended; `full`: the device has no room for a database, which
 * therefore lasts only as long as the app.
 */
export type SqliteWorkerMessage =
  | SqliteWorkerAnswer
  | { kind: 'full' }
  | { kind: 'open' }
  | { kind: 'failed'; reason: SqliteStartFailure; detail: string }

export type SqliteStartFailure = keyof typeof startFailures

const startFailures = {
  notLoaded: '本地数据库加载失败，请检查网络后重试',
  noFileSystem: '无法使用本地存储，数据不能保存在此设备上',
  heldElsewhere: '应用已在另一个窗口中打开，请先关闭那个窗口',
}

const startLimit = 30_000

interface Waiting {
  resolve(rows: SqliteRow[]): void
  reject(error: Error): void
}

/**
 * The page's end of the worker that owns the database files. A worker that can't open them is
 * given up together with all that waits for it, and the next request starts another.
 */
export class SqliteWorkerLink implements SqliteEngine {
  private worker: Worker | undefined
  private startTimer: ReturnType<typeof setTimeout> | undefined
  private readonly waiting = new Map<number, Waiting>()
  private lastId = 0

  private start(): Worker {
    if (this.worker) return this.worker
    const worker = new Worker(new URL('./sqlite_worker.ts', import.meta.url), { type: 'module' })
    worker.addEventListener('message', (event: MessageEvent<SqliteWorkerMessage>) =>
      this.receive(event.data),
    )
    worker.addEventListener('error', (event) => this.giveUp('notLoaded', event.message))
    this.startTimer = setTimeout(() => this.giveUp('notLoaded', 'too late'), startLimit)
    this.worker = worker
    return worker
  }

  run(request: SqliteRequest): Promise<SqliteRow[]> {
    return new Promise((resolve, reject) => {
      const id = ++this.lastId
      // oxlint-disable-next-line unicorn/require-post-message-target-origin -- that is for windows
      this.start().postMessage({ ...request, id } satisfies SqliteWorkerRequest)
      this.waiting.set(id, { resolve, reject })
    })
  }

  private receive(message: SqliteWorkerMessage): void {
    if (message.kind === 'open') clearTimeout(this.startTimer)
    else if (message.kind === 'full') ZVToast.show(noRoom)
    else if (message.kind === 'failed') this.giveUp(message.reason, message.detail)
    else this.settle(message)
  }

  private settle(message: SqliteWorkerAnswer): void {
    const waiting = this.waiting.get(message.id)
    this.waiting.delete(message.id)
    if (message.kind === 'rows') waiting?.resolve(message.rows)
    else waiting?.reject(new Error(message.message))
  }

  private giveUp(reason: SqliteStartFailure, detail: string): void {
    clearTimeout(this.startTimer)
    this.worker?.terminate()
    this.worker = undefined
    const waiting = [...this.waiting.values()]
    this.waiting.clear()
    for (const one of waiting) one.reject(new Error(startFailures[reason], { cause: detail }))
  }
}
