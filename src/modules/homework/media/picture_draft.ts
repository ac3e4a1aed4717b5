/*
 * Holds a text and its pictures while they are edited, and turns picked files into stored
 * addresses on request. Picked files pass through `take`, which reads them and appends them as
 * Blobs with an object URL for display. `upload` sends the Blobs that are left and swaps each for
 * its address, so a picture's content tells whether it is stored: a string is, a Blob is not. The
 * signal given to `open` bounds the lifetime: once it aborts, nothing more is appended and the
 * object URLs are released.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorCameraAsset } from '../../../common/device/qor_camera_asset'
import { compressPicture, copyPicture } from '../../../common/media/compress_picture'
import { OssManager } from '../../../common/upload/oss_manager'
import type { HostFile } from '../../../host/services/host_files'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { onEnd } from '../../../kit/life/lifetime'
import { holdsWork } from '../../../kit/life/unsent_work'
import type { OssPrefixType } from '../../../net/qor_videocenter_net'
import type { HDPhoto } from '../hd_photo_preview_page_state'

interface DraftPicture {
  /** Its address, once it lies in the storage. */
  content: HDPhoto
  /** For an `img`, while the picture is in the draft. */
  address: string
}

interface DraftRules {
  maxPictures: number
  ossPrefixType: OssPrefixType
  /** Its pictures go out as they were picked. */
  keepsOriginals?: boolean
}

/** A text with pictures, until it is saved. */
export class PictureDraft {
  text: string
  pictures: readonly DraftPicture[]
  /**
   * Until `open` replaces it, this is a signal that never aborts, since its controller is not
   * kept.
   */
  private signal = new AbortController().signal
  private readonly rules: DraftRules

  /**
   * Pictures given as URLs count as stored from the start, so `upload` returns them without
   * sending them.
   */
  constructor(rules: DraftRules, text = '', urls: readonly string[] = []) {
    this.rules = rules
    this.text = text
    this.pictures = urls.map((url) => ({ content: url, address: url }))
    // `pictures` is observed by reference only, so each change must assign a new array; pushing
    // into the old one would not redraw anything.
    makeAutoObservable<PictureDraft, 'rules' | 'signal'>(
      this,
      { pictures: observableRef, rules: false, signal: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    holdsWork(() => this.pictures.some(({ content }) => content instanceof Blob), signal)
    // Released at the end rather than after upload, because the `img` elements keep showing the
    // object URL. For a plain web address the revocation has no effect.
    onEnd(signal, () => this.pictures.forEach(({ address }) => URL.revokeObjectURL(address)))
  }

  get isFull(): boolean {
    return this.pictures.length >= this.rules.maxPictures
  }

  type(text: string): void {
    this.text = text
  }

  addPicture(): void {
    const { signal, rules } = this
    const take = (files: HostFile[]) => ZVLoading.whileReading(this.take(files), { signal })
    // The limit covers old and new pictures together: with a limit of 9 and 7 in the draft, the
    // picker is asked for at most 2.
    if (this.isFull) ZVToast.show(`最多可上传${rules.maxPictures}张图片`)
    else QorCameraAsset.takePhoto(rules.maxPictures - this.pictures.length, take, { signal })
  }

  async take(files: readonly Pick<HostFile, 'path'>[]): Promise<void> {
    const read = this.rules.keepsOriginals ? copyPicture : compressPicture
    // Files are read one after another, so they are appended in the order they were picked; one
    // that yields no content is skipped.
    for (const { path } of files) {
      const content = await read(path)
      if (content) this.append(content)
    }
  }

  remove(picture: DraftPicture): void {
    this.pictures = this.pictures.filter((one) => one !== picture)
    URL.revokeObjectURL(picture.address)
  }

  /**
   * The addresses of all pictures; none is uploaded twice. Nothing when a picture could not be
   * stored, and the user has been told, or when the screen was left.
   */
  async upload(): Promise<string[] | undefined> {
    const files = this.pictures.map(({ content }) => content).filter((one) => one instanceof Blob)
    const { ossPrefixType } = this.rules
    const purpose = { ossPrefixType, resourceType: 'IMAGE', suffix: 'jpg' } as const
    const urls =
      files.length > 0
        ? await OssManager.uploadFiles_v2({ ...purpose, files, showToast: false })
        : []
    // The screen may have ended during the upload; then neither the draft changes nor a toast
    // appears.
    if (this.signal.aborted) return undefined
    // Addresses are matched to files by object identity, not by position in the draft, so a
    // picture removed during the upload does not shift the others.
    if (urls) return this.keepStored(new Map(files.map((file, at) => [file, urls[at]])))
    ZVToast.show('上传失败,请稍后再试')
    return undefined
  }

  private keepStored(urls: ReadonlyMap<HDPhoto, string | undefined>): string[] {
    this.pictures = this.pictures.map((one) => ({
      ...one,
      content: urls.get(one.content) ?? one.content,
    }))
    return this.pictures.map(({ content }) => content).filter((one) => typeof one === 'string')
  }

  private append(content: Blob): void {
    // Checked again here because reading takes time: by now the screen may have closed or the
    // draft filled up. The check comes before the object URL is made, so none is left over.
    if (this.signal.aborted || this.isFull) return
    this.pictures = [...this.pictures, { content, address: URL.createObjectURL(content) }]
  }
}
