/*
 * Shows a table in a titled sheet, inside a popup list. Everything but the title goes on to
 * QorTable, where the look, set after the spread, is light whatever the caller passes.
 */
import { QorTable, type QorTableProps } from '../../../common/table/qor_table'
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import './homework_monitor.css'

/** The lines behind one row of a monitor. */
export function MonitorTableSheet<Row>({
  title,
  ...table
}: QorTableProps<Row> & { title: string }) {
  return (
    <ZVCommonSheet title={title}>
      <ZVPopupList className="homework-monitor__sheet">
        <QorTable {...table} look="light" />
      </ZVPopupList>
    </ZVCommonSheet>
  )
}
