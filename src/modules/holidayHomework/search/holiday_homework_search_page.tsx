/*
 * Lets a student type a name and lists the homework of the holiday task that matches it. Typing
 * changes the keyword in the page state, and submitting starts the search, so no request is sent
 * for each letter. The list then fetches its pages through the state, and every row becomes a card
 * that shares the same actions.
 */
import { observer } from 'mobx-react-lite'
import { QorSearchBar, QorSearchCancel } from '../../../common/input/qor_search_bar'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { TaskList } from '../../../global/task_tab/task_tab'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { HDHolidayListCard, HDListItemCell } from '../../homework/cards/hd_cards'
import { HolidayHomeworkSearchPageState } from './holiday_homework_search_page_state'

/** Finds a student's homework in one holiday task by its name. */
export const HolidayHomeworkSearchPage = observer(function HolidayHomeworkSearchPage({
  args,
}: PageProps<'/HolidayHomeworkSearchPage'>) {
  const layer = useLayer()
  // The argument is the bare id of the holiday task, which the state passes with every request.
  const state = useScreenState(() => new HolidayHomeworkSearchPageState(args))
  const { results, actions } = state
  // The keyword is read while rendering, so the observer draws the bar again after each letter.
  return (
    <QorSafeStack title="搜索">
      <div className="bar-and-rest">
        <QorSearchBar
          placeholder="输入练习名称"
          value={state.keyword}
          onChange={(text) => state.setKeyword(text)}
          onSubmit={() => void results.search()}
        >
          <QorSearchCancel onTap={() => layer.close()} />
        </QorSearchBar>
        <TaskList list={results}>
          {(item) => {
            // READING and SCHEDULING homework gets the holiday card; every other type gets the
            // common cell. Both take the same item and actions, so they can be swapped here.
            const hasLevel = ['READING', 'SCHEDULING'].includes(item.homeworkType)
            const Card = hasLevel ? HDHolidayListCard : HDListItemCell
            return <Card item={item} actions={actions} />
          }}
        </TaskList>
      </div>
    </QorSafeStack>
  )
})
