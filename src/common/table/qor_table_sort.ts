import { makeAutoObservable, observableRef } from 'mobx'

/** A text counts as a whole number of any length, like a student's; any other text as missing. */
type SortValue = number | string | null | undefined

/** What each sortable column sorts by. `server`: the rows come in that order. */
type SortValues<Row, Key extends string> = Record<Key, ((row: Row) => SortValue) | 'server'>

export interface QorTableOrder<Key> {
  key: Key
  direction: 'asc' | 'desc'
}

interface SortOptions {
  /** The third tap on a column brings back the order in which the rows came. */
  thirdTapResets?: boolean
  /** Told of every tap, to ask the server for that order. */
  onChange?: () => void
}

/** By which column a table is sorted: upwards at the first tap, downwards at the second. */
export class QorTableSort<Row, Key extends string> {
  order: QorTableOrder<Key> | undefined = undefined
  private isSuspended = false
  private readonly values: SortValues<Row, Key>
  private readonly options: SortOptions

  constructor(values: SortValues<Row, Key>, options: SortOptions = {}) {
    this.values = values
    this.options = options
    makeAutoObservable<this, 'values' | 'options'>(
      this,
      { order: observableRef, values: false, options: false, sorted: false },
      { autoBind: true },
    )
  }

  toggle(key: Key): void {
    const before = this.order?.key === key ? this.order.direction : undefined
    if (before === 'desc' && this.options.thirdTapResets) this.reset()
    else this.order = { key, direction: before === 'asc' ? 'desc' : 'asc' }
    this.isSuspended = false
    this.options.onChange?.()
  }

  reset(): void {
    this.order = undefined
  }

  /** After a load: the rows stand as they came until the next tap, and the column keeps its mark. */
  suspend(): void {
    this.isSuspended = true
  }

  /** Rows without a value come last in both directions; equal ones keep their order. */
  sorted(rows: readonly Row[]): readonly Row[] {
    if (!this.order || this.isSuspended) return rows
    const valueOf: SortValues<Row, string>[string] = this.values[this.order.key]
    if (valueOf === 'server') return rows
    const way = this.order.direction === 'asc' ? 1 : -1
    return rows
      .map((row) => ({ row, value: comparable(valueOf(row)) }))
      .toSorted(({ value: one }, { value: other }) => {
        if (one === undefined || other === undefined) {
          return Number(one === undefined) - Number(other === undefined)
        }
        return way * (Number(one > other) - Number(one < other))
      })
      .map(({ row }) => row)
  }
}

function comparable(value: SortValue): number | bigint | undefined {
  if (typeof value === 'string') return /^\d+$/.test(value) ? BigInt(value) : undefined
  return value === null || Number.isNaN(value) ? undefined : value
}
