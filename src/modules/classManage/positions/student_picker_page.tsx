import { observer } from 'mobx-react-lite'
import { QorSearchBar } from '../../../common/input/qor_search_bar'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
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
  const hasChoice = state.selected.length > 0
  const save = async () => (await state.save()) && layer.close(true)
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
        <StudentRows state={state} />
        <div className="student-picker__bar student-picker__bar--foot">
          <Count state={state} />
          <ZVSingleBtn
            callBack={hasChoice ? showChoice : undefined}
            className="student-picker__link"
          >
            详细
            <img src="images/icon_menu_up.svg" alt="" width={8} height={5} />
          </ZVSingleBtn>
          <ZVSingleBtn
            callBack={hasChoice ? () => void save() : undefined}
            className="student-picker__save"
          >
            确定
          </ZVSingleBtn>
        </div>
      </div>
    </QorSafeStack>
  )
})

const StudentRows = observer(function StudentRows({ state }: Props) {
  return (
    <div className="student-picker__list student-picker__list--grid">
      {state.shown.map((student, index) => {
        const isSelected = state.selected.includes(student)
        const mark = isSelected ? 'correct_option_select' : 'correct_option'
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
              <img src={`images/${mark}.svg`} alt="" width={18} height={18} />
              {String(index + 1).padStart(2, '0')}
            </span>
            <span>{student.name}</span>
            <span className="student-picker__positions">
              {student.positionNames.join('、') || '-'}
            </span>
          </button>
        )
      })}
    </div>
  )
})

const Count = observer(function Count({ state }: Props) {
  return (
    <span>
      已选：<em>{state.selected.length}</em> 人
    </span>
  )
})

const SelectionSheet = observer(function SelectionSheet({ state }: Props) {
  const layer = useLayer()
  return (
    <div className="student-picker student-picker--sheet">
      <div className="student-picker__bar">
        <Count state={state} />
        <ZVSingleBtn callBack={() => layer.close()} className="student-picker__link">
          确定
        </ZVSingleBtn>
      </div>
      <div className="student-picker__list">
        {state.selected.map((student) => (
          <div key={String(student.id)} className="student-picker__bar">
            {student.name}
            <ZVSingleBtn callBack={() => state.toggle(student)} className="student-picker__remove">
              移除
            </ZVSingleBtn>
          </div>
        ))}
      </div>
    </div>
  )
})
