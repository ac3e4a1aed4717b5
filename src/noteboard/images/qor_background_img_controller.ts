import { makeAutoObservable, observableRef } from 'mobx'
import { type Point, type Size, stackImages } from '../../board/board_geometry'
import { Newest } from '../../kit/life/newest'
import { ImageUtils, type QorSNBPicture } from './image_utils'
import type { QorSNBWebview } from './qor_snb_webview'
import type { QorStuNoteBoardImageModel } from './qor_stu_note_board_image_model'

interface Background {
  readonly pictures: readonly QorSNBPicture[]
  readonly isHorizontal?: boolean
  readonly formula?: QorSNBWebview
}

export interface PlacedPicture extends Point, Size {
  readonly element: QorSNBPicture['element']
}

const nothing: Background = { pictures: [] }

/** What lies under the ink: a picture, several sheets, or a question. */
export class QorBackgroundImgController {
  status: 'loading' | 'shown' | 'failed' = 'shown'
  source: QorStuNoteBoardImageModel | undefined = undefined
  private shown = nothing
  private readonly newest = new Newest()

  constructor(life: AbortSignal) {
    this.newest.endWith(life)
    makeAutoObservable<QorBackgroundImgController, 'shown' | 'newest'>(this, {
      source: observableRef,
      shown: observableRef,
      newest: false,
    })
  }

  /** A question counts from the moment it is asked for. */
  get hasContent(): boolean {
    return this.source?.imageType === 'web' || this.shown.pictures.length > 0
  }

  get formula(): QorSNBWebview | undefined {
    return this.shown.formula
  }

  /** Together they are shrunk to fit the board, and lie in the middle of its top. */
  placeOn(board: Size, view: Size): PlacedPicture[] {
    const { pictures, isHorizontal } = this.shown
    const stack = stackImages(pictures, isHorizontal ? 'horizontal' : 'vertical')
    const fitted = ImageUtils.maxStackSize(stack, board)
    const part = fitted.width / stack.width
    const isCentred = view.width >= fitted.width || view.height >= fitted.height
    const left = isCentred ? (board.width - fitted.width) / 2 : 0
    return pictures.map(({ element, width, height }, index) => {
      const { x, y } = stack.corners[index] ?? { x: 0, y: 0 }
      return {
        element,
        x: left + x * part,
        y: y * part,
        width: width * part,
        height: height * part,
      }
    })
  }

  /** `report` is called when the content has changed, and not for a load that was overtaken. */
  async load(source: QorStuNoteBoardImageModel, report: () => void): Promise<void> {
    const signal = this.newest.begin()
    this.source = source
    if (source.imageType === 'sheets') {
      const { pictures, isHorizontal } = source.imageResource
      this.show({ pictures: pictures.map((one) => ImageUtils.pictureOf(one)), isHorizontal })
    } else if (source.imageType === 'web') {
      // the board can be drawn on meanwhile
      this.show(nothing)
      report()
      const formula = await import('./qor_snb_webview')
        .then(({ QorSNBWebview }) => QorSNBWebview.make(source.imageResource, signal))
        .catch(() => undefined)
      if (!signal.aborted) this.show(formula && { pictures: [], formula })
      return
    } else {
      this.status = 'loading'
      const picture = await ImageUtils.load(source, 'background', signal)
      if (signal.aborted) return
      this.show(picture && { pictures: [picture] })
    }
    report()
  }

  /** Also ends a load, and its loading view. */
  clear(): void {
    this.newest.cancel()
    this.source = undefined
    this.show(nothing)
  }

  private show(background: Background | undefined): void {
    this.shown = background ?? nothing
    this.status = background ? 'shown' : 'failed'
  }
}
