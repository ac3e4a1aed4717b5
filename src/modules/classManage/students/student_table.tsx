/*
 * Draws the rows of a ClassStudents list in one of two layouts, and adds a column of actions where
 * the class allows them. The class is taken from the list's own query, so there are no actions
 * until something was queried. A tapped action is passed on with its student to ClassStudents,
 * which does the asking, sending and renewing.
 */
import { observer } from 'mobx-react-lite'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorCommonDefine } from '../../../common/qor_common_define'
import type { QorColumn } from '../../../common/table/qor_table'
import { QorTableList } from '../../../common/table/qor_table_list'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import type { ClassStudentBean } from '../model/class_student_bean'
import type { UserClassBean } from '../model/user_class_bean'
import type { ClassStudents } from './class_students'
import './student_table.css'

interface StudentTableProps {
  students: ClassStudents
  emptyTip?: string
  /** The header shows only above rows. */
  hidesEmptyHeader?: boolean
}

export const studentSearchHint = '输入学生姓名或手机号码搜索'

/** The students of a class or of a search, with the actions that their class allows. */
export const StudentTable = observer(function StudentTable(props: StudentTableProps) {
  const { students, emptyTip, hidesEmptyHeader = false } = props
  const { list } = students
  const isBare = hidesEmptyHeader && list.rows.length === 0
  return (
    <QorTableList
      className={`student-table ${isBare ? 'student-table--bare' : ''}`}
      head={list.head}
      pages={list}
      isNarrow
      rows={list.rows}
      {...layoutOf(actionColumns(students, list.query?.of))}
    >
      <QorLoaded load={list} loading={null} empty={<QorEmptyView tip={emptyTip} />} />
    </QorTableList>
  )
})

type Column = QorColumn<ClassStudentBean>

/** On a tablet a student takes one line, on a phone the ticket numbers stand below. */
function layoutOf(actions: readonly Column[]) {
  // The actions come last in both layouts. With them the flex values add up to 22 on a tablet
  // (4+3+3+4+4+4) and to 14 on a phone (4+2+4+4).
  return QorCommonDefine.isIpad()
    ? { columns: [...wideFacts, ...actions], rowHeight: 44 }
    : { columns: [...facts, ...actions], rowHeight: 50, below: tickets }
}

const facts: Column[] = [
  {
    title: '姓名/账号',
    flex: 4,
    cell: ({ name, username }) => (
      <span className="student-table__name">
        <b>{name}</b>
        <span>{username}</span>
      </span>
    ),
  },
  { title: '学号', flex: 2, cell: ({ stuNo }) => stuNo || '-' },
  { title: '手机号码', flex: 4, cell: ({ phoneNumber }) => phoneNumber || '-' },
]

/**
 * Built from facts, so a column added there appears in both layouts. The first keeps flex 4 and
 * the others get 3 whatever they had: 4, 2, 4 becomes 4, 3, 3.
 */
const wideFacts: Column[] = [
  ...facts.map((column, at) => ({ ...column, flex: at > 0 ? 3 : 4 })),
  { title: '校内准考证号', flex: 4, cell: ({ schoolTicketNumber }) => schoolTicketNumber || '-' },
  { title: '县市准考证号', flex: 4, cell: ({ cityRegNo }) => cityRegNo || '-' },
]

/**
 * Repeats the last two columns of wideFacts for the phone; a change of label or value there has to
 * be made here as well.
 */
function tickets({ schoolTicketNumber, cityRegNo }: ClassStudentBean) {
  return (
    <>
      <div>校内准考证号: {schoolTicketNumber || '-'}</div>
      <div>县市准考证号: {cityRegNo || '-'}</div>
    </>
  )
}

function actionColumns(students: ClassStudents, of: UserClassBean | undefined): Column[] {
  // With neither permission the whole column is left out instead of standing empty. Past this line
  // the class is defined, since a missing one has neither flag.
  if (!of?.canEditInfo && !of?.canResetPwd) return []
  const cell = (student: ClassStudentBean) => (
    <span className="student-table__actions">
      {of.canResetPwd && (
        <ZVInkWell callBack={() => void students.resetPassword(student)}>重置密码</ZVInkWell>
      )}
      {of.canEditInfo && <ZVInkWell callBack={() => students.edit(student)}>修改</ZVInkWell>}
    </span>
  )
  return [{ title: '操作', flex: 4, cell }]
}
