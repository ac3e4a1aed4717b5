/*
 * Lists the students of a classwork, each with a button that gives the work back to them. The
 * state loads, sorts and reopens, while this component supplies the columns and the words of the
 * confirmation.
 */
import { useState } from 'react'
import type { QorColumn } from '../../../common/table/qor_table'
import { ReopenBtn, ReopenFrame } from '../../../global/reopen/reopen_frame'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import {
  ClassworkMarkingReopenPageState,
  type MonitorStuInfoModel,
} from './classwork_marking_reopen_page_state'

export function ClassworkMarkingReopenPage({ args }: PageProps<'/ClassworkMarkingReopenPage'>) {
  const state = useScreenState(() => new ClassworkMarkingReopenPageState(args.classwork_id))
  // The function runs on the first render only, so later renders hand the frame the same array of
  // columns.
  const [columns] = useState(() => columnsOf(state))
  return (
    <ReopenFrame
      title={args.classwork_name}
      tip="当前作业已开启补交，学生提交后【重开作业】作业按钮高亮"
      list={state.list}
      sort={state.sort}
      columns={columns}
      rowHeight={54}
    />
  )
}

function columnsOf(
  state: ClassworkMarkingReopenPageState,
): QorColumn<MonitorStuInfoModel, 'stuNo'>[] {
  const reopen = (student: MonitorStuInfoModel) =>
    state.reopen(
      student,
      <>
        确认后，<strong>{student.stuName}</strong> 可继续作答，再次提交后，需重新批阅
      </>,
    )
  return [
    { title: '学生姓名', cell: ({ stuName }) => stuName },
    { title: '学号', sortKey: 'stuNo', cell: ({ stuNo }) => stuNo || '-' },
    {
      title: '操作',
      // With enable the button can be tapped; with show alone it keeps its label but has no tap;
      // with neither it reads "已绑定答题卡".
      cell: (student) => {
        const { show, enable } = student.revertButton
        return (
          <ReopenBtn
            title={show || enable ? '重开作业' : '已绑定答题卡'}
            onTap={enable ? () => void reopen(student) : undefined}
          />
        )
      },
    },
  ]
}
