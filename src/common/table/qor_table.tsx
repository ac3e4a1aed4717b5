import { observer } from 'mobx-react-lite'
import {
  type CSSProperties,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  useDeferredValue,
} from 'react'
import type { QorTableSort } from './qor_table_sort'
import './qor_table.css'

export interface QorColumn<Row, Key extends string = never> {
  /** A text may break its line with "\n". */
  title: ReactNode
  /** A title above its own, which it shares with its neighbours of the same group. */
  group?: string
  /** A text takes two lines at most; a view is shown as it is. */
  cell: (row: Row) => ReactNode
  /** Its share of the width; 1 unless given. */
  flex?: number
  /** It gets no narrower. Where the columns don't fit then, the table scrolls sideways. */
  minWidth?: number
  /** A tap on the title sorts by this key of the table's `sort`; the column's type names it. */
  sortKey?: Key
}

export interface QorTableProps<Row, Key extends string = never> {
  columns: readonly QorColumn<Row, NoInfer<Key>>[]
  rows: readonly Row[]
  sort?: QorTableSort<Row, Key> | undefined
  /** The header: in the main colour, in the monitors' lighter blue, or pale with dark titles. */
  look?: 'main' | 'light' | 'pale'
  /** The least height of a row's cells. */
  rowHeight?: number
  /** Lines of a row that span all columns, above and below its cells. */
  above?: (row: Row) => ReactNode
  below?: (row: Row) => ReactNode
  onRowTap?: (row: Row) => void
  className?: string
}

/** The table of every screen. Its header sticks to the top of whatever scrolls around it. */
export const QorTable = observer(function QorTable<Row, Key extends string = never>(
  props: QorTableProps<Row, Key>,
) {
  const { columns, rows, sort, look = 'main', rowHeight = 42, className = '' } = props
  const { above, below, onRowTap } = props
  const sorted = useDeferredOrder(rows, sort?.sorted(rows) ?? rows)
  const style = {
    ...tracks(columns),
    '--row-height': `${rowHeight}px`,
    minWidth: columns.reduce((sum, { minWidth = narrowest }) => sum + minWidth, 0),
  } as CSSProperties
  return (
    <div role="table" className={`qor-table qor-table--${look} ${className}`} style={style}>
      <div role="rowgroup" className="qor-table__head">
        <div role="row" className="qor-table__titles">
          <Titles columns={columns} sort={sort} />
        </div>
      </div>
      <div role="rowgroup" className="qor-table__body">
        {sorted.map((row, index) => (
          <TableRow key={index} {...{ row, columns, above, below, onRowTap }} />
        ))}
      </div>
    </div>
  )
})

/**
 * Another order of the same rows is prepared between frames, and written into the rows where they
 * stand: moving hundreds of them takes too long. Other rows show at once.
 */
function useDeferredOrder<Row>(rows: readonly Row[], sorted: readonly Row[]): readonly Row[] {
  const earlier = useDeferredValue({ rows, sorted })
  return earlier.rows === rows ? earlier.sorted : sorted
}

/** In the width that they share in the table, the columns of a group come out as wide as there. */
function tracks(columns: readonly Pick<QorColumn<never>, 'flex' | 'minWidth'>[]): CSSProperties {
  const widths = columns.map(({ flex = 1, minWidth = 0 }) => `minmax(${minWidth}px, ${flex}fr)`)
  return { '--columns': widths.join(' ') } as CSSProperties
}

/** The room that is kept for a column without a `minWidth`. */
const narrowest = 44

function Titles<Row, Key extends string>(props: {
  columns: readonly QorColumn<Row, Key>[]
  sort: QorTableSort<Row, Key> | undefined
}) {
  const { columns, sort } = props
  return columns.map((column, index) => {
    const { group } = column
    if (group === undefined) return <Title key={index} column={column} sort={sort} />
    const members = columns.filter((one) => one.group === group)
    if (members[0] !== column) return null
    return (
      <div
        key={index}
        className="qor-table__group"
        style={{ gridColumn: `span ${members.length}`, ...tracks(members) }}
      >
        <span>{group}</span>
        {members.map((one, at) => (
          <Title key={at} column={one} sort={sort} />
        ))}
      </div>
    )
  })
}

const sortNames = { asc: 'ascending', desc: 'descending', normal: 'none' } as const

const Title = observer(function Title<Row, Key extends string>(props: {
  column: QorColumn<Row, Key>
  sort: QorTableSort<Row, Key> | undefined
}) {
  const { sort, column } = props
  const { title, sortKey } = column
  if (!sort || sortKey === undefined) {
    return (
      <div role="columnheader" className="qor-table__title">
        {title}
      </div>
    )
  }
  const mark = sort.order?.key === sortKey ? sort.order.direction : 'normal'
  return (
    <div role="columnheader" aria-sort={sortNames[mark]} className="qor-table__sortable">
      <button type="button" className="qor-table__title" onClick={() => sort.toggle(sortKey)}>
        {title}
        <svg className={`qor-table__mark qor-table__mark--${mark}`} viewBox="0 0 8 11" aria-hidden>
          <path d="M4 0l4 4.500H0z" />
          <path d="M4 11l4-4.500H0z" />
        </svg>
      </button>
    </div>
  )
})

const TableRow = observer(function TableRow<Row>(props: {
  row: Row
  columns: readonly QorColumn<Row, string>[]
  above: QorTableProps<Row>['above']
  below: QorTableProps<Row>['below']
  onRowTap: QorTableProps<Row>['onRowTap']
}) {
  const { row, columns, above, below, onRowTap } = props
  const taps = onRowTap && {
    tabIndex: 0,
    // a control in the row keeps its taps and keys to itself
    onClick: ({ target }: MouseEvent) => {
      if (!(target as Element).closest('button, a, input, label')) onRowTap(row)
    },
    onKeyDown: ({ key, target, currentTarget }: KeyboardEvent) => {
      if (key === 'Enter' && target === currentTarget) onRowTap(row)
    },
  }
  return (
    <div role="row" className="qor-table__row" {...taps}>
      <Line>{above?.(row)}</Line>
      {columns.map(({ cell }, index) => (
        <div key={index} role="cell" className="qor-table__cell">
          {asView(cell(row))}
        </div>
      ))}
      <Line>{below?.(row)}</Line>
    </div>
  )
})

function Line({ children }: { children: ReactNode }) {
  return children ? (
    <div role="cell" className="qor-table__line">
      {children}
    </div>
  ) : null
}

/** A time breaks between its date and its hour, and nowhere else. */
function asView(content: ReactNode): ReactNode {
  if (typeof content !== 'string') return content
  const [, date, hour] = /^([\d-]{5,10}) ([\d:]{5,8})$/.exec(content) ?? []
  if (date === undefined) return <span className="qor-table__text">{content}</span>
  return (
    <span className="qor-table__time">
      <span>{date}</span> <span>{hour}</span>
    </span>
  )
}
