import { observer } from 'mobx-react-lite'
import { QorSearchBar, QorSearchCancel } from '../../../common/input/qor_search_bar'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { HDHolidayListCard, HDListItemCell } from '../../homework/cards/hd_cards'
import { HolidayHomeworkSearchPageState } from './holiday_homework_search_page_state'
import './holiday_homework_search_page.css'

/** Finds a student's homework in one holiday task by its name. */
export const HolidayHomeworkSearchPage = observer(function HolidayHomeworkSearchPage({
  args,
}: PageProps<'/HolidayHomeworkSearchPage'>) {
  const layer = useLayer()
  const state = useScreenState(() => new HolidayHomeworkSearchPageState(args))
  const { results, actions } = state
  const unsearched = results.head.status === 'refreshing' ? null : <QorEmptyView />
  return (
    <QorSafeStack title="搜索">
      <div className="holiday-homework-search">
        <QorSearchBar
          placeholder="输入练习名称"
          value={state.keyword}
          onChange={(text) => state.setKeyword(text)}
          onSubmit={() => void state.search()}
        >
          <QorSearchCancel onTap={() => layer.close()} />
        </QorSearchBar>
        <QorRefreshList head={results.head} pages={results}>
          <QorLoaded load={results} loading={unsearched}>
            {(items) =>
              items.map((item) => {
                const hasLevel = ['READING', 'SCHEDULING'].includes(item.homeworkType)
                const Card = hasLevel ? HDHolidayListCard : HDListItemCell
                return <Card key={item.homeworkId} item={item} actions={actions} />
              })
            }
          </QorLoaded>
        </QorRefreshList>
      </div>
    </QorSafeStack>
  )
})
