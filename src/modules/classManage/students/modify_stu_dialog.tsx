/*
 * Shows a dialog with one input for each entry of rows and saves them all together. The inputs
 * read and change the same ModifyStuState, which checks and sends the values; its answer decides
 * whether the dialog closes and whether the caller is told. While a save runs, the inputs are
 * read-only and the confirm button has no handler.
 */
import { observer } from 'mobx-react-lite'
import type { QorInputFormatter } from '../../../common/input/qor_input_formatter'
import { useInputFormatters } from '../../../common/input/use_input_formatters'
import { ZVTextFieldEmojiFormatter } from '../../../common/input/zv_text_field_emoji_formatter'
import { ZVTextFieldLengthFormatter } from '../../../common/input/zv_text_field_length_formatter'
import { ZVDialog } from '../../../kit/alerts/zv_dialog'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVConfirmBar } from '../../../kit/sheets/zv_confirm_bar'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import type { ClassStudentBean } from '../model/class_student_bean'
import { ModifyStuState, type StudentField, stuNoFormatter } from './modify_stu_state'
import './modify_stu_dialog.css'

interface Row {
  field: StudentField
  label: string
  hint?: string
  formatters?: QorInputFormatter[]
}

/**
 * The order here is the order on screen, and field doubles as the React key, so it must stay
 * unique. The formatters are made once and serve each opening of the dialog, so they must keep
 * nothing about a student.
 */
const rows: Row[] = [
  {
    field: 'stuName',
    label: '学生姓名:',
    formatters: [
      new ZVTextFieldEmojiFormatter(),
      new ZVTextFieldLengthFormatter(10, () => ZVToast.show('学生姓名不可超过10个字符')),
    ],
  },
  { field: 'stuNo', label: '学号:', hint: '仅支持1-99的数字', formatters: [stuNoFormatter] },
  { field: 'phoneNumber', label: '手机号码:' },
  { field: 'schoolRegNo', label: '校内准考证号:' },
  { field: 'cityRegNo', label: '县市准考证号:' },
]

/** `onSaved` is told also when the dialog was left before the reply came. */
export function showModifyStuDialog(student: ClassStudentBean, onSaved: () => void): void {
  // Made outside the component, so that drawing the dialog again keeps what was typed.
  const state = new ModifyStuState(student)
  ZVDialog.show(() => <ModifyStuDialog state={state} onSaved={onSaved} />)
}

const ModifyStuDialog = observer(function ModifyStuDialog(props: {
  state: ModifyStuState
  onSaved: () => void
}) {
  const { state, onSaved } = props
  const layer = useLayer()
  const save = async () => {
    // With true the dialog closes and the caller is told; with false it closes and the caller is
    // not told; with undefined it stays open with the typed values.
    const isSaved = await state.save()
    if (isSaved !== undefined) layer.close()
    if (isSaved) onSaved()
  }
  return (
    <div className="modify-stu-dialog">
      <h2>修改</h2>
      <ZVPopupList className="modify-stu-dialog__rows">
        {rows.map((row) => (
          <Field key={row.field} row={row} state={state} />
        ))}
      </ZVPopupList>
      <ZVConfirmBar
        confirmTitle="保存"
        onConfirm={state.saving.isRunning ? undefined : () => void save()}
        btnMargin={0}
        topLine={false}
      />
    </div>
  )
})

const Field = observer(function Field({ row, state }: { row: Row; state: ModifyStuState }) {
  const { field, label, hint, formatters = [] } = row
  const input = useInputFormatters(
    state.values[field],
    (text) => state.change(field, text),
    formatters,
  )
  // The numeric inputMode only suggests a keyboard and refuses no letters. Digits are enforced for
  // stuNo alone, by its formatter.
  return (
    <label>
      {label}
      <input
        className="bare-input"
        {...input}
        inputMode={field === 'stuName' ? 'text' : 'numeric'}
        placeholder={hint}
        autoComplete="off"
        readOnly={state.saving.isRunning}
      />
    </label>
  )
})
