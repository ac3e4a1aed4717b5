/*
 * Draws the title rows of several tables from lists of titles and width shares. Each exported
 * header picks its columns by its props and hands them to `TableHeader`, which makes one
 * `TableHeaderItem` of each. No `onTap` is passed on, so these titles are plain text.
 */
import { TableHeaderItem } from './table_header_item'
import './table_headers.css'

/** Whether a problem paper waits to be dealt with. Who dealt with it has columns of its own. */
export type ExceptionStatus = 'submitted' | 'dealt'

/** A title and the column's share of the width. */
type Column = readonly [title: string, flex: number]

/**
 * The shares add up to 10, so the class column takes 2 of 10 parts. Cells below need the same
 * `flex` to line up.
 */
export function RecommendGatherTableHeader({ isClass }: { isClass: boolean }) {
  const person = isClass ? '任课老师' : '推题人'
  return (
    <TableHeader
      columns={[
        ['班级', 2],
        [person, 3],
        ['推题总量', 2],
        ['更新推题时间', 3],
      ]}
    />
  )
}

export function ClassManagerTableHeader({ showOperation }: { showOperation: boolean }) {
  const columns: Column[] = [
    ['姓名/账号', 4],
    ['学号', 2],
    ['手机号码', 4],
  ]
  // The extra column takes 4 of 14 parts, which narrows the others: the first goes from 4 of 10 to
  // 4 of 14.
  return <TableHeader columns={showOperation ? [...columns, ['操作', 4]] : columns} />
}

export function ArbitrationRecordTableHeader() {
  return <TableHeader columns={evenly('题号', '评分', '处理人', '处理时间')} />
}

export function ExceptionRecordTableHeader({ status }: { status: ExceptionStatus }) {
  // Three columns while 'submitted', five once 'dealt'.
  const handling = status === 'dealt' ? ['处理人', '处理时间'] : []
  return <TableHeader columns={evenly('题号', '提交人', '问题卷原因', ...handling)} />
}

export function HomeworkExceptionRecordTableHeader({ status }: { status: ExceptionStatus }) {
  // Only the handler is added here, without a time, so 'dealt' has four columns.
  const handling = status === 'dealt' ? ['处理人'] : []
  return (
    <TableHeader
      columns={evenly('题号', '提交人', '问题卷原因', ...handling)}
      className="table-header--homework table-header--pale"
      textColor="var(--dark-text-color)"
    />
  )
}

export function HomeworkMarkingProgressTableHeader() {
  return (
    <TableHeader columns={evenly('批改老师', '进度', '均分')} className="table-header--homework" />
  )
}

function evenly(...titles: string[]): Column[] {
  return titles.map((title) => [title, 1])
}

interface TableHeaderProps {
  columns: readonly Column[]
  className?: string
  textColor?: string
}

/**
 * The titles serve as React keys, so no two columns of one header may share a title.
 */
export function TableHeader({ columns, className = '', textColor }: TableHeaderProps) {
  return (
    <div className={`table-header ${className}`}>
      {columns.map(([title, flex]) => (
        <TableHeaderItem key={title} title={title} flex={flex} textColor={textColor} />
      ))}
    </div>
  )
}
