import { compareStructural, makeAutoObservable, observableRef } from 'mobx'
import type { QorId, QorJsonValue } from '../../json/qor_json'
import { kind, type QorKind, qorModel } from '../../json/qor_model'
import { Newest } from '../../kit/life/newest'
import { askAll, done, type QorAnswer, type QorFailure } from '../../net/ask'
import { answerOf } from '../load/qor_load'
import { endHeight, pullOf, QorRefreshListHead } from './qor_refresh_list_head'

/** `pulling` and `ready` are under the finger, the second once it is far enough to load. */
export type QorLoadMoreStatus = 'idle' | 'pulling' | 'ready' | 'loading' | 'failed' | 'exhausted'

export interface QorPage<Row> {
  rows: Row[]
  /** The rows of all pages together. Only the first page must know it. */
  totalCount: number
  /** Entries of this page that can't be shown. */
  leftOut?: number
  /** No other follows, whatever the total says. */
  isLast?: boolean
}

const Page = qorModel({ dataList: kind.list(kind.any), totalCount: kind.int })

/** A page as the server sends it: `ask(sender, pageOf(Row), signal)`. */
export function pageOf<Row>(row: QorKind<Row>): QorKind<QorPage<Row>> {
  const readable = kind.list(row)
  return kind.into(Page, ({ dataList, totalCount }) => {
    const rows = readable(dataList as QorJsonValue[])
    return { rows, totalCount, leftOut: dataList.length - rows.length }
  })
}

/** Asks for one page, the first is 1. */
type FetchPage<Row, Query> = (
  pageNum: number,
  query: Query,
  signal: AbortSignal,
) => Promise<QorAnswer<QorPage<Row>>>

/** What the view needs of a list, whatever its rows and its query. */
export type QorRefreshListFoot = Pick<
  QorRefreshListPages<unknown>,
  'rows' | 'status' | 'hasFoot' | 'footHeight' | 'loadMore' | 'pullTo' | 'release'
>

type RowId = QorId | string

/**
 * The rows of a list that the server hands out in pages. They always belong to `query`: `start`
 * forgets those of the former query, `reload` keeps them until the first page is there again, and
 * the lower end of the list adds the next page of the same query. Only a page that has arrived
 * counts, and a refresh overtakes a page that is still on its way.
 */
export class QorRefreshListPages<Row, Query = void> {
  query: Query | undefined
  /** Absent until the first page has arrived. */
  value: readonly Row[] | undefined
  totalCount = 0
  status: QorLoadMoreStatus = 'idle'
  /** Of the last load, while the status is `failed`. */
  failure: QorFailure | undefined = undefined
  readonly head = new QorRefreshListHead({ reload: () => this.reloadAsTyped() })
  private pull = 0
  private pageNum = 0
  private pageSize = 0
  /** The entries of all pages so far, with those that can't be shown. */
  private seen = 0
  private reloads = 0
  /** Of the pages that `renew` is reading. */
  private renewal: AbortSignal | undefined = undefined
  private readonly newest = new Newest()
  private readonly fetch: FetchPage<Row, Query>
  private readonly idOf: ((row: Row) => RowId) | undefined
  private typed: (() => Query | undefined) | undefined = undefined

  /** With `idOf` rows can be replaced, and none shows twice when the pages shift. */
  constructor(fetch: FetchPage<Row, Query>, idOf?: (row: Row) => RowId) {
    this.fetch = fetch
    this.idOf = idOf
    makeAutoObservable<QorRefreshListPages<Row, Query>, 'newest' | 'fetch' | 'idOf' | 'typed'>(
      this,
      {
        query: observableRef,
        value: observableRef,
        failure: observableRef,
        head: false,
        newest: false,
        fetch: false,
        idOf: false,
        typed: false,
      },
      { autoBind: true },
    )
  }

  get rows(): readonly Row[] {
    return this.value ?? []
  }

  /** The server has answered that there is nothing. */
  get isEmpty(): boolean {
    return this.value?.length === 0
  }

  /** Whether there is something to say at the lower end. */
  get hasFoot(): boolean {
    return this.rows.length > 0
  }

  get footHeight(): number {
    return endHeight + this.pull
  }

  /** With the screen's signal, what is still on its way changes nothing any more. */
  endWith(signal: AbortSignal): this {
    this.newest.endWith(signal)
    return this
  }

  /**
   * For a list below a search field: what that asks for by now, or undefined for nothing. Pulling
   * the list down submits it, as `search` does.
   */
  searchedBy(typed: () => Query | undefined): this {
    this.typed = typed
    return this
  }

  /** Nothing was searched for yet. */
  get awaitsSearch(): boolean {
    return this.typed !== undefined && this.query === undefined
  }

  /** Submits what the search field holds. The same search keeps its rows until the new ones come. */
  search(): Promise<void> {
    return this.head.refresh()
  }

  /** Begins anew for another tab or filter. */
  start(query: Query): Promise<void> {
    this.forget(query)
    return this.reload()
  }

  /** The first page of the same query. */
  reload(): Promise<void> {
    return this.head.show(this.reloadQuietly())
  }

  /** The same, while the head stays closed. */
  async reloadQuietly(): Promise<QorAnswer<QorPage<Row>>> {
    this.countReload(1)
    return this.load(1).finally(() => this.countReload(-1))
  }

