/*
 * Lays out the teacher's library: a tab for each source, a row of tools and the list of the
 * selected tab. The page state owns the source, the filter and the lists, and the components only
 * read it and report choices back. The tab bar and the tab views share one choice object, so both
 * show the same tab and change it through select.
 */
import { observer } from 'mobx-react-lite'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { QorTabBar } from '../../common/tabs/qor_tab_bar'
import { QorTabViews } from '../../common/tabs/qor_tab_views'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import { OwnPicture } from '../../kit/frame/own_picture'
import { VERefreshView } from './ve_refresh_view'
import { VideoExplainSift } from './video_explain_sift'
import { VideoexplainListPageState } from './videoexplain_list_page_state'
import { type ExplainSource, sourceLabels } from './videoexplain_model'
import './videoexplain_column.css'
import './videoexplain_list_page.css'

/**
 * Object.entries keeps the order of the keys, so sourceLabels decides the order of the tabs. It
 * types the keys as plain strings, hence the cast.
 */
const tabs = Object.entries(sourceLabels).map(([value, label]) => ({
  value: value as ExplainSource,
  label,
}))

/** The explanations that the teacher has recorded, by what they explain. */
export const VideoexplainListPage = observer(function VideoexplainListPage({
  args,
}: PageProps<'/VideoexplainListPage'>) {
  const state = useScreenState(() => new VideoexplainListPageState())
  const { source, lists } = state
  const choice = { tabs, selected: source, onSelect: (tab: ExplainSource) => state.select(tab) }
  return (
    <QorSafeStack title={args}>
      <div className="videoexplain-column">
        <QorTabBar {...choice} />
        <ToolRow state={state} />
        <QorTabViews {...choice} discards>
          {(tab) => lists[tab] && <VERefreshView pages={lists[tab]} />}
        </QorTabViews>
      </div>
    </QorSafeStack>
  )
})

/**
 * The count belongs to the list of the selected tab and reads 0 while there is none.
 */
const ToolRow = observer(function ToolRow({ state }: { state: VideoexplainListPageState }) {
  const { scope, filter } = state
  // The drawer starts from the filter applied when it is opened. What it reports on confirming
  // goes through apply, which loads the list anew, and closing it otherwise leaves the page's
  // filter alone.
  const sift = () => {
    const drawer = <VideoExplainSift applied={filter} onApply={(chosen) => state.apply(chosen)} />
    ZVSheet.sheet(() => drawer, { side: 'right' })
  }
  // Without a scope there is no semester to search in, so the button gets no action. The search
  // receives source and semester only: the subject, grade and class chosen in the drawer don't
  // narrow it.
  const search =
    scope &&
    (() => void QorRouter.jumpToPageWithNavigator('/VideoexplainSearchPage', { arguments: scope }))
  return (
    <div className="videoexplain-list-page__tools">
      <p>
        共 <span>{state.lists[state.source]?.totalCount ?? 0}</span> 个视频
      </p>
      <ZVInkWell callBack={sift} clickGap={0}>
        <OwnPicture src="images/icon_tool_sift.svg" alt="" width={14} height={14} />
        筛选
      </ZVInkWell>
      <hr />
      <ZVInkWell callBack={search}>
        <OwnPicture src="images/icon_tool_search.svg" alt="" width={14} height={14} />
        搜索
      </ZVInkWell>
    </div>
  )
})
