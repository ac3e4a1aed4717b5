/*
 * Pages through the complaints of one source and renews them when the user comes back to the page.
 * The request stands apart from the list state, so that the check after a save can read the inbox
 * under the same rules.
 */
import { pageOf, QorRefreshListPages } from '../../../../common/list/qor_refresh_list_pages'
import { kind, qorModel } from '../../../../json/qor_model'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { onReturn } from '../../../../kit/navigation/on_return'
import { ask } from '../../../../net/ask'
import { QorSuggestApplyNet } from '../../../../net/qor_suggest_apply_net'
import { SuggestApplyBean, type SuggestSource } from './suggest_apply_bean'

const Complete = qorModel({ dataList: kind.required(kind.any) })
const readPage = pageOf(SuggestApplyBean)

/** A page without its rows must not pass for an empty inbox. */
const Page: typeof readPage = (sent) => {
  // Called for its check alone, and its result is dropped: dataList has to be present, whatever it
  // holds, before readPage sees the answer.
  Complete(sent)
  return readPage(sent)
}

/** The complaints of one tab, for as long as that is shown. */
export class SuggestApplyListState implements ScreenState {
  readonly pages: QorRefreshListPages<SuggestApplyBean>

  constructor(source: SuggestSource) {
    this.pages = new QorRefreshListPages(
      (pageNum, _, signal) => requestInboxPage(pageNum, source, signal),
      ({ id }) => id,
    )
  }

  open(signal: AbortSignal): void {
    onReturn(() => void this.pages.renew(), signal)
    void this.pages.endWith(signal).start()
  }
}

/**
 * Without a signal the request is not tied to the life of a screen.
 */
export function requestInboxPage(pageNum: number, source: SuggestSource, signal?: AbortSignal) {
  const sender = QorSuggestApplyNet.get_usercenter_suggest_apply_list(pageNum, source)
  return ask(sender, Page, signal)
}
