import { QorRefreshListPages } from '../../common/list/qor_refresh_list_pages'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { askExplanations, type ExplainScope, type VideoexplainModel } from './videoexplain_model'

const unnarrowed = { classId: '', gradeCode: '', subjectCode: '' }

export class VideoexplainSearchPageState implements ScreenState {
  /** By the keyword that was submitted. A pull-down before the first search has none. */
  readonly pages: QorRefreshListPages<VideoexplainModel, string | undefined>

  constructor(scope: ExplainScope) {
    this.pages = new QorRefreshListPages(
      (pageNum, keyword, signal) =>
        askExplanations(
          scope,
          { pageNum, pageSize: 10, ...unnarrowed, keyword: keyword ?? '' },
          signal,
        ),
      ({ id }) => id,
    )
  }

  open(signal: AbortSignal): void {
    this.pages.endWith(signal)
  }

  /** The same search again keeps its rows until the new ones are there. */
  search(keyword: string): Promise<void> {
    return keyword === this.pages.query ? this.pages.reload() : this.pages.start(keyword)
  }
}
