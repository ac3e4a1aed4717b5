/*
 * Shows the teacher's answer tasks on two screens, one with a filter for today and one with a text
 * search. Both draw the same cells from a `MyAnswerPageState` of their own, so searching leaves
 * the first screen's list and filter as they were.
 */
import { observer } from 'mobx-react-lite'
import { Tick } from '../../../common/icons/tick'
import {
  QorSearchAction,
  QorSearchBar,
  QorSearchCancel,
  QorSearchEntry,
} from '../../../common/input/qor_search_bar'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { TaskList } from '../../../global/task_tab/task_tab'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { MyAnswerListCell } from './my_answer_list_cell'
import { MyAnswerPageState } from './my_answer_page_state'

const hint = '输入练习名称'
const search = () => void QorRouter.jumpToPageWithNavigator('/MyAnswerSearchPage')

export const MyAnswerPage = observer(function MyAnswerPage() {
  // The filter button takes its pressed look from the list's query through `onlyToday`, so there
  // is no second flag to keep in step.
  const state = useScreenState(() => new MyAnswerPageState())
  return (
    <QorSafeStack title="我的答疑" elevation={0}>
      <div className="bar-and-rest">
        <QorSearchEntry placeholder={hint} onTap={search}>
          <QorSearchAction callBack={() => state.flipToday()} pressed={state.onlyToday}>
            <Tick mark={state.onlyToday} size={18} />
            只看今天
          </QorSearchAction>
        </QorSearchEntry>
        <TaskList list={state.list}>{(task) => <MyAnswerListCell task={task} />}</TaskList>
      </div>
    </QorSafeStack>
  )
})

export const MyAnswerSearchPage = observer(function MyAnswerSearchPage() {
  // In search mode opening the state starts no request. Typing only stores the text; the list
  // changes when the search is submitted.
  const state = useScreenState(() => new MyAnswerPageState({ isSearch: true }))
  const layer = useLayer()
  return (
    <QorSafeStack title="搜索" elevation={0}>
      <div className="bar-and-rest">
        <QorSearchBar
          placeholder={hint}
          value={state.searchText}
          onChange={(text) => state.type(text)}
          onSubmit={() => void state.list.search()}
        >
          <QorSearchCancel onTap={() => layer.close()} />
        </QorSearchBar>
        <TaskList list={state.list}>{(task) => <MyAnswerListCell task={task} />}</TaskList>
      </div>
    </QorSafeStack>
  )
})
