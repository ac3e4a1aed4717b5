/*
 * Finds the pixel size of one photo and, once the view's size is known too, lays out its scene and
 * the bounds of its viewer. The two sizes may come in either order, so `load` and `setView` both
 * end in `layOut`, which does nothing until it has both.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { pageLimits, QorInteractiveViewer } from '../../board/qor_interactive_viewer'
import { QorLoad } from '../../common/load/qor_load'
import { GetImageSize, type QorImageSize } from '../../common/media/get_image_size'
import { done, type QorAnswer } from '../../net/ask'
import { layOutPhoto, layOutScene, type PhotoScene } from './ai_check_layout'
import type { HolidayAIImageInfoDTO } from './ai_check_stu_info'

/** The whole photo can be moved under the view, and begins at its answer box. */
export class CheckedPhoto {
  readonly image: HolidayAIImageInfoDTO
  /** The marks can be placed once this is known. */
  readonly size: QorLoad<QorImageSize>
  readonly viewer = new QorInteractiveViewer()
  scene: PhotoScene | undefined = undefined
  private view: QorImageSize | undefined = undefined

  constructor(image: HolidayAIImageInfoDTO) {
    this.image = image
    this.size = new QorLoad(() => sizeOf(image.url))
    makeAutoObservable<CheckedPhoto, 'view'>(this, {
      image: false,
      size: false,
      viewer: false,
      scene: observableRef,
      view: false,
    })
  }

  /** Asks once; `load` asks again. */
  async show(): Promise<void> {
    // The preload and the turning of a page both come here. Only an idle load is started, so the
    // later caller doesn't ask again.
    if (this.size.status === 'idle') await this.load()
  }

  async load(): Promise<void> {
    await (this.size.status === 'idle' ? this.size.start() : this.size.reload())
    this.layOut()
  }

  setView(view: QorImageSize): void {
    this.view = view
    this.layOut()
  }

  private layOut(): void {
    const { image, view, viewer } = this
    const photo = this.size.value
    if (!view || !photo) return
    const scene = layOutScene(layOutPhoto(image, photo).answerBox, photo, view)
    const { scale, width, height, start } = scene
    // The scene's scale goes into the content, so the viewer's own scale begins at 1. `start` is
    // in logical pixels already.
    const content = { width: width * scale, height: height * scale }
    this.scene = scene
    viewer.setBounds({ limits: pageLimits(view, content), maxScale: 2 })
    // A new view size or a reload therefore drops whatever pan and zoom there was.
    viewer.reset({ scale: 1, ...start })
  }
}

async function sizeOf(url: string): Promise<QorAnswer<QorImageSize>> {
  const size = await GetImageSize.getImageSize(url)
  return size ? done(size) : { status: 'failed', code: '', message: '' }
}
