/*
 * Lays out the students of one class as a table under a bar that switches between classes. The bar
 * shows the state's chosen class and reports a new one to its choose method, while the table takes
 * its rows and head from the same state. As an observer, the frame is drawn again when observable
 * fields it has read change.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { QorLoadedTable } from '../../../common/table/qor_loaded_table'
import type { QorColumn } from '../../../common/table/qor_table'
import type { ClassStudentsState } from '../class_students_state'
import type { MonitorClassArguments } from '../monitor_arguments'
import { ClassBar } from '../views/class_bar'
import '../views/homework_monitor.css'

/** A page with the students of one class. The children stand at the end of the class's bar. */
export const ClassPageFrame = observer(function ClassPageFrame<Row>(props: {
  args: MonitorClassArguments
  state: ClassStudentsState<Row>
  /**
   * Row ties the columns to the state, so they can only read what its rows hold.
   */
  columns: readonly QorColumn<Row>[]
  children?: ReactNode
}) {
  const { args, state, columns, children } = props
  return (
    <QorSafeStack title={args.homework_name}>
      <div className="homework-monitor">
        <ClassBar
          classOrgList={args.class_org_list}
          selected={state.chosen}
          onSelected={(chosen) => state.choose(chosen)}
        >
          {children}
        </ClassBar>
        <QorLoadedTable load={state.rows} head={state.head} columns={columns} />
      </div>
    </QorSafeStack>
  )
})
