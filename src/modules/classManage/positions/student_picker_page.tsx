/*
 * Lets the user search a class's students, tick those who are to hold a position and save the
 * choice. The search bar, the rows, the selection bar and the sheet of chosen students all work on
 * one state object, so a tick in one place shows in the others. The screen closes with true after
 * a successful save, which tells the opener to reload, and without a result when the user just
 * leaves.
 */
import { observer } from 'mobx-react-lite'
import { Tick } from '../../../common/icons/tick'
import { QorSearchBar } from '../../../common/input/qor_search_bar'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { QorSelectionBar, QorSelectionSheet } from '../../../common/pickers/qor_selection'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import { StudentPickerPageState } from './student_picker_page_state'
import './student_picker_page.css'

interface Props {
  state: StudentPickerPageState
}

/** Chooses the holders of one class position, and saves them. */
export const StudentPickerPage = observer(function StudentPickerPage({
  args,
}: PageProps<'/StudentPickerPage'>) {
  const layer = useLayer<'/StudentPickerPage'>()
  const state = useScreenState(() => new StudentPickerPageState(args))
  // After a failed save the screen stays open with the choice as it was, so the user can try
  // again.
  const save = async () => (await state.save()) && layer.close(true)
  // The sheet gets the live state and not a copy of the choice: removing a student there also
  // unticks the row below.
  const showChoice = () => ZVSheet.sheet(() => <SelectionSheet state={state} />)
  // the screen below has to learn how a save has ended
  const leave = () => state.saving.isRunning || layer.close()
  return (
    <QorSafeStack title={`设置${args.subject_name}`} navBackClick={leave}>
      <div className="student-picker">
        <QorSearchBar
          placeholder="输入姓名搜索"
          value={state.searchText}
          onChange={(text) => state.search(text)}
          onSubmit={(text) => state.search(text)}
        />
        <div className="student-picker__list">
          <QorLoaded load={state.students}>
            {() => (
              <div className="student-picker__rows">
                <StudentRows state={state} />
              </div>
            )}
          </QorLoaded>
        </div>
        <QorSelectionBar
          count={state.selected.length}
          onDetails={showChoice}
          onConfirm={() => void save()}
        />
      </div>
    </QorSafeStack>
  )
})

/**
 * The matches and the choice are read in this component's own render, so as an observer it follows
 * both searching and ticking.
 */
const StudentRows = observer(function StudentRows({ state }: Props) {
  // The number shown is the place among the current matches, from 1 and padded to two digits:
  // index 0 gives 01, index 11 gives 12. A search therefore renumbers the rows, and the number is
  // not the student's stuNo.
  return state.shown.map((student, index) => {
    // Compared by identity: the choice holds the very objects of the loaded list.
    const isSelected = state.selected.includes(student)
    return (
      <button
        key={String(student.id)}
        type="button"
        role="checkbox"
        aria-checked={isSelected}
        className="student-picker__row"
        onClick={() => state.toggle(student)}
      >
        <span className="student-picker__number">
          <Tick mark={isSelected} size={18} />
          {String(index + 1).padStart(2, '0')}
        </span>
        <span>{student.name}</span>
        <span className="student-picker__positions">{student.positionNames.join('、') || '-'}</span>
      </button>
    )
  })
})

/**
 * Lists the chosen students in the order of the choice, including those whom the current search
 * hides from the rows.
 */
const SelectionSheet = observer(function SelectionSheet({ state }: Props) {
  const entries = state.selected.map((student) => ({
    key: String(student.id),
    label: student.name,
    // An entry is a chosen student, so toggling it takes the student out.
    onRemove: () => state.toggle(student),
  }))
  return <QorSelectionSheet height={300} entries={entries} />
})
