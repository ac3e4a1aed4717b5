/*
 * Draws the rows of a monitor state under a pull-down head, and the lines behind a row in a titled
 * sheet. Both fix the light look and pass the remaining table props on. The list stays mounted
 * while there are no rows, with QorLoaded inside it for the state of the load.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import type { QorLoad } from '../../../common/load/qor_load'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorTable, type QorTableProps } from '../../../common/table/qor_table'
import { QorTableList } from '../../../common/table/qor_table_list'
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import './homework_monitor.css'

/**
 * Whatever has rows and a head fits as state. The table's own rows prop is left out, as the rows
 * come from the load.
 */
interface MonitorTableProps<Row, Query> extends Omit<QorTableProps<Row>, 'rows'> {
  state: { rows: QorLoad<Row[], Query>; head: QorRefreshListHead }
  empty?: ReactNode
}

/** The rows of a monitor, refreshed by pulling them down. */
export const MonitorTable = observer(function MonitorTable<Row, Query>(
  props: MonitorTableProps<Row, Query>,
) {
  const { state, empty, ...table } = props
  const { rows, head } = state
  // During a refresh null draws nothing, since the head already shows the progress; undefined
  // leaves the prop as if it had not been given.
  const loading = head.status === 'refreshing' ? null : undefined
  return (
    <QorTableList {...table} look="light" rows={rows.value ?? []} head={head}>
      <QorLoaded load={rows} loading={loading} empty={empty} />
    </QorTableList>
  )
})

/** The lines behind one row of a monitor. */
export function MonitorTableSheet<Row>({
  title,
  ...table
}: QorTableProps<Row> & { title: string }) {
  return (
    <ZVCommonSheet title={title}>
      <div className="homework-monitor__sheet">
        <QorTable {...table} look="light" />
      </div>
    </ZVCommonSheet>
  )
}
