import { makeAutoObservable } from 'mobx'
import { QorPermissionCheck } from '../../common/device/qor_permission_check'
import { host } from '../../host/current_host'
import { fetchBlob } from '../../host/fetch_stream'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { Once } from '../../kit/life/once'

/** The address of a picture, or a picture that only the device has. */
export type HDPhoto = string | Blob

interface PhotoPage {
  /** Quarter turns to the right. */
  turns: number
  /** Width to height; not known before the picture has loaded. */
  ratio: number | undefined
  hasFailed: boolean
}

/** Which picture is shown, and how they are turned. */
export class HDPhotoPreviewPageState {
  currentIndex: number
  readonly pages: PhotoPage[]
  /** Every turn shows the whole picture again. */
  turnCount = 0
  private readonly images: readonly HDPhoto[]
  private readonly turnsAll: boolean
  private readonly saving = new Once()
  private signal: AbortSignal | undefined

  /** `turnsAll`: a turn is for all pictures, and not for the one that is shown. */
  constructor(images: readonly HDPhoto[], index: number, turnsAll: boolean) {
    this.images = images
    this.currentIndex = index
    this.turnsAll = turnsAll
    this.pages = images.map(() => ({ turns: 0, ratio: undefined, hasFailed: false }))
    makeAutoObservable<HDPhotoPreviewPageState, 'images' | 'turnsAll'>(
      this,
      { images: false, turnsAll: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.signal = signal
  }

  showPage(index: number): void {
    this.currentIndex = index
  }

  /** To the right, or with -1 to the left. */
  rota(quarters: 1 | -1): void {
    this.turnCount++
    for (const [index, page] of this.pages.entries()) {
      const isTurned = this.turnsAll || index === this.currentIndex
      if (isTurned) page.turns = (page.turns + quarters + 4) % 4
    }
  }

  load(page: PhotoPage, width: number, height: number): void {
    page.ratio = width / height
  }

  fail(page: PhotoPage): void {
    page.hasFailed = true
  }

  /** Loads the picture again if it has failed. */
  retry(): boolean {
    const page = this.pages[this.currentIndex]
    if (!page?.hasFailed) return false
    page.hasFailed = false
    return true
  }

  saveToLibrary(): Promise<void> {
    const photo = this.images[this.currentIndex]
    return QorPermissionCheck.photosPermissionRequest(() => {
      if (photo !== undefined) void this.save(photo)
    })
  }

  private async save(photo: HDPhoto): Promise<void> {
    const options = { signal: this.signal }
    const message = await this.saving.run(() =>
      ZVLoading.whileReading(saveAndTell(photo, this.signal), options),
    )
    if (message) ZVToast.show(message)
  }
}

async function saveAndTell(photo: HDPhoto, signal: AbortSignal | undefined): Promise<string> {
  const picture = await download(photo, signal)
  if (signal?.aborted) return ''
  if (!picture) return '图片下载失败'
  try {
    await host().savePicture(picture)
    return '图片保存成功'
  } catch {
    return '图片保存失败'
  }
}

async function download(
  photo: HDPhoto,
  signal: AbortSignal | undefined,
): Promise<Blob | undefined> {
  if (typeof photo !== 'string') return photo
  return fetchBlob(photo, { signal }).catch(() => undefined)
}
