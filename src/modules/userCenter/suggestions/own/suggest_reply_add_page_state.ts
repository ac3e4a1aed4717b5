import { makeAutoObservable } from 'mobx'
import { ZVEventBus } from '../../../../kit/events/zv_event_bus'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { QorUsercenterNet } from '../../../../net/qor_usercenter_net'
import { SuggestionDraft } from '../suggestion_draft'
import { SRAddSuccessEvent } from '../suggestion_events'

export class SuggestReplyAddPageState implements ScreenState {
  readonly draft = new SuggestionDraft()
  phoneNumber = ''

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.draft.open(signal)
  }

  typeNumber(text: string): void {
    this.phoneNumber = text
  }

  /** Whether the complaint is saved. */
  async commitData(): Promise<boolean> {
    const { draft, phoneNumber } = this
    if (!draft.check()) return false
    if (phoneNumber !== '' && phoneNumber.length !== 11) {
      ZVToast.show('手机号码格式不正确')
      return false
    }
    const isSaved = await draft.save((comment, fileUrls) =>
      QorUsercenterNet.post_usercenter_common_loginuserinfo_suggestion(
        comment,
        fileUrls,
        phoneNumber,
      ),
    )
    if (isSaved) ZVEventBus.fire(new SRAddSuccessEvent())
    return isSaved
  }
}
