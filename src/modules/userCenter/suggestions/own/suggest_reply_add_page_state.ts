/*
 * Collects a new complaint, checks it and saves it. Opening sets up a comparison with the user's
 * newest complaints, so it has to come before commitData. The draft is given the post and a check
 * built on that comparison, and a successful save is announced by an event for the list of own
 * complaints.
 */
import { makeAutoObservable } from 'mobx'
import { pageOf } from '../../../../common/list/qor_refresh_list_pages'
import { areSamePictures } from '../../../../common/media/unsigned_address'
import { kind } from '../../../../json/qor_model'
import { ZVEventBus } from '../../../../kit/events/zv_event_bus'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { ask } from '../../../../net/ask'
import { silent } from '../../../../net/qor_sender'
import { QorUsercenterNet } from '../../../../net/qor_usercenter_net'
import { compareWithNow, oneMore } from '../../../../net/write'
import { SuggestionDraft } from '../suggestion_draft'
import { SRAddSuccessEvent } from '../suggestion_events'
import { SRModel } from './sr_model'

export class SuggestReplyAddPageState implements ScreenState {
  readonly draft = new SuggestionDraft()
  phoneNumber = ''
  /**
   * Until open replaces it, the comparison gets nothing but dropped answers to work with.
   */
  private complaints = compareWithNow<SRModel[]>(async () => ({ status: 'dropped' }))

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.draft.open(signal)
    this.complaints = compareWithNow(requestNewest)
  }

  typeNumber(text: string): void {
    this.phoneNumber = text
  }

  /** Whether the complaint is saved. */
  async commitData(): Promise<boolean> {
    const { draft, phoneNumber } = this
    if (!draft.check()) return false
    // The number is optional, so an empty one passes. Otherwise only the length counts: 10
    // characters are refused, 11 go through.
    if (phoneNumber !== '' && phoneNumber.length !== 11) {
      ZVToast.show('手机号码格式不正确')
      return false
    }
    // The second function describes the complaint to look for: equal text after trimming, and
    // pictures that areSamePictures accepts as equal.
    const isSaved = await draft.save(
      (comment, fileUrls) =>
        QorUsercenterNet.post_usercenter_common_loginuserinfo_suggestion(
          comment,
          fileUrls,
          phoneNumber,
        ),
      (comment, fileUrls) =>
        this.complaints(
          oneMore(
            (one) =>
              one.comment.trim() === comment.trim() && areSamePictures(one.fileUrls, fileUrls),
          ),
        ),
    )
    // Fired only after a save, because the list page answers it by showing what was sent.
    if (isSaved) ZVEventBus.fire(new SRAddSuccessEvent())
    return isSaved
  }
}

/**
 * Asks for page 1 alone and keeps just its rows, which are what the comparison works on.
 */
function requestNewest() {
  const sender = QorUsercenterNet.get_usercenter_common_loginuserinfo_suggestion(1)
  return ask(
    silent(sender),
    kind.into(pageOf(SRModel), ({ rows }) => rows),
  )
}
