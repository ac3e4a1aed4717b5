import { makeAutoObservable } from 'mobx'
import { QorLoad } from '../../common/load/qor_load'
import { GetImageSize, type QorImageSize } from '../../common/media/get_image_size'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { done, type QorAnswer } from '../../net/ask'
import type { HolidayAIImageInfoDTO } from './ai_check_stu_info'

export interface CheckedPhoto {
  image: HolidayAIImageInfoDTO
  /** Its marks can be placed once this is known. */
  size: QorLoad<QorImageSize>
}

export class TchAiCheckDetailPageState implements ScreenState {
  readonly photos: readonly CheckedPhoto[]
  currentIndex = 0

  constructor(images: readonly HolidayAIImageInfoDTO[]) {
    this.photos = images.map((image) => ({ image, size: new QorLoad(() => sizeOf(image.url)) }))
    makeAutoObservable(this, { photos: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    void this.preloadImageSizes(signal)
  }

  showPage(index: number): void {
    this.currentIndex = index
  }

  /** One after another, so that the first has the network to itself. */
  private async preloadImageSizes(signal: AbortSignal): Promise<void> {
    for (const { size } of this.photos) await size.endWith(signal).start()
  }
}

async function sizeOf(url: string): Promise<QorAnswer<QorImageSize>> {
  const size = await GetImageSize.getImageSize(url)
  return size ? done(size) : { status: 'failed', code: '', message: '' }
}
