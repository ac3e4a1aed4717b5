/*
 * Shows a search bar above the explanations it finds. Typing only stores the text in the state,
 * submitting starts the search through the state's pages, and cancelling closes the layer of the
 * page.
 */
import { observer } from 'mobx-react-lite'
import { QorSearchBar, QorSearchCancel } from '../../common/input/qor_search_bar'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { VERefreshView } from './ve_refresh_view'
import { sourceLabels } from './videoexplain_model'
import { VideoexplainSearchPageState } from './videoexplain_search_page_state'
import './videoexplain_column.css'

/** Finds the explanations of one source and semester by the name of what they explain. */
export const VideoexplainSearchPage = observer(function VideoexplainSearchPage({
  args,
}: PageProps<'/VideoexplainSearchPage'>) {
  const layer = useLayer()
  // The arguments fix source and semester, so every search stays within the tab and semester it
  // was opened from. They also choose the placeholder: EXAM_CENTER gives 输入考试名称.
  const state = useScreenState(() => new VideoexplainSearchPageState(args))
  return (
    <QorSafeStack title="搜索">
      <div className="videoexplain-column">
        <QorSearchBar
          placeholder={`输入${sourceLabels[args.source]}名称`}
          value={state.keyword}
          onChange={(text) => state.type(text)}
          onSubmit={() => void state.pages.search()}
        >
          <QorSearchCancel onTap={() => layer.close()} />
        </QorSearchBar>
        <VERefreshView pages={state.pages} />
      </div>
    </QorSafeStack>
  )
})
