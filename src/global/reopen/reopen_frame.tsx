import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { QorLoaded } from '../../common/load/qor_loaded'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { CommonTextMenuBtn } from '../../common/pickers/common_text_menu_btn'
import type { QorTableProps } from '../../common/table/qor_table'
import { QorTableList } from '../../common/table/qor_table_list'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import type { ReopenList } from './reopen_list'
import './reopen_frame.css'

interface ReopenFrameProps<Row, Key extends string> extends Pick<
  QorTableProps<Row, Key>,
  'columns' | 'sort' | 'rowHeight'
> {
  title: string
  list: ReopenList<Row>
  tip: string
  /** Between the tip and the table. */
  banner?: ReactNode
}

/** A page on which work is reopened: the class in the top bar, a tip, and the students' table. */
export const ReopenFrame = observer(function ReopenFrame<Row, Key extends string>(
  props: ReopenFrameProps<Row, Key>,
) {
  const { title, list, tip, banner, ...table } = props
  const classSelector = (
    <CommonTextMenuBtn
      dataSource={list.classNameList}
      selectedIndex={list.selectedClassIndex}
      onSelected={(index) => list.selectClass(index)}
    />
  )
  return (
    <QorSafeStack title={title} menu={classSelector}>
      <div className="reopen-frame">
        <p className="reopen-frame__tip">{tip}</p>
        {banner}
        <QorTableList {...table} look="light" rows={list.students.value ?? []} head={list.head}>
          <QorLoaded load={list.students} loading={null} />
        </QorTableList>
      </div>
    </QorSafeStack>
  )
})

/** Fills the last cell of a row. Without `onTap` it is grey. */
export function ReopenBtn(props: { title: string; onTap: (() => void) | undefined }) {
  return (
    <ZVInkWell className="reopen-btn" callBack={props.onTap}>
      {props.title}
    </ZVInkWell>
  )
}
