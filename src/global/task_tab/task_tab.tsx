import { observer } from 'mobx-react-lite'
import type { ComponentProps, ReactNode } from 'react'
import { QorRefreshList } from '../../common/list/qor_refresh_list'
import type { QorRefreshListPages } from '../../common/list/qor_refresh_list_pages'
import { QorEmptyView } from '../../common/load/qor_empty_view'
import { QorLoaded } from '../../common/load/qor_loaded'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { QorCommonDefine } from '../../common/qor_common_define'
import { ZVAppBar } from '../../kit/frame/zv_app_bar'
import { FilterBarView } from '../filter/filter_bar_view'
import type { ModulePermission } from './module_permission'
import './task_tab.css'

const appBarHeight = 48

interface TaskListProps<Row, Query> {
  permission?: ModulePermission
  list: QorRefreshListPages<Row, Query>
  /** Above the cards, once the first page is there. */
  leading?: ReactNode
  /** Absent: two where there is room. */
  columns?: number
  /** What the card of a row holds. */
  children: (row: Row) => ReactNode
}

interface TaskTabProps<Row, Query> extends TaskListProps<Row, Query> {
  title: string
  /** In the middle of the top bar, in place of the title. */
  tabs?: ReactNode
  /** At the right end of the top bar. */
  actions?: ReactNode
  filterBar: Omit<ComponentProps<typeof FilterBarView>, 'appBarHeight'>
}

/** The frame of the home view's lists: a top bar, the filter, and a card for each task. */
export function TaskTab<Row, Query>(props: TaskTabProps<Row, Query>) {
  const { title, tabs, actions, filterBar, ...list } = props
  const topBar = (
    <ZVAppBar toolbarHeight={appBarHeight} elevation={0}>
      {tabs ?? <h1 className="task-tab__title">{title}</h1>}
      <div className="task-tab__actions">{actions}</div>
    </ZVAppBar>
  )
  return (
    <QorSafeStack title={title} topBar={topBar}>
      <div className="bar-and-rest">
        <FilterBarView {...filterBar} appBarHeight={appBarHeight} />
        <TaskList {...list} />
      </div>
    </QorSafeStack>
  )
}

/** The cards alone, for a screen with a top bar of its own. */
export const TaskList = observer(function TaskList<Row, Query>(props: TaskListProps<Row, Query>) {
  const { permission, list, leading, columns, children } = props
  if (permission?.isGranted === false) {
    return (
      <QorRefreshList head={list.head}>
        <QorEmptyView tip="未开通当前模块权限" />
      </QorRefreshList>
    )
  }
  const first = leading && <section className="task-tab__card task-tab__leading">{leading}</section>
  return (
    <QorRefreshList head={list.head} pages={list}>
      {list.value && first}
      <QorLoaded
        load={list}
        loading={list.awaitsSearch && <QorEmptyView />}
        empty={<QorEmptyView height={first ? 300 : undefined} />}
      >
        {(rows) => <Cards count={columns} cards={rows.map((row) => children(row))} />}
      </QorLoaded>
    </QorRefreshList>
  )
})

const Cards = observer(function Cards(props: { count: number | undefined; cards: ReactNode[] }) {
  const { count = QorCommonDefine.screenWidth() > 700 ? 2 : 1, cards } = props
  // a card that folds out moves only those below it in its column
  const columns = Array.from({ length: count }, (_, column) => column)
  return (
    <div className="task-tab__columns">
      {columns.map((column) => (
        <div key={column} className="task-tab__column">
          {cards.map(
            (card, index) =>
              index % columns.length === column && (
                <section key={index} className="task-tab__card">
                  {card}
                </section>
              ),
          )}
        </div>
      ))}
    </div>
  )
})
