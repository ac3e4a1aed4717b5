import { makeAutoObservable, observableShallow } from 'mobx'
import { endHeight, pullOf, QorRefreshListHead } from './qor_refresh_list_head'

/** `pulling` and `ready` are under the finger, the second once it is far enough to load. */
export type QorLoadMoreStatus = 'idle' | 'pulling' | 'ready' | 'loading' | 'failed' | 'exhausted'

export interface QorPage<Row> {
  rows: Row[]
  /** The rows of all pages together. */
  totalCount: number
}

/** Asks for one page, the first is 1. No answer means that the request failed. */
type LoadPage<Row> = (pageNum: number) => Promise<QorPage<Row> | undefined>

/**
 * The rows of a list that the server hands out in pages. `head.refresh()` loads the first page in
 * place of all that was there; the lower end of the list adds the next one. Only a page that has
 * arrived counts, and a refresh overtakes a page that is still on its way.
 */
export class QorRefreshListPages<Row> {
  rows: Row[] = []
  totalCount = 0
  status: QorLoadMoreStatus = 'idle'
  readonly head = new QorRefreshListHead((signal) => this.loadFirst(signal))
  private pull = 0
  private pageNum = 0
  private newest = new AbortController()
  private readonly loadPage: LoadPage<Row>

  constructor(loadPage: LoadPage<Row>) {
    this.loadPage = loadPage
    makeAutoObservable<QorRefreshListPages<Row>, 'newest' | 'loadPage'>(
      this,
      { rows: observableShallow, head: false, newest: false, loadPage: false },
      { autoBind: true },
    )
  }

  /** The server has answered that there is nothing. */
  get isEmpty(): boolean {
    return this.pageNum > 0 && this.rows.length === 0
  }

  /** Whether there is something to say at the lower end. */
  get hasFoot(): boolean {
    return this.rows.length > 0 || this.status === 'loading' || this.status === 'failed'
  }

  get footHeight(): number {
    return endHeight + this.pull
  }

  /** Also the way to try again after a failure. */
  async loadMore(): Promise<void> {
    if (this.head.status === 'refreshing') return
    if (this.status === 'loading' || this.status === 'exhausted') return
    const { signal } = this.begin()
    let page: QorPage<Row> | undefined
    try {
      page = await this.loadPage(this.pageNum + 1)
    } finally {
      if (!signal.aborted) this.end(page)
    }
  }

  pullTo(distance: number): void {
    if (this.status === 'loading' || this.status === 'exhausted') return
    this.pull = pullOf(distance)
    this.status = this.pull >= endHeight ? 'ready' : 'pulling'
  }

  release(): void {
    const isReady = this.status === 'ready'
    this.pull = 0
    if (isReady || this.status === 'pulling') this.status = 'idle'
    if (isReady) void this.loadMore()
  }

  /** The screen has closed: what is still on its way changes nothing any more. */
  close(): void {
    this.head.close()
    this.stop()
  }

  private async loadFirst(signal: AbortSignal): Promise<boolean> {
    this.stop()
    const page = await this.loadPage(1)
    if (signal.aborted) return false
    if (page) this.replace(page)
    else if (this.pageNum === 0) this.fail()
    return page !== undefined
  }

  private begin(): AbortController {
    this.newest = new AbortController()
    this.status = 'loading'
    return this.newest
  }

  private stop(): void {
    this.newest.abort()
    if (this.status === 'loading') this.status = 'idle'
  }

  private end(page: QorPage<Row> | undefined): void {
    if (page) this.add(page)
    else this.fail()
  }

  private replace(page: QorPage<Row>): void {
    this.rows = []
    this.pageNum = 0
    this.add(page)
  }

  private add({ rows, totalCount }: QorPage<Row>): void {
    this.rows = [...this.rows, ...rows]
    this.totalCount = totalCount
    this.pageNum++
    // rows that were deleted meanwhile leave the list shorter than its total
    const isLast = rows.length === 0 || this.rows.length >= totalCount
    this.status = isLast ? 'exhausted' : 'idle'
  }

  private fail(): void {
    this.status = 'failed'
  }
}
