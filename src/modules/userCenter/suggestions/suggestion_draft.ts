import { AccountRequest } from '../../../common/account/account_request'
import { kind } from '../../../json/qor_model'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { type LookUp, write } from '../../../net/write'
import type { ZVNetSender } from '../../../net/zv_net_sender'
import { PictureDraft } from '../../homework/media/picture_draft'

export const maxPictures = 3

/** A complaint, or the answer to one, until it is saved. */
export class SuggestionDraft {
  readonly content = new PictureDraft({
    maxPictures,
    ossPrefixType: 'SUGGESTION_AND_REPLY',
    keepsOriginals: true,
  })
  private readonly request = new AccountRequest()

  open(signal: AbortSignal): void {
    this.request.open(signal)
    this.content.open(signal)
  }

  /** Whether there is something to send. If not, the user is told. */
  check(): boolean {
    if (this.content.text.trim() !== '') return true
    this.content.type('')
    ZVToast.show('提交内容不能为空')
    return false
  }

  /**
   * Uploads the pictures, then sends the record with their addresses. Whether it is saved, which
   * `isDone` looks up when the reply is lost.
   */
  async save(
    sender: (text: string, fileUrls: string[]) => ZVNetSender,
    isDone: (text: string, fileUrls: string[]) => ReturnType<LookUp>,
  ): Promise<boolean> {
    const { text } = this.content
    const { status } = await this.request.run(async (signal) => {
      const urls = await this.content.upload()
      if (!urls) return { status: 'dropped' }
      return write(sender(text, urls), kind.nothing, { signal, isDone: () => isDone(text, urls) })
    })
    return status === 'done'
  }
}
