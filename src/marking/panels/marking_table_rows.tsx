/*
 * Lays out ready-made texts as rows of one fixed height, and draws nothing at all when there are
 * no rows.
 */
import './marking_table_rows.css'

interface MarkingTableRowsProps {
  rows: readonly (readonly string[])[]
  height: number
}

/** The rows below a table header whose columns are equally wide. */
export function MarkingTableRows({ rows, height }: MarkingTableRowsProps) {
  if (rows.length === 0) return null
  // Keys are positions, which is enough because the cells keep no state of their own.
  return (
    <div className="marking-table-rows" role="table">
      {rows.map((cells, row) => (
        <div key={row} role="row" className="marking-table-rows__row" style={{ height }}>
          {cells.map((text, column) => (
            <div key={column} role="cell" className="marking-table-rows__cell">
              <span>{text}</span>
            </div>
          ))}
        </div>
      ))}
    </div>
  )
}
