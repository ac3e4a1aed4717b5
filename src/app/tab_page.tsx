import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { QorTabBar } from '../common/tabs/qor_tab_bar'
import { host } from '../host/current_host'
import { useScreenState } from '../kit/life/use_screen_state'
import { useBackHandler, useLayer } from '../kit/navigation/zv_navigator_view'
import { QorRouter } from '../kit/navigation/qor_router'
import type { HomeTab } from '../kit/navigation/qor_routes'
import { OwnPicture } from '../kit/frame/own_picture'
import { lazyPage } from './lazy_page'
import { TabPageState } from './tab_page_state'
import './tab_page.css'

const tabs = Object.values(
  import.meta.glob<HomeTab>('../**/*.tab.ts', { eager: true, import: 'tab' }),
)
  .toSorted((one, other) => one.place - other.place)
  .map((tab) => ({ ...tab, Page: lazyPage(tab.page, () => QorRouter.fetchCode(tab.next)) }))

/** So that a tab shows at the first tap. What fails is fetched again when it is opened. */
function fetchTabs(): void {
  for (const { Page } of tabs) Page.fetchCode().catch(() => {})
}

// the first tab shows as soon as the user is logged in
tabs[0]?.Page.fetchCode().catch(() => {})

const barTabs = tabs.map(({ label, icon }, value) => ({
  value,
  label,
  // both are there from the start, so that the chosen one shows at once
  icon: (
    <span className="tab-page__icons">
      <OwnPicture src={`images/${icon}.svg`} alt="" width={24} height={24} />
      <OwnPicture src={`images/${icon}_pressed.svg`} alt="" width={24} height={24} />
    </span>
  ),
}))

/** The main screen of a logged-in user. A tab's screen is made anew each time it is chosen. */
export const TabPage = observer(function TabPage() {
  const layer = useLayer()
  const state = useScreenState(() => new TabPageState(layer))
  useBackHandler(() => host().leaveApp())
  useEffect(fetchTabs, [])
  const chosen = tabs[state.selectedIndex]
  return (
    <div className="tab-page">
      <div
        key={`${state.selectedIndex} ${state.semester}`}
        className="tab-page__screen"
        role="tabpanel"
      >
        {chosen && <chosen.Page />}
      </div>
      <QorTabBar
        look="foot"
        tabs={barTabs}
        selected={state.selectedIndex}
        onSelect={(index) => state.select(index)}
      />
    </div>
  )
})
