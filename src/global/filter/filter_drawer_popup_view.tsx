/*
 * Builds the drawer in which a whole filter is set: steppers for school year and semester, then
 * grids for grade, subject and, on request, type and status. Every control writes straight into
 * the FilterState it was given and the observers redraw from it; confirming merely closes the
 * layer and tells the owner. The frame, the steppers and the hook for the shown lists are exported
 * for use in other drawers.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { QorLoadView } from '../../common/load/qor_load_view'
import { QorCommonUiSetting } from '../../common/page/qor_common_ui_setting'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVConfirmBar } from '../../kit/sheets/zv_confirm_bar'
import { ZVPopupList } from '../../kit/sheets/zv_popup_list'
import type { FilterPart } from './filter_choice'
import { FilterOptionGrid } from './filter_option_grid'
import type { FilterState } from './filter_state'
import { FilterStepper } from './filter_stepper'
import './filter_drawer_popup_view.css'

/**
 * A code that is not listed here is shown as it is.
 */
const semesterNames = new Map([
  ['FIRST', '第一学期'],
  ['SECOND', '第二学期'],
])

interface FilterDrawerPopupViewProps {
  /** Changed while the drawer is open. */
  filter: FilterState
  isShowType?: boolean | undefined
  isShowStatus?: boolean | undefined
  onConfirmListener: () => void
}

/** The whole filter of a list, in a drawer. */
export const FilterDrawerPopupView = observer(function FilterDrawerPopupView(
  props: FilterDrawerPopupViewProps,
) {
  const { filter, isShowType = false, isShowStatus = false, onConfirmListener } = props
  return (
    <FilterDrawer onConfirm={onConfirmListener}>
      <TermSteppers filter={filter} />
      <OptionGrids filter={filter} isShowType={isShowType} isShowStatus={isShowStatus} />
    </FilterDrawer>
  )
})

/** The frame of a drawer whose choices count only after 确定. */
export const FilterDrawer = observer(function FilterDrawer(props: {
  onConfirm: () => void
  children: ReactNode
}) {
  const layer = useLayer()
  // The sole path to onConfirm: a drawer that is closed in another way reports nothing, and its
  // owner keeps the old filter.
  const confirm = () => {
    layer.close()
    props.onConfirm()
  }
  return (
    <div
      className="filter-drawer-popup-view"
      style={{ width: QorCommonUiSetting.instance.siftViewWidth }}
    >
      <ZVPopupList className="filter-drawer-popup-view__content">
        <h2 className="filter-drawer-popup-view__title">筛选</h2>
        {props.children}
      </ZVPopupList>
      <ZVConfirmBar onConfirm={confirm} />
    </div>
  )
})

export const TermSteppers = observer(function TermSteppers({ filter }: { filter: FilterState }) {
  // Both can be absent for a user without a current semester; the steppers then show empty texts,
  // and stepping back is still possible.
  const { term, semester } = filter.choice
  const code = semester?.semester ?? ''
  return (
    <>
      <FilterStepper
        name="学年"
        value={term?.termName ?? ''}
        neighbours={filter.nearTerms}
        onStep={(year) => filter.chooseTerm(year)}
      />
      <FilterStepper
        name="学期"
        value={semesterNames.get(code) ?? code}
        neighbours={filter.nearSemesters}
        onStep={(next) => filter.chooseSemester(next)}
      />
    </>
  )
})

const OptionGrids = observer(function OptionGrids(props: {
  filter: FilterState
  isShowType: boolean
  isShowStatus: boolean
}) {
  const { filter, isShowType, isShowStatus } = props
  const { shown, isWaiting } = useShownOptions(filter)
  // Reads the entries from shown, which may still be the previous semester's lists, but the
  // selection from the present choice. Grade and subject are locked meanwhile, so that no entry of
  // the old lists can be picked for the new semester. Type and status are fixed lists and stay
  // usable.
  const grid = (part: FilterPart, label: string, disabled = false) => (
    <FilterOptionGrid
      label={label}
      options={filter.listOf(part, shown)}
      selected={filter.choice[part]}
      disabled={disabled}
      onSelected={(option) => filter.choose(part, option)}
    />
  )
  return (
    <>
      {shown.status === 'failed' ? (
        <QorLoadView failure={shown.failure} retry={() => void shown.load()} />
      ) : (
        <>
          {grid('grade', '年级：', isWaiting)}
          {grid('subject', '学科：', isWaiting)}
        </>
      )}
      {isShowType && grid('type', '类型：')}
      {isShowStatus && grid('status', '状态：')}
    </>
  )
})

/** While another semester's lists are on their way the last ones stay, so that nothing jumps. */
export function useShownOptions({ options }: FilterState) {
  // Starts with the present lists even if these are still loading, as there are no earlier ones to
  // keep.
  const [shown, setShown] = useState(options)
  const isWaiting = options.status === 'loading'
  // Sets state during the render, which React answers by rendering again at once. The comparison
  // ends this after one extra round, as shown and options are then the same object. Failed lists
  // are taken over too, so the error and its retry belong to the present semester.
  if (!isWaiting && shown !== options) setShown(options)
  return { shown, isWaiting }
}
