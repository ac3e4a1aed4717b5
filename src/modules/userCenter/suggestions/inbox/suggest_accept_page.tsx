/*
 * Shows the school's inbox once the state has found the module permission: a loading view first,
 * then either a refusal or the tabs. The tab bar and the tab views share one choice object, so
 * both follow the same selected source and report to the state's select. Each list has a state of
 * its own, made for its source.
 */
import { observer } from 'mobx-react-lite'
import { QorEmptyView } from '../../../../common/load/qor_empty_view'
import { QorLoadView } from '../../../../common/load/qor_load_view'
import { QorSafeStack } from '../../../../common/page/qor_safe_stack'
import { QorTabBar } from '../../../../common/tabs/qor_tab_bar'
import { QorTabViews } from '../../../../common/tabs/qor_tab_views'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { SuggestionList } from '../suggestion_views'
import { SuggestAcceptPageState } from './suggest_accept_page_state'
import type { SuggestSource } from './suggest_apply_bean'
import { SuggestApplyBeanCell } from './suggest_apply_bean_cell'
import { SuggestApplyListState } from './suggest_apply_list_state'
import './suggest_accept_page.css'

/** The school's inbox: the complaints of students, teachers and parents. */
export const SuggestAcceptPage = observer(function SuggestAcceptPage() {
  const state = useScreenState(() => new SuggestAcceptPageState())
  const { status, tabs, source } = state
  // Rebuilt at each drawing from observed values, so new counts reach the tab labels.
  const choice = { tabs, selected: source, onSelect: (value: SuggestSource) => state.select(value) }
  return (
    <QorSafeStack title="问题受理">
      {status === 'loading' && <QorLoadView />}
      {status === 'refused' && <QorEmptyView tip="未开通当前模块权限" />}
      {status === 'open' && (
        <div className="suggest-accept-page">
          <QorTabBar {...choice} className="suggest-accept-page__tabs" />
          <QorTabViews {...choice} discards>
            {(value) => <SuggestApplyListView source={value} />}
          </QorTabViews>
        </div>
      )}
    </QorSafeStack>
  )
})

function SuggestApplyListView({ source }: { source: SuggestSource }) {
  // The list state takes its source in the constructor and keeps it, so one state serves a single
  // tab.
  const { pages } = useScreenState(() => new SuggestApplyListState(source))
  return (
    <SuggestionList pages={pages}>
      {(model) => <SuggestApplyBeanCell source={source} model={model} />}
    </SuggestionList>
  )
}
