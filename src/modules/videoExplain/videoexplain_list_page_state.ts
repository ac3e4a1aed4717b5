/*
 * Keeps the selected source, the applied filter and a paged list for each source visited. Opening,
 * selecting a tab and applying a filter all end in load, which packs the current scope and filter
 * into a query for a new list. That list then calls requestPage with the query for every page.
 * open has to come first, because it ties later loads to the life of the screen.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorRefreshListPages } from '../../common/list/qor_refresh_list_pages'
import { FilterChoice } from '../../global/filter/filter_choice'
import { QorJson } from '../../json/qor_json'
import { Newest } from '../../kit/life/newest'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { done } from '../../net/ask'
import { allClasses, type ExplainFilter } from './video_explain_sift_state'
import {
  askExplanations,
  type ExplainScope,
  type ExplainSource,
  type VideoexplainModel,
} from './videoexplain_model'

interface Query {
  /**
   * Undefined means that no semester is chosen. The list is started all the same, and requestPage
   * ends it without rows.
   */
  scope: ExplainScope | undefined
  filter: ExplainFilter
}

type List = QorRefreshListPages<VideoexplainModel, Query>

/** Each choice of a tab or filter begins a new list. */
export class VideoexplainListPageState implements ScreenState {
  source: ExplainSource = 'EXAM_CENTER'
  filter: ExplainFilter = { ...FilterChoice.latest(), classorg: allClasses }
  /** That of a tab which was left loads no more, but keeps its rows while it slides away. */
  lists: Partial<Record<ExplainSource, List>> = {}
  /**
   * Gives each load its own signal and ends that of the load before, which is what stops the list
   * of a tab that was left.
   */
  private readonly newest = new Newest()

  constructor() {
    // The filter and the lists are replaced whole and not changed in place, so observing their
    // references is enough. This is why load copies lists to add an entry.
    makeAutoObservable<VideoexplainListPageState, 'newest'>(
      this,
      { filter: observableRef, lists: observableRef, newest: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.newest.endWith(signal)
    this.load()
  }

  /** Absent for a user without a semester that has begun, until one is chosen. */
  get scope(): ExplainScope | undefined {
    const { term, semester } = this.filter
    if (!term || !semester) return undefined
    return {
      source: this.source,
      year: term.year,
      semester: semester.semester,
      startDateTime: semester.startDatetime,
      endDateTime: semester.endDatetime,
    }
  }

  select(source: ExplainSource): void {
    // Selecting the present tab again keeps its rows and its position in the pages.
    if (source === this.source) return
    // The source must change before load, which reads it for the scope and as the key of the new
    // list.
    this.source = source
    this.load()
  }

  apply(filter: ExplainFilter): void {
    // Only the present tab loads now. Another tab gets its new list under this filter once it is
    // selected, because select loads too.
    this.filter = filter
    this.load()
  }

  private load(): void {
    const list: List = new QorRefreshListPages(requestPage, ({ id }) => id)
    this.lists = { ...this.lists, [this.source]: list }
    // Scope and filter are taken once, so later pages of this list continue the same query even
    // after the state has moved on.
    void list.endWith(this.newest.begin()).start({ scope: this.scope, filter: this.filter })
  }
}

async function requestPage(pageNum: number, { scope, filter }: Query, signal: AbortSignal) {
  if (!scope) return done({ rows: [], totalCount: 0 })
  const { classorg, grade, subject } = filter
  // The option holds its id as a text, so '7' is turned back into the id of class 7 for the
  // request.
  const classId = classorg.code && QorJson.id(classorg.code)
  const narrowed = { classId, grade: grade.code || null, subject: subject.code, keyword: '' }
  return askExplanations(scope, { pageNum, pageSize: 20, ...narrowed }, signal)
}
