/*
 * Draws one receiving teacher with a delete button and a number field. Typed text goes through a
 * formatter built from the row's limit, and the result is reported to the owner, which passes a
 * changed row back. A count that no longer fits is kept and shown with its fault.
 */
import { useInputFormatters } from '../../../common/input/use_input_formatters'
import { QorPortrait } from '../../../common/people/qor_portrait'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import type { AssignRow } from './assign_page_state'
import { countFault, ZeroFilterFormatter } from './zero_filter_formatter'
import './assign_teacher_list_cell.css'

interface AssignTeacherListCellProps {
  row: AssignRow
  onDeleteClick: () => void
  /**
   * Undefined when the field has been emptied.
   */
  onInputDone: (count: number | undefined) => void
}

/** A teacher who takes tasks over, and how many. */
export function AssignTeacherListCell(props: AssignTeacherListCellProps) {
  const { row, onDeleteClick, onInputDone } = props
  const { teacher, count } = row
  // Text that isn't all digits is reported as undefined rather than converted, since `Number('')`
  // would give 0 and an emptied field would then be shown as faulty.
  const field = useInputFormatters(
    String(count ?? ''),
    (text) => onInputDone(/^\d+$/.test(text) ? Number(text) : undefined),
    [new ZeroFilterFormatter(row)],
  )
  // a count that was typed for another question
  const fault = count === undefined ? undefined : countFault(count, row)
  return (
    <div role="group" aria-label={teacher.name} className="assign-teacher-list-cell">
      <div className="assign-teacher-list-cell__head">
        <QorPortrait name={teacher.name} size={28} />
        {teacher.name}
        <ZVInkWell callBack={onDeleteClick} className="assign-teacher-list-cell__delete">
          删除
        </ZVInkWell>
      </div>
      <label className="assign-teacher-list-cell__count">
        任务量：
        <input
          inputMode="numeric"
          autoComplete="off"
          placeholder="请输入需要指派的任务量"
          aria-invalid={fault !== undefined}
          {...field}
        />
      </label>
      {fault && <p className="assign-teacher-list-cell__fault">{fault}</p>}
    </div>
  )
}
