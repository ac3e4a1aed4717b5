/*
 * Shows the names in rows of four under a title that counts them, or a line of text when there are
 * none.
 */
import { ZVCommonSheet } from '../../kit/sheets/zv_common_sheet'
import { ZVPopupList } from '../../kit/sheets/zv_popup_list'
import './un_submit_student_sheet.css'

const columns = 4

/** The names of the students who have not handed in. */
export function UnSubmitStudentSheet({ students }: { students: readonly { stuName: string }[] }) {
  // Names may repeat, which is why rows and names are keyed by place further down.
  const names = students.map(({ stuName }) => stuName)
  // Rounding up keeps a last row that isn't full: 9 names make rows of 4, 4 and 1. No names make
  // no rows.
  const rows = Array.from({ length: Math.ceil(names.length / columns) }, (_, row) =>
    names.slice(row * columns, (row + 1) * columns),
  )
  const title = (
    <>
      未提交学生（<em className="un-submit-student-sheet__count">{names.length}</em>人）
    </>
  )
  return (
    <ZVCommonSheet title={title} height="auto">
      <ZVPopupList className="un-submit-student-sheet" tabIndex={0}>
        {names.length === 0 && <p className="un-submit-student-sheet__none">暂无未提交学生</p>}
        {rows.map((row, index) => (
          <div key={index} className="un-submit-student-sheet__row">
            {row.map((name, column) => (
              <span key={column}>{name}</span>
            ))}
          </div>
        ))}
      </ZVPopupList>
    </ZVCommonSheet>
  )
}
