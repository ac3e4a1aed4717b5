/*
 * Shows a sheet with the number and the names of the students it is given, laid out in rows of
 * four.
 */
import { ZVCommonSheet } from '../../kit/sheets/zv_common_sheet'
import type { StuInfoModel } from '../models/homework_detail_model'
import './un_submit_student_sheet.css'

const columns = 4

/** The names of the students who have not handed in. */
export function UnSubmitStudentSheet({ students }: { students: readonly StuInfoModel[] }) {
  const names = students.map(({ stuName }) => stuName)
  // Each row takes the next four names, and `slice` simply ends early on the last one: five names
  // give floor(5 / 4) + 1 = 2 rows, one of four names and one of a single name.
  const rows = Array.from({ length: Math.floor(names.length / columns) + 1 }, (_, row) =>
    names.slice(row * columns, (row + 1) * columns),
  )
  const title = (
    <>
      未提交学生（<em className="un-submit-student-sheet__count">{names.length}</em>人）
    </>
  )
  return (
    <ZVCommonSheet title={title} height="auto">
      <div className="un-submit-student-sheet">
        {rows.map((row, index) => (
          <div key={index} className="un-submit-student-sheet__row">
            {row.map((name, column) => (
              <span key={column}>{name}</span>
            ))}
          </div>
        ))}
      </div>
    </ZVCommonSheet>
  )
}
