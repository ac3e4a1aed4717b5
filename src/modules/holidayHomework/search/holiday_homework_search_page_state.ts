/*
 * Holds the keyword, the paged results and the actions of the cards for a search within one
 * holiday task. The list asks for the keyword when a search begins and passes it to the request
 * function with the page number. Each page is fetched, given its course names and handed back to
 * the list. The signal from open ends both the list and the actions.
 */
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
  /** As it is typed. */
  keyword = ''
  readonly actions = new HDCardActions()
  readonly results: QorRefreshListPages<HDListItem, string>

  constructor(holidayTaskId: QorId) {
    // The id of the homework identifies a row. The keyword is passed as a function, so that the
    // list reads what is typed at the time of the search and not the empty text from construction.
    this.results = new QorRefreshListPages(
      (pageNum, nameLike: string, signal) => search(holidayTaskId, nameLike, pageNum, signal),
      ({ homeworkId }) => homeworkId,
    ).searchedBy(() => this.keyword)
    // The list and the actions are left out because they are objects with a state of their own.
    // That leaves the keyword to be observed here.
    makeAutoObservable(this, { actions: false, results: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    // Ties the list to the screen without starting it, so the page opens empty.
    this.results.endWith(signal)
    this.actions.open(signal)
  }

  setKeyword(keyword: string): void {
    this.keyword = keyword
  }
}

async function search(
  holidayTaskId: QorId,
  nameLike: string,
  pageNum: number,
  signal: AbortSignal,
): Promise<QorAnswer<QorPage<HDListItem>>> {
  const sender = QorHomeworkNet.get_homework_student_holidaytask_homework_list(
    holidayTaskId,
    nameLike,
    pageNum,
  )
  const answer = await ask(sender, pageOf(HDListRecord), signal)
  if (answer.status !== 'done') return answer
  // The names are awaited for all rows together, and the rows keep their order. The other facts of
  // the page, such as its total, are carried over untouched.
  return done({ ...answer.value, rows: await Promise.all(answer.value.rows.map(withCourseName)) })
}
