/*
 * Draws the three monitor pages, which differ in the request they make and in how the reply
 * becomes tabs. Each creates a MonitorFrameState and gives it to the same frame, which shows the
 * tabs once they are there and offers a retry after a failure. View then picks the component for
 * the chosen tab. The view of a module is itself a row of tabs, so the drawing recurses there.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { QorEmptyView } from '../../common/load/qor_empty_view'
import { QorLoadView } from '../../common/load/qor_load_view'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { QorTabBar } from '../../common/tabs/qor_tab_bar'
import { QorTabViews } from '../../common/tabs/qor_tab_views'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { MonitorFrameState } from './monitor_frame_state'
import { moduleTabs, onlineOrFreelyTabs, scheduleOrReadingTabs } from './monitor_tabs'
import type { MonitorTab, MonitorView } from './monitor_view'
import { MonitorHomeworkProgressTab, MonitorOnlineTab, MonitorVideoTab } from './tabs/class_tabs'
import { MonitorMarkingTab } from './tabs/monitor_marking_tab'
import { MonitorStudentTab } from './tabs/monitor_student_tab'
import './views/homework_monitor.css'

export function OnlineOrFreelyMonitorPage({ args }: PageProps<'/OnlineOrFreelyMonitorPage'>) {
  const state = useScreenState(() =>
    MonitorFrameState.ofInfo(args.homework_id, (info) => onlineOrFreelyTabs(args, info)),
  )
  return <MonitorFrame title={args.homework_name} state={state} />
}

export function ScheduleOrReadingMonitorPage({ args }: PageProps<'/ScheduleOrReadingMonitorPage'>) {
  const state = useScreenState(() =>
    MonitorFrameState.ofInfo(args.homework_id, (info) => scheduleOrReadingTabs(args, info)),
  )
  return <MonitorFrame title={args.homework_name} state={state} />
}

export function HolidayHomeworkModulesMonitorPage({
  args,
}: PageProps<'/HolidayHomeworkModulesMonitorPage'>) {
  // Asks for the modules instead of the flags of one homework. Each module becomes a tab, and all
  // but the video hold tabs of their own.
  const state = useScreenState(() =>
    MonitorFrameState.ofModules(args.homework_id, (modules) => moduleTabs(args, modules)),
  )
  return <MonitorFrame title={args.homework_name} state={state} />
}

/**
 * The pages above are no observers. The load is read here, so this is the component that must
 * follow its changes.
 */
const MonitorFrame = observer(function MonitorFrame(props: {
  title: string
  state: MonitorFrameState
}) {
  const { tabs } = props.state
  // An empty list is truthy too: it reaches MonitorTabs, which then tells that there is nothing,
  // where a check of the length would leave the page blank.
  const { value, status, failure } = tabs
  return (
    <QorSafeStack title={props.title}>
      {value && <MonitorTabs tabs={value} look="line" />}
      {status === 'failed' && (
        <QorLoadView failure={failure} tip="加载失败" retry={() => void tabs.reload()} />
      )}
    </QorSafeStack>
  )
})

/** A view begins anew each time it is chosen. Those under pills can't be swiped. */
function MonitorTabs({ tabs, look }: { tabs: MonitorTab[]; look: 'line' | 'pills' }) {
  // Each row of tabs has its own choice. The pills of a module start at the first again whenever
  // that module's view begins anew.
  const [selected, onSelect] = useState(0)
  // Catches the empty list, as of a module with all its flags off, because index 0 then finds
  // nothing.
  if (!tabs[selected]) return <QorEmptyView tip="暂无数据" />
  // The position in the array serves as the value, so what the bar or a swipe hands back can index
  // the tabs directly.
  const choice = { tabs: tabs.map(({ label }, value) => ({ label, value })), selected }
  return (
    <div className="homework-monitor">
      <QorTabBar {...choice} onSelect={onSelect} look={look} />
      <QorTabViews {...choice} onSelect={look === 'line' ? onSelect : undefined} discards>
        {(index) => tabs[index] && <View view={tabs[index].view} />}
      </QorTabViews>
    </div>
  )
}

/**
 * Most kinds spread their fields into props, so a field renamed in MonitorView must be renamed in
 * the component as well. The marking view is passed whole.
 */
function View({ view }: { view: MonitorView }) {
  // A new kind needs a case here, since without one the function returns undefined.
  switch (view.kind) {
    case 'online':
      return <MonitorOnlineTab {...view} />
    case 'marking':
      return <MonitorMarkingTab view={view} />
    case 'student':
      return <MonitorStudentTab {...view} />
    case 'progress':
      return <MonitorHomeworkProgressTab {...view} />
    case 'video':
      return <MonitorVideoTab {...view} />
    case 'module':
      return <MonitorTabs tabs={view.tabs} look="pills" />
  }
}
