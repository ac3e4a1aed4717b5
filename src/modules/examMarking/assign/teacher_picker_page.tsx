/*
 * Lets the user tick teachers in a searchable, filterable list and closes with the ticked ones.
 * The list, the search text and the selection live in one state object, which is passed down to
 * the rows, the bar at the bottom and the popup of picked teachers. Each of these parts observes
 * it by itself, so a tick in the list and a removal in the popup show up in all of them. The
 * filter drawer works on its own draft and reaches this state through `apply`.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Tick } from '../../../common/icons/tick'
import { QorSearchBar, QorSearchFilter } from '../../../common/input/qor_search_bar'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { QorSelectionBar, QorSelectionList } from '../../../common/pickers/qor_selection'
import { DictionaryUtils } from '../../../global/dictionary_utils'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { PopupWindow } from '../../../kit/sheets/popup_window'
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import { maskedPhone } from '../../../model/masked_phone'
import type { TeacherModel } from '../models/teacher_model'
import { TeacherPickerPageState } from './teacher_picker_page_state'
import { TeacherPickerSift } from './teacher_picker_sift'
import './teacher_picker_page.css'

interface Of {
  state: TeacherPickerPageState
}

/** Answers with the teachers who were picked. */
export const TeacherPickerPage = observer(function TeacherPickerPage({
  args,
}: PageProps<'/TeacherPickerPage'>) {
  const state = useScreenState(() => new TeacherPickerPageState(args))
  // Read here and not just in the callbacks below: an observer tracks what is read during its own
  // render, and those callbacks may run in another component's. As `shown` is already searched, a
  // search without hits gives the empty view too.
  const { filter, shown } = state
  // Does nothing until the first filter is known, because the drawer needs one to start from.
  const sift = () =>
    filter &&
    ZVSheet.sheet(
      () => (
        <TeacherPickerSift
          examPaperId={args.exam_paper_id}
          applied={filter}
          onApply={(next) => state.apply(next)}
        />
      ),
      { side: 'right' },
    )
  // In the order of the info line, school, subject, grade; names that are blank are dropped there
  // before joining.
  const names = filter ? [filter.school, filter.subject, filter.grade].map(({ name }) => name) : []
  return (
    <QorSafeStack title="选择教师">
      <div className="teacher-picker-page">
        <QorSearchBar
          placeholder="输入教师姓名/手机号码搜索"
          value={state.searchText}
          onChange={(text) => state.search(text)}
          onSubmit={(text) => state.search(text)}
        >
          <QorSearchFilter onTap={sift} />
        </QorSearchBar>
        <p className="teacher-picker-page__info">{names.filter(Boolean).join(' · ')}</p>
        <div className="teacher-picker-page__list">
          <QorLoaded
            load={state.teachers}
            isEmpty={() => shown.length === 0}
            empty={<QorEmptyView tip="暂无相关教师" />}
          >
            {() => shown.map((one, at) => <TeacherRow key={at} state={state} teacher={one} />)}
          </QorLoaded>
        </div>
        <SelectionBar state={state} />
      </div>
    </QorSafeStack>
  )
})

const TeacherRow = observer(function TeacherRow({
  state,
  teacher,
}: Of & { teacher: TeacherModel }) {
  // Compared by id, so a teacher picked earlier is ticked again in a newly loaded list.
  const isSelected = state.isSelected(teacher)
  return (
    <ZVInkWell
      callBack={() => state.toggle(teacher)}
      clickGap={0}
      pressed={isSelected}
      className="teacher-picker-page__row"
    >
      <Tick mark={isSelected} size={18} />
      <b>{teacher.name}</b>
      <span>{DictionaryUtils.getNameByGradeCode(teacher.gradeCode)}</span>
      <span className="teacher-picker-page__phone">{maskedPhone(teacher.phoneNumber)}</span>
    </ZVInkWell>
  )
})

const SelectionBar = observer(function SelectionBar({ state }: Of) {
  // Closing this layer with the selection is what answers the page that opened the picker. An
  // empty selection can be confirmed as well.
  const layer = useLayer<'/TeacherPickerPage'>()
  // Follows the popup, which gets the setter, so the bar also learns when the popup is closed from
  // elsewhere.
  const [isOpen, setOpen] = useState(false)
  const { selected } = state
  return (
    <QorSelectionBar
      count={selected.length}
      areDetailsOpen={isOpen}
      onDetails={() => PopupWindow.showPopWindow(() => <Selection state={state} />, setOpen)}
      onConfirm={() => layer.close(selected)}
    />
  )
})

/**
 * Takes the state and not a list of teachers: the popup is drawn apart from the page and has to
 * read the selection itself to shrink when someone is removed.
 */
const Selection = observer(function Selection({ state }: Of) {
  const entries = state.selected.map((teacher) => ({
    key: String(teacher.id),
    label: teacher.name,
    // Everyone listed here is selected, so toggling can only remove.
    onRemove: () => state.toggle(teacher),
  }))
  return (
    <div className="teacher-picker-page__selection">
      <ZVCommonSheet title="已选教师" height={300}>
        <QorSelectionList entries={entries} />
      </ZVCommonSheet>
    </div>
  )
})
