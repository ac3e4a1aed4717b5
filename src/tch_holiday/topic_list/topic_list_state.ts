import { makeAutoObservable } from 'mobx'
import type { QorRefreshListPages } from '../../common/list/qor_refresh_list_pages'
import type { ScreenState } from '../../kit/life/use_screen_state'
import type { HolidayHomeworkFilter } from '../../net/qor_homework_net'
import { filterParameters, noFilter, type TopicFilter } from './topic_filter'

/** The topics of one holiday task, as one of the two lists reads them. */
export interface Topics<Row> {
  readonly list: QorRefreshListPages<Row, HolidayHomeworkFilter>
  open(signal: AbortSignal): void
  /** An entry of a row's card was tapped. */
  onMenuItemClick(title: string, row: Row): void
}

/** The topics by the drawer's filter. */
export class TopicListState<Row> implements ScreenState {
  readonly topics: Topics<Row>
  filter = noFilter

  constructor(topics: Topics<Row>) {
    this.topics = topics
  }

  open(signal: AbortSignal): void {
    this.topics.open(signal)
    this.filterBy(noFilter)
  }

  filterBy(filter: TopicFilter): void {
    this.filter = filter
    void this.topics.list.start(filterParameters(filter))
  }
}

/** The topics by a word of their names. */
export class TopicSearchState<Row> implements ScreenState {
  readonly topics: Topics<Row>
  /** Absent until something is typed. */
  keyword: string | undefined

  constructor(topics: Topics<Row>, { needsKeyword }: { needsKeyword: boolean }) {
    this.topics = topics
    topics.list.searchedBy(() =>
      needsKeyword && !this.keyword ? undefined : { nameLike: this.keyword },
    )
    makeAutoObservable(this, { topics: false })
  }

  open(signal: AbortSignal): void {
    this.topics.open(signal)
  }

  type(keyword: string): void {
    this.keyword = keyword
  }
}
