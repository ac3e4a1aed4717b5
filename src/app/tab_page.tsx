import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { host } from '../host/current_host'
import { useScreenState } from '../kit/life/use_screen_state'
import { useBackHandler, useLayer } from '../kit/navigation/zv_navigator_view'
import { lazyPage } from './lazy_page'
import { NotOpenPage } from './not_open_page'
import { TabPageState } from './tab_page_state'
import './tab_page.css'

const ExamMarkingListPage = lazyPage(
  async () =>
    (await import('../modules/examMarking/pages/exam_marking_list_page')).ExamMarkingListPage,
)
const UserCenterPage = lazyPage(
  async () => (await import('../modules/userCenter/user_center_page')).UserCenterPage,
)

interface Tab {
  label: string
  icon: string
  build: () => ReactNode
}

const tabs: Tab[] = [
  notOpen('学情分析', 'tab_learning_analysis'),
  { label: '考试阅卷', icon: 'tab_mark_task', build: () => <ExamMarkingListPage /> },
  notOpen('作业批改', 'tab_classwork_mark'),
  notOpen('练习批改', 'tab_homework_mark'),
  { label: '个人中心', icon: 'tab_personal_center', build: () => <UserCenterPage /> },
]

function notOpen(label: string, icon: string): Tab {
  return { label, icon, build: () => <NotOpenPage title={label} /> }
}

/** So that a tab shows at the first tap. */
function fetchTabs(): void {
  // what fails is fetched again when it is opened
  for (const page of [ExamMarkingListPage, UserCenterPage]) page.fetchCode().catch(() => {})
}

/** The main screen of a logged-in user. A tab's screen is made anew each time it is chosen. */
export const TabPage = observer(function TabPage() {
  const layer = useLayer()
  const state = useScreenState(() => new TabPageState(layer))
  useBackHandler(() => host().leaveApp())
  useEffect(fetchTabs, [])
  return (
    <div className="tab-page">
      <div key={state.selectedIndex} className="tab-page__screen" role="tabpanel">
        {tabs[state.selectedIndex]?.build()}
      </div>
      <div className="tab-page__bar" role="tablist">
        {tabs.map((tab, index) => (
          <TabButton
            key={tab.label}
            tab={tab}
            isSelected={index === state.selectedIndex}
            onSelect={() => state.select(index)}
          />
        ))}
      </div>
    </div>
  )
})

function TabButton(props: { tab: Tab; isSelected: boolean; onSelect: () => void }) {
  const { tab, isSelected, onSelect } = props
  return (
    <button
      type="button"
      className="tab-page__tab"
      role="tab"
      aria-selected={isSelected}
      onClick={onSelect}
    >
      {/* both are there from the start, so that the chosen one shows at once */}
      <span className="tab-page__icons">
        <img src={`images/${tab.icon}.svg`} alt="" width={24} height={24} />
        <img src={`images/${tab.icon}_pressed.svg`} alt="" width={24} height={24} />
      </span>
      {tab.label}
    </button>
  )
}
