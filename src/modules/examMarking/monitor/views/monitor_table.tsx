/*
 * Feeds a table list from a load instead of from plain rows. As an observer it draws again when
 * the load's value changes, and the other table props pass through untouched.
 */
import { observer } from 'mobx-react-lite'
import type { QorRefreshListHead } from '../../../../common/list/qor_refresh_list_head'
import type { QorLoad } from '../../../../common/load/qor_load'
import { QorLoaded } from '../../../../common/load/qor_loaded'
import type { QorTableProps } from '../../../../common/table/qor_table'
import { QorTableList } from '../../../../common/table/qor_table_list'

/**
 * `rows` is left out of the props, since the rows come from `load` alone.
 */
interface MonitorTableProps<Row, Key extends string> extends Omit<QorTableProps<Row, Key>, 'rows'> {
  load: Pick<QorLoad<Row[]>, 'value' | 'status' | 'reload'>
  head?: QorRefreshListHead
}

/** A table in the monitor's look, with the rows of a load. */
export const MonitorTable = observer(function MonitorTable<Row, Key extends string = string>({
  load,
  ...table
}: MonitorTableProps<Row, Key>) {
  // Until a first value is there the table has no rows, and `QorLoaded` gets the load itself to
  // stand for its state.
  return (
    <QorTableList {...table} look="light" rows={load.value ?? []}>
      <QorLoaded load={load} />
    </QorTableList>
  )
})
