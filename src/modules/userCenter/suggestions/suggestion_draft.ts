import { makeAutoObservable, observableRef } from 'mobx'
import { AccountRequest } from '../../../common/account/account_request'
import { QorCameraAsset } from '../../../common/device/qor_camera_asset'
import { OssManager } from '../../../common/upload/oss_manager'
import { host } from '../../../host/current_host'
import type { HostFile } from '../../../host/services/host_files'
import { kind } from '../../../json/qor_model'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { onEnd } from '../../../kit/life/lifetime'
import { ask } from '../../../net/ask'
import type { ZVNetSender } from '../../../net/zv_net_sender'

export const maxPictures = 3

interface DraftPicture {
  content: Blob
  /** For an `img`, while the picture is in the draft. */
  address: string
}

/** The text and the pictures of a complaint, or of the answer to one, until they are saved. */
export class SuggestionDraft {
  text = ''
  pictures: readonly DraftPicture[] = []
  private readonly request = new AccountRequest()

  constructor() {
    makeAutoObservable(this, { pictures: observableRef }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.request.open(signal)
    onEnd(signal, () => this.pictures.forEach(({ address }) => URL.revokeObjectURL(address)))
  }

  type(text: string): void {
    this.text = text
  }

  addPicture(): void {
    const { signal } = this.request
    const free = maxPictures - this.pictures.length
    QorCameraAsset.takePhoto(free, (files) => void this.take(files), { signal })
  }

  async take(files: readonly HostFile[]): Promise<void> {
    for (const { path } of files) {
      try {
        // a copy, since the system may empty the place where the file lies
        this.append(new Blob([await (await host().files.read(path)).arrayBuffer()]))
      } catch {
        ZVToast.show('获取照片失败, 请重试')
      }
    }
  }

  remove(picture: DraftPicture): void {
    this.pictures = this.pictures.filter((one) => one !== picture)
    URL.revokeObjectURL(picture.address)
  }

  /** Whether there is something to send. If not, the user is told. */
  check(): boolean {
    if (this.text.trim() !== '') return true
    this.text = ''
    ZVToast.show('提交内容不能为空')
    return false
  }

  /** Uploads the pictures, then sends the record with their addresses. Whether it is saved. */
  async save(sender: (text: string, fileUrls: string[]) => ZVNetSender): Promise<boolean> {
    const { text, pictures } = this
    const { status } = await this.request.run(async (signal) => {
      const urls = await upload(pictures)
      if (signal.aborted) return { status: 'dropped' }
      if (urls) return ask(sender(text, urls), kind.nothing, signal)
      const message = '上传失败,请稍后再试'
      ZVToast.show(message)
      return { status: 'failed', code: '', message }
    })
    return status === 'done'
  }

  private append(content: Blob): void {
    if (this.request.signal.aborted || this.pictures.length >= maxPictures) return
    this.pictures = [...this.pictures, { content, address: URL.createObjectURL(content) }]
  }
}

async function upload(pictures: readonly DraftPicture[]): Promise<string[] | undefined> {
  if (pictures.length === 0) return []
  return OssManager.uploadFiles_v2({
    files: pictures.map(({ content }) => content),
    ossPrefixType: 'SUGGESTION_AND_REPLY',
    resourceType: 'IMAGE',
    suffix: 'jpg',
    showToast: false,
  })
}
