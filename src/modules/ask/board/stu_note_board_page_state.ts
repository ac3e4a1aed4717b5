/*
 * Adds to the common board the handing over of its result through callBack, as a picture or as the
 * path of a film, and then closes the page. submitHandle goes the way of the picture, and
 * finishRecording that of the film by way of leave. Going back without either reports undefined
 * for both. A picture noted in the preferences can also be edited and pasted.
 */
import { jpegOf } from '../../../common/media/jpeg'
import { host } from '../../../host/current_host'
import { fetchBlob } from '../../../host/fetch_stream'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import { wishWholeDisplay } from '../../../kit/life/wish_display'
import { QorUser } from '../../../model/qor_user'
import type { StuNoteBoardArguments } from './board_arguments'
import { BoardPageState, noPicture } from './board_page_state'

export class StuNoteBoardPageState extends BoardPageState {
  private readonly submitting = new Once()
  private readonly callBack: StuNoteBoardArguments['callBack']
  private readonly close: () => void

  constructor({ callBack, ...pictures }: StuNoteBoardArguments, close: () => void) {
    super({ ...pictures, touchEnable: false, firstSecond: 0 })
    this.callBack = callBack
    this.close = close
  }

  override open(signal: AbortSignal): void {
    super.open(signal)
    void wishWholeDisplay(signal)
  }

  async submitHandle(): Promise<void> {
    const { callBack, signal } = this
    if (!callBack) return
    // The page closes after callBack has settled. If that rejects, the page stays open with the
    // drawing on it, and the failure message appears.
    const handOver = async () => {
      const image = await this.controller.screenShot()
      // Thrown so that a missing picture ends in the same message as a failing callBack.
      if (!image) throw new Error('The board gave no picture.')
      if (signal.aborted) return
      await callBack(image, undefined)
      this.close()
    }
    await this.submitting.run(() =>
      ZVLoading.during(handOver, { signal }).catch(() => ZVToast.show('图片生成失败')),
    )
  }

  /**
   * The back action comes here without a path, and a kept film with one. callBack is told in both
   * cases, and the page closes without waiting for it.
   */
  protected leave(videoPath?: string): void {
    void this.callBack?.(undefined, videoPath)
    this.close()
  }

  protected async finishRecording(videoPath: string): Promise<void> {
    const question = { message: '视频已录制完成', left: '放弃', right: '保存', signal: this.signal }
    // A refusal leaves the page open with the board as it is.
    if (await ZVConfirm.ask(question)) this.leave(videoPath)
  }

  /** The copied picture goes through the editor onto the board, once. */
  protected override async paste(): Promise<void> {
    const { signal } = this
    // The user's id is part of the key, so that users of one device do not get each other's copied
    // picture.
    const key = `DuplicateImageUrl${QorUser.instance.id}`
    const source = await host().preferences.get(key)
    if (typeof source !== 'string' || source === '') return
    const loading = Promise.all([
      bytesOf(source, signal),
      import('../../../common/media/qor_image_editor'),
    ])
    // A failed load becomes an empty list: image and editor are then undefined, edited gets
    // undefined data, and the noPicture message follows. If the editor itself returns nothing, the
    // paste ends without a message.
    const [image, editor] = await ZVLoading.whileReading(loading, { signal }).catch(() => [])
    if (signal.aborted) return
    const edited = image && editor ? await editor.editImage(image) : { data: undefined }
    if (!edited) return
    if (!edited.data) {
      ZVToast.show(noPicture)
      return
    }
    // The source is overwritten once editing has given data, so a failed or abandoned edit can be
    // tried again.
    await host().preferences.set(key, '')
    await this.insert(edited.data)
  }
}

/** Of an address or a local path. */
async function bytesOf(source: string, signal: AbortSignal): Promise<Uint8Array> {
  if (source.startsWith('http')) {
    return new Uint8Array(await (await fetchBlob(source, { signal })).arrayBuffer())
  }
  // A local file is decoded and written anew as a JPEG, whereas fetched bytes are passed on as
  // they came.
  const picture = await createImageBitmap(await host().files.read(source))
  return new Uint8Array(await (await jpegOf(picture, { quality: 1 })).arrayBuffer())
}
