/*
 * Builds the list page and the search page shared by different kinds of topics; the caller
 * supplies the state and the cell that draws a row. The list page opens the filter drawer, whose
 * confirmed filter restarts the list, and the search page feeds a typed word to the list's search.
 * Both hand their topics to Cards, which sends menu taps back to them.
 */
import { observer } from 'mobx-react-lite'
import type { ComponentType } from 'react'
import {
  QorSearchBar,
  QorSearchCancel,
  QorSearchEntry,
  QorSearchFilter,
} from '../../common/input/qor_search_bar'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { TaskList } from '../../global/task_tab/task_tab'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import {
  HolidayHomeworkMakingSiftDrawer,
  type SiftDrawerOffer,
} from './holiday_homework_making_sift_drawer'
import type { TopicListState, Topics, TopicSearchState } from './topic_list_state'

const placeholder = '输入专题名称'

export interface TopicCellProps<Row> {
  topic: Row
  /**
   * Called with the tapped entry's title and the row it belongs to.
   */
  onMenuItemClick: (title: string, topic: Row) => void
}

type Cell<Row> = ComponentType<TopicCellProps<Row>>

interface TopicListPageProps<Row> {
  title: string
  state: TopicListState<Row>
  cell: Cell<Row>
  /**
   * Narrows what the drawer offers; left out, the drawer falls back to its own defaults.
   */
  offer?: SiftDrawerOffer
  onSearch: () => void
}

/** The topics of a holiday task, below the ways to search and to filter them. */
export function TopicListPage<Row>(props: TopicListPageProps<Row>) {
  const { title, state, cell, offer, onSearch } = props
  // The filter is read when the sheet is built, so the drawer opens with the one last confirmed.
  // Confirming calls filterBy(), which stores the new filter and starts the list again with its
  // parameters.
  const showDrawer = () =>
    ZVSheet.sheet(
      () => (
        <HolidayHomeworkMakingSiftDrawer
          {...offer}
          filter={state.filter}
          onConfirm={(filter) => state.filterBy(filter)}
        />
      ),
      { side: 'right' },
    )
  return (
    <QorSafeStack title={title}>
      <div className="bar-and-rest">
        <QorSearchEntry placeholder={placeholder} onTap={onSearch}>
          <QorSearchFilter onTap={showDrawer} />
        </QorSearchEntry>
        <Cards topics={state.topics} cell={cell} />
      </div>
    </QorSafeStack>
  )
}

/**
 * An observer because the bar shows the keyword held in the state. Typing only stores the word;
 * the search runs on submit, with parameters from the function that the state's constructor gave
 * to the list.
 */
export const TopicSearchPage = observer(function TopicSearchPage<Row>(props: {
  state: TopicSearchState<Row>
  cell: Cell<Row>
}) {
  const { state, cell } = props
  const layer = useLayer()
  return (
    <QorSafeStack title="搜索">
      <div className="bar-and-rest">
        <QorSearchBar
          placeholder={placeholder}
          value={state.keyword ?? ''}
          onChange={(text) => state.type(text)}
          onSubmit={() => void state.topics.list.search()}
        >
          <QorSearchCancel onTap={() => layer.close()} />
        </QorSearchBar>
        <Cards topics={state.topics} cell={cell} />
      </div>
    </QorSafeStack>
  )
})

/**
 * The cell is renamed because JSX takes a lowercase tag for a plain element. The arrow around
 * onMenuItemClick keeps it called on topics, so an implementation may use this.
 */
function Cards<Row>({ topics, cell: Card }: { topics: Topics<Row>; cell: Cell<Row> }) {
  return (
    <TaskList list={topics.list}>
      {(topic) => (
        <Card topic={topic} onMenuItemClick={(title, row) => topics.onMenuItemClick(title, row)} />
      )}
    </TaskList>
  )
}
