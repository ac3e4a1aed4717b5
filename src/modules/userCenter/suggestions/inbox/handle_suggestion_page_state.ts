/*
 * Saves the school's decision on a complaint, together with the remarks and pictures. The draft
 * holds the input and does the saving; it is given one function that posts the decision and
 * another that looks in the inbox for the result. The submitter's class is looked up alongside,
 * for display only.
 */
import { QorRefreshListPages } from '../../../../common/list/qor_refresh_list_pages'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import type { QorAnswer } from '../../../../net/ask'
import { QorSuggestApplyNet } from '../../../../net/qor_suggest_apply_net'
import { shows, type Truth } from '../../../../net/write'
import { SuggestionDraft } from '../suggestion_draft'
import { SubmitterClass } from './submitter_class'
import type { Handling, InboxEntry } from './suggest_apply_bean'
import { requestInboxPage } from './suggest_apply_list_state'

export class HandleSuggestionPageState implements ScreenState {
  readonly draft = new SuggestionDraft()
  readonly submitterClass: SubmitterClass
  private readonly handling: Handling

  constructor(handling: Handling) {
    this.handling = handling
    this.submitterClass = new SubmitterClass(handling)
  }

  open(signal: AbortSignal): void {
    this.draft.open(signal)
    this.submitterClass.open(signal)
  }

  /** Whether the decision is saved. */
  async commitData(): Promise<boolean> {
    // A draft that fails its check posts nothing, and the false result keeps the page open.
    if (!this.draft.check()) return false
    const { handle, model } = this.handling
    const status = handle ? 'SOLVED' : 'UN_SOLVE'
    return this.draft.save(
      (remarks, fileUrls) =>
        QorSuggestApplyNet.post_usercenter_suggest_apply_solve(status, remarks, model.id, fileUrls),
      (remarks) => isSolved(this.handling, remarks),
    )
  }
}

/** Looks through the pages of the inbox for the complaint. A colleague's answer is another. */
function isSolved({ model, source }: InboxEntry, remarks: string): Promise<QorAnswer<Truth>> {
  // Searches the tab that the complaint came from. No signal is passed on, so these requests are
  // not tied to the screen.
  const inbox = new QorRefreshListPages((pageNum) => requestInboxPage(pageNum, source))
  // Both remarks are trimmed before they are compared, so spaces around the text make no
  // difference.
  return shows(
    inbox.find(({ id }) => id === model.id),
    (found) => found && found.isSolved && found.remarks.trim() === remarks.trim(),
  )
}
