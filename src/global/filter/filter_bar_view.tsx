/*
 * Draws the filter bar of a list and opens its menus and its drawer. Grade and subject each have a
 * menu that changes the present filter at once, while the drawer works on a copy that replaces the
 * filter when confirmed. Both ways end in FilterBarState, which reports the new choice to the
 * owner of the bar. The owner's callback is reached through a ref, so the state need not be
 * rebuilt when it changes.
 */
import { observer } from 'mobx-react-lite'
import { useLayoutEffect, useRef } from 'react'
import { MenuArrow } from '../../common/icons/arrows'
import { CommonTextMenuPopup } from '../../common/pickers/common_text_menu_popup'
import { useScreenState } from '../../kit/life/use_screen_state'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import { OwnPicture } from '../../kit/frame/own_picture'
import { FilterBarState, type SelectedType } from './filter_bar_state'
import type { FilterChoice } from './filter_choice'
import { FilterDrawerPopupView } from './filter_drawer_popup_view'
import './filter_bar_view.css'

interface FilterBarViewProps {
  /** Told of every change. */
  callback: (choice: FilterChoice) => void
  /** Offers all that the school teaches, not only what is open to the user's roles. */
  isAllCourse?: boolean | undefined
  isShowType?: boolean | undefined
  isShowStatus?: boolean | undefined
  /** Of the top bar above, without the strip under the status bar. */
  appBarHeight?: number | undefined
}

const filterBarHeight = 42

/** The bar by which the user filters a list. It stands between the top bar and the list. */
export const FilterBarView = observer(function FilterBarView(props: FilterBarViewProps) {
  // What remains in sections, isShowType and isShowStatus, is passed on to the drawer alone.
  const { callback, isAllCourse = false, appBarHeight = 56, ...sections } = props
  const latest = useRef(callback)
  // Has no dependency list, so it runs after every commit and the ref holds the callback of the
  // latest render. Without it the state would go on calling the one it was first built with.
  useLayoutEffect(() => {
    latest.current = callback
  })
  const state = useScreenState(
    () => new FilterBarState(isAllCourse, (choice) => latest.current(choice)),
  )
  // The menus begin below both bars: with the default height 56 + 42 = 98.
  const top = appBarHeight + filterBarHeight
  return (
    <div className="filter-bar-view" style={{ height: filterBarHeight }}>
      <SelectorItem state={state} type="grade" top={top} />
      <SelectorItem state={state} type="subject" top={top} />
      <ZVInkWell
        callBack={() => showDrawer(state, sections)}
        clickGap={0}
        className="filter-bar-view__item"
      >
        筛选
        <OwnPicture src="images/icon_tool_sift.svg" alt="" width={14} height={14} />
      </ZVInkWell>
    </div>
  )
})

interface SelectorItemProps {
  state: FilterBarState
  type: SelectedType
  top: number
}

const SelectorItem = observer(function SelectorItem({ state, type, top }: SelectorItemProps) {
  const isShowing = state.showing === type
  return (
    <ZVInkWell
      callBack={() => showPopupSelector(state, type, top)}
      clickGap={0}
      className={`filter-bar-view__item ${isShowing ? 'filter-bar-view__item--showing' : ''}`}
    >
      <span className="filter-bar-view__text">{state.filter.choice[type].name}</span>
      <MenuArrow isOpen={isShowing} />
    </ZVInkWell>
  )
})

function showPopupSelector(state: FilterBarState, type: SelectedType, top: number): void {
  const { filter } = state
  // asks again when that has failed before
  void filter.options.load()
  // A function and not a value, because the list can arrive or change while the menu is open; the
  // getters below look it up at each read.
  const list = () => filter.listOf(type)
  const hasFailed = () => filter.options.status === 'failed'
  const menu = CommonTextMenuPopup.show({
    top,
    className: `filter-bar-view__menu filter-bar-view__menu--${type}`,
    get dataSource() {
      return hasFailed() ? ['重新加载'] : list().map(({ name }) => name)
    },
    get selectedIndex() {
      // Nothing is marked while the single entry is the one for reloading. A chosen code that the
      // list doesn't offer gives -1 as well.
      if (hasFailed()) return -1
      return list().findIndex(({ code }) => code === filter.choice[type].code)
    },
    onSelected: (index) => {
      // The failure is tested before the option, since index 0 then means reloading and not the
      // first entry of the list.
      const option = list()[index]
      // this menu has to be closed first, or its end would be told of the next one
      if (hasFailed()) void menu.result.then(() => showPopupSelector(state, type, top))
      else if (option) state.choose(type, option)
    },
    // Keeps the showing field in step with the menu, which is what highlights the item and turns
    // its arrow.
    isShowingCallback: (isShowing) => state.setShowing(isShowing ? type : undefined),
  })
}

function showDrawer(
  state: FilterBarState,
  sections: Pick<FilterBarViewProps, 'isShowType' | 'isShowStatus'>,
): void {
  // Steps and picks in the drawer change this copy, so closing it without confirming leaves the
  // bar's filter alone. The copy starts with the same loaded lists, and load is called in case
  // they failed before.
  const filter = state.filter.copy()
  void filter.options.load()
  ZVSheet.sheet(
    () => (
      <FilterDrawerPopupView
        {...sections}
        filter={filter}
        onConfirmListener={() => state.confirm(filter)}
      />
    ),
    { side: 'right' },
  )
}
