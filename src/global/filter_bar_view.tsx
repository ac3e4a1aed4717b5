/*
 * Draws the bar with the chosen grade, the chosen subject and a button for the filter drawer, all
 * read from one `FilterBarState`. A pick in one of the two lists changes the bar's present filter
 * at once, whereas the drawer works on a copy that takes its place on confirmation. Both ways end
 * in `callback` with the resulting choice, so whoever shows the bar can load its list from there.
 */
import { observer } from 'mobx-react-lite'
import { ZVInkWell } from '../kit/zv_ink_well'
import { ZVPopup } from '../kit/zv_popup'
import { ZVSheet } from '../kit/zv_sheet'
import { useScreenState } from '../kit/use_screen_state'
import { FilterBarState, type SelectedType } from './filter_bar_state'
import type { FilterChoice } from './filter_choice'
import { FilterDrawerPopupView } from './filter_drawer_popup_view'
import { PopupSelectorWidget } from './popup_selector_widget'
import './filter_bar_view.css'

interface FilterBarViewProps {
  /** Told of every change. */
  callback: (choice: FilterChoice) => void
  /** Offers all that the school teaches, not only what is open to the user's roles. */
  isAllCourse?: boolean | undefined
  isShowType?: boolean | undefined
  isShowStatus?: boolean | undefined
  /** Of the screen's top bar, without the strip under the status bar. */
  appBarHeight?: number | undefined
}

/**
 * In pixels. It sets the bar's height and also where a menu begins, so the two must change
 * together: with the default top bar of 56, a menu opens 56 + 42 = 98px below the safe area.
 */
const filterBarHeight = 42

/** The bar below the top bar of a list, by which the user filters it. */
export const FilterBarView = observer(function FilterBarView(props: FilterBarViewProps) {
  const { callback, isAllCourse = false, isShowType, isShowStatus, appBarHeight = 56 } = props
  const bar = useScreenState(() => new FilterBarState(isAllCourse))
  const { grade, subject } = bar.filter.choice
  const showPopupSelector = (type: SelectedType) =>
    openPopupSelector(type, bar, appBarHeight + filterBarHeight, callback)
  const showDrawer = () => {
    // Only `onConfirmListener` puts this copy into the bar, so until then the bar goes on showing
    // the old filter.
    const filter = bar.filter.copy()
    const onConfirmListener = () => {
      bar.confirm(filter)
      callback(filter.choice)
    }
    // Not awaited, so the drawer opens without waiting for the grades and subjects.
    void filter.options.load()
    ZVSheet.sheet(
      () => <FilterDrawerPopupView {...{ filter, isShowType, isShowStatus, onConfirmListener }} />,
      { side: 'right' },
    )
  }
  return (
    <div className="filter-bar-view" style={{ height: filterBarHeight }}>
      <BarItem
        text={grade.name}
        isShowing={bar.showing === 'grade'}
        callBack={() => showPopupSelector('grade')}
      />
      <BarItem
        text={subject.name}
        isShowing={bar.showing === 'subject'}
        callBack={() => showPopupSelector('subject')}
      />
      <ZVInkWell callBack={showDrawer} clickGap={0} className="filter-bar-view__item">
        筛选
        <img src="images/icon_tool_sift.svg" alt="" width={14} height={14} />
      </ZVInkWell>
    </div>
  )
})

function BarItem(props: { text: string; isShowing: boolean; callBack: () => void }) {
  const { text, isShowing, callBack } = props
  const state = isShowing ? 'filter-bar-view__item--showing' : ''
  return (
    <ZVInkWell callBack={callBack} clickGap={0} className={`filter-bar-view__item ${state}`}>
      <span className="filter-bar-view__text">{text}</span>
      <img
        src={isShowing ? 'images/icon_menu_up.svg' : 'images/icon_menu_down.svg'}
        alt=""
        width={8}
        height={5}
      />
    </ZVInkWell>
  )
}

/**
 * Hangs the list for `type` below the bar. The filter is taken once, on opening, and every pick in
 * this menu goes to that object.
 */
function openPopupSelector(
  type: SelectedType,
  bar: FilterBarState,
  top: number,
  callback: (choice: FilterChoice) => void,
): void {
  const { filter } = bar
  void filter.options.load()
  const menu = ZVPopup.showMenu(
    () => (
      <PopupSelectorWidget
        top={top}
        dataSource={type === 'grade' ? filter.options.gradeList : filter.subjectList}
        selectedData={filter.choice[type]}
        selectedCallback={(option) => {
          // The pick comes before the callback, which would otherwise be handed the former choice.
          if (type === 'grade') filter.chooseGrade(option)
          else filter.chooseSubject(option)
          callback(filter.choice)
        }}
      />
    ),
    { insets: { top: `calc(var(--safe-area-top) + ${top}px)` } },
  )
  bar.setShowing(type)
  // Turns the item's arrow down again once the menu's result is there, however the menu came to
  // give it.
  void menu.result.then(() => bar.setShowing(undefined))
}
