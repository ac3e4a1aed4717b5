/*
 * Pairs the typed text with a paged list that searches one fixed scope by it. Opening ties the
 * list to the screen's life, and typing sends nothing: a request waits until the page calls search
 * on pages.
 */
import { makeAutoObservable } from 'mobx'
import { QorRefreshListPages } from '../../common/list/qor_refresh_list_pages'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { askExplanations, type ExplainScope, type VideoexplainModel } from './videoexplain_model'

const unnarrowed = { classId: '', gradeCode: '', subjectCode: '' }

export class VideoexplainSearchPageState implements ScreenState {
  /** As it is typed. */
  keyword = ''
  readonly pages: QorRefreshListPages<VideoexplainModel, string>

  constructor(scope: ExplainScope) {
    // The keyword is handed over as a function, because its text is still to be typed when the
    // list is built.
    this.pages = new QorRefreshListPages(
      (pageNum, keyword: string, signal) =>
        askExplanations(scope, { pageNum, pageSize: 10, ...unnarrowed, keyword }, signal),
      ({ id }) => id,
    ).searchedBy(() => this.keyword)
    makeAutoObservable(this, { pages: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.pages.endWith(signal)
  }

  type(keyword: string): void {
    this.keyword = keyword
  }
}