  /**
   * Reads all pages that are shown again, and changes the rows at once: the user keeps their place.
   * `carry` hands on what only the screen knows of a row, which it finds by `idOf`. A next page that
   * is on its way, or wished for meanwhile, comes after that.
   */
  async renew(carry?: (former: Row, row: Row) => void): Promise<void> {
    if (this.reloads > 0 || !this.value) return
    const signal = this.newest.begin()
    this.renewal = signal
    const asked = Array.from({ length: this.pageNum }, (_, at) =>
      answerOf(() => this.fetch(at + 1, this.query as Query, signal), signal),
    )
    const pages = await askAll(asked)
    if (!signal.aborted) this.endRenewal(pages, carry)
  }

  /** Also the way to try again after a failure. */
  async loadMore(): Promise<void> {
    if (this.reloads > 0) return
    if (this.status === 'loading' || this.status === 'exhausted') return
    if (this.isRenewing) this.status = 'loading'
    else await this.load(this.pageNum + 1, 'more')
  }

  /** Goes on through the pages until one has such a row, or undefined when none has. */
  async find(isIt: (row: Row) => boolean): Promise<QorAnswer<Row | undefined>> {
    const search = () => this.rows.find(isIt)
    // a refresh of the user's overtakes the search, which then gets no further
    for (let known = -1; !search() && this.status === 'idle' && this.pageNum > known;) {
      known = this.pageNum
      await this.loadMore()
    }
    const row = search()
    if (row || this.status === 'exhausted') return done(row)
    return (this.status === 'failed' && this.failure) || { status: 'dropped' }
  }

  replace(id: RowId, row: Row): void {
    this.value = this.value?.map((one) => (this.idOf?.(one) === id ? row : one))
  }

  pullTo(distance: number): void {
    if (!this.hasFoot || this.status === 'loading' || this.status === 'exhausted') return
    this.pull = pullOf(distance)
    this.status = this.pull >= endHeight ? 'ready' : 'pulling'
  }

  release(): void {
    const isReady = this.status === 'ready'
    this.pull = 0
    if (isReady || this.status === 'pulling') this.status = 'idle'
    if (isReady) void this.loadMore()
  }

  private async reloadAsTyped(): Promise<QorAnswer<unknown>> {
    if (this.typed) {
      const query = this.typed()
      if (query === undefined) return { status: 'dropped' }
      if (!compareStructural(query, this.query)) this.forget(query)
    }
    return this.reloadQuietly()
  }

  private forget(query: Query): void {
    this.query = query
    this.value = undefined
    this.totalCount = 0
    this.pageNum = 0
  }

  private async load(pageNum: number, end?: 'more'): Promise<QorAnswer<QorPage<Row>>> {
    const signal = this.newest.begin()
    if (end === 'more') this.status = 'loading'
    else if (this.status === 'loading' || !this.value) this.status = 'idle'
    const answer = await answerOf(() => this.fetch(pageNum, this.query as Query, signal), signal)
    if (signal.aborted) return { status: 'dropped' }
    if (answer.status === 'done') this.add(end === 'more' ? this.rows : [], answer.value, pageNum)
    else if (end === 'more' || !this.value) this.fail(answer)
    return answer
  }

  private add(former: readonly Row[], page: QorPage<Row>, pageNum: number): void {
    const { rows, totalCount, leftOut = 0 } = page
    const added = this.newAmong(rows, former)
    // new rows at the top have moved known ones into this page
    const hasGrown = rows.length > 0 && totalCount > this.totalCount
    // the total can be too high: rows were deleted meanwhile, or the server repeats its last page
    const isOver = added.length + leftOut === 0 && !hasGrown
    this.value = [...former, ...added]
    this.seen = (pageNum === 1 ? 0 : this.seen) + added.length + leftOut
    // a later page may come without it, or count its own rows
    if (pageNum === 1 || totalCount >= this.seen) this.totalCount = totalCount
    if (pageNum === 1) this.pageSize = this.seen
    this.pageNum = pageNum
    this.status = page.isLast || isOver || this.seen >= this.totalCount ? 'exhausted' : 'idle'
  }

  private newAmong(rows: readonly Row[], former: readonly Row[]): readonly Row[] {
    const { idOf } = this
    if (idOf) {
      // 0 is no id, by which a row could be known
      const known = new Set(former.map(idOf).filter(Boolean))
      return rows.filter((row) => !known.has(idOf(row)))
    }
    // other rows may look the same: only a page that was not full can be known again
    const wasFull = this.seen >= this.pageNum * this.pageSize
    const isRepeated = !wasFull && compareStructural(rows, former.slice(-rows.length))
    return isRepeated ? [] : rows
  }

  private get isRenewing(): boolean {
    return this.renewal?.aborted === false
  }

  private endRenewal(
    pages: QorAnswer<QorPage<Row>[]>,
    carry?: (former: Row, row: Row) => void,
  ): void {
    this.renewal = undefined
    const wantsMore = this.status === 'loading'
    if (wantsMore) this.status = 'idle'
    if (pages.status === 'done') this.exchange(pages.value, carry)
    if (wantsMore) void this.loadMore()
  }

  private exchange(pages: QorPage<Row>[], carry?: (former: Row, row: Row) => void): void {
    const { idOf } = this
    const known = new Map(idOf && this.rows.map((row) => [idOf(row), row]))
    for (const [at, page] of pages.entries()) this.add(at > 0 ? this.rows : [], page, at + 1)
    for (const row of this.rows) {
      const former = idOf && known.get(idOf(row))
      if (former) carry?.(former, row)
    }
  }

  private countReload(step: number): void {
    this.reloads += step
  }

  private fail(answer: QorAnswer<unknown>): void {
    this.status = 'failed'
    this.failure = answer.status === 'failed' ? answer : undefined
  }
}
