import { makeAutoObservable } from 'mobx'
import {
  pageOf,
  type QorPage,
  QorRefreshListPages,
} from '../../../common/list/qor_refresh_list_pages'
import type { QorId } from '../../../json/qor_json'
import { ask, done, type QorAnswer } from '../../../net/ask'
import { QorHomeworkNet } from '../../../net/qor_homework_net'
import { HDCardActions } from '../../homework/cards/hd_card_actions'
import { type HDListItem, HDListRecord, withCourseName } from '../../homework/cards/hd_list_item'

/** Nothing is listed until a search is submitted, or the list is pulled down. */
export class HolidayHomeworkSearchPageState {
  keyword = ''
  readonly actions = new HDCardActions()
  readonly results = new QorRefreshListPages<HDListItem>(
    (pageNum, _, signal) => this.fetch(pageNum, signal),
    ({ homeworkId }) => homeworkId,
  )
  /** What the rows were found by. Later pages go on with it, whatever is typed meanwhile. */
  private searched = ''
  private readonly holidayTaskId: QorId

  constructor(holidayTaskId: QorId) {
    this.holidayTaskId = holidayTaskId
    makeAutoObservable<HolidayHomeworkSearchPageState, 'searched'>(
      this,
      { searched: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.results.endWith(signal)
    this.actions.open(signal)
  }

  setKeyword(keyword: string): void {
    this.keyword = keyword
  }

  search(): Promise<void> {
    return this.keyword === this.searched ? this.results.reload() : this.results.start()
  }

  private async fetch(
    pageNum: number,
    signal: AbortSignal,
  ): Promise<QorAnswer<QorPage<HDListItem>>> {
    const nameLike = pageNum === 1 ? this.keyword : this.searched
    const sender = QorHomeworkNet.get_homework_student_holidaytask_homework_list(
      this.holidayTaskId,
      nameLike,
      pageNum,
    )
    const answer = await ask(sender, pageOf(HDListRecord), signal)
    if (answer.status !== 'done') return answer
    const rows = await Promise.all(answer.value.rows.map(withCourseName))
    if (!signal.aborted) this.searched = nameLike
    return done({ ...answer.value, rows })
  }
}
