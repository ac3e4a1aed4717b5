import { makeAutoObservable } from 'mobx'
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { onReturn } from '../../../kit/navigation/on_return'
import { ask, done } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { TeacherQnaTaskModel } from './teacher_qna_task_model'

interface TaskQuery {
  onlyToday: boolean
  /** Of the search page, which finds nothing for an empty one. */
  nameLike?: string
}

/** The teacher's answer tasks: all of them or today's, or those that a search finds. */
export class MyAnswerPageState {
  /** As typed; the list keeps the one that was submitted. */
  searchText = ''
  readonly list = new QorRefreshListPages(fetchTasks)
  private readonly isSearch: boolean

  constructor({ isSearch = false } = {}) {
    this.isSearch = isSearch
    if (isSearch) this.list.searchedBy(() => ({ onlyToday: false, nameLike: this.searchText }))
    makeAutoObservable(this, { list: false }, { autoBind: true })
  }

  get onlyToday(): boolean {
    return this.list.query?.onlyToday ?? false
  }

  open(signal: AbortSignal): void {
    this.list.endWith(signal)
    // the cards count the announcements
    onReturn(() => void this.list.renew(), signal)
    if (!this.isSearch) void this.list.start({ onlyToday: false })
  }

  flipToday(): void {
    void this.list.start({ onlyToday: !this.onlyToday })
  }

  type(text: string): void {
    this.searchText = text
  }
}

async function fetchTasks(page: number, { onlyToday, nameLike }: TaskQuery, signal: AbortSignal) {
  if (nameLike === '') return done({ rows: [], totalCount: 0 })
  const sender = QorHolidayvideoNet.get_teacher_holidayvideo_tasklist(page, onlyToday, nameLike)
  return ask(sender, pageOf(TeacherQnaTaskModel), signal)
}
