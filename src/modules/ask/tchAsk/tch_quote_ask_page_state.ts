import { makeAutoObservable } from 'mobx'
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { AudioManager } from '../../../common/sound/audio_manager'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { ask } from '../../../net/ask'
import { QorAskModel } from '../model/qor_ask_model'
import type { QorAskReplyInfo } from '../model/qor_ask_reply_info'
import { topicListSender } from './topic_list_sender'

/** The answered topics, from which a reply is picked to be given again. */
export class TchQuoteAskPageState {
  /** As typed; the list keeps the one that was submitted. */
  userNameLike = ''
  readonly audio = new AudioManager()
  readonly list: QorRefreshListPages<QorAskModel, string>

  /** `holiday`: the topic that is being answered, when it is a holiday homework's. */
  constructor(holiday: QorAskModel | undefined) {
    this.list = new QorRefreshListPages(
      (pageNum, userNameLike: string, signal) => {
        const sender = topicListSender({ pageNum, status: 'DO', userNameLike }, holiday)
        return ask(sender, pageOf(QorAskModel), signal)
      },
      ({ topicId }) => topicId,
    ).searchedBy(() => this.userNameLike)
    makeAutoObservable(this, { audio: false, list: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.audio.open(signal)
    this.list.endWith(signal)
    this.search()
  }

  type(text: string): void {
    this.userNameLike = text
  }

  search(): void {
    this.audio.stop()
    void this.list.search()
  }

  pickFrom(model: QorAskModel, callBack: (reply: QorAskReplyInfo) => void): void {
    this.audio.stop()
    void QorRouter.jumpToPageWithNavigator('/AskShowAllPage', {
      arguments: { model, isQuto: true, callBack },
    })
  }
}
