/*
 * Shows the rows of a load in a light table inside the refresh list. Until the load has a value,
 * the table gets no rows. The list then shows its child `QorLoaded` below the header, as it does
 * for a load that came back empty.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { QorRefreshListHead } from '../list/qor_refresh_list_head'
import type { QorLoad } from '../load/qor_load'
import { QorLoaded } from '../load/qor_loaded'
import type { QorTableProps } from './qor_table'
import { QorTableList } from './qor_table_list'

interface QorLoadedTableProps<Row, Key extends string> extends Omit<
  QorTableProps<Row, Key>,
  'rows'
> {
  load: Pick<QorLoad<Row[]>, 'value' | 'status' | 'failure' | 'reload'>
  head?: QorRefreshListHead
  /** In place of "暂无内容". */
  empty?: ReactNode
}

/** A table in the monitors' light look, with the rows of a load. */
export const QorLoadedTable = observer(function QorLoadedTable<Row, Key extends string = never>({
  load,
  empty,
  ...table
}: QorLoadedTableProps<Row, Key>) {
  // Null replaces the loading view while the head is already refreshing.
  const loading = table.head?.status === 'refreshing' ? null : undefined
  return (
    <QorTableList {...table} look="light" rows={load.value ?? []}>
      <QorLoaded load={load} loading={loading} empty={empty} />
    </QorTableList>
  )
})
