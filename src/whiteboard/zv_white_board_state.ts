import { makeAutoObservable, observableRef } from 'mobx'
import type { Size } from '../board/board_geometry'
import type { ZVBoardController } from './zv_board_controller'
import { boardLayout, type ZVBoardImageFixType, type ZVBoardLayout } from './zv_board_layout'

/** How a board lays its answer out in the space that it has. */
export class ZVWhiteBoardState {
  readonly controller: ZVBoardController
  private readonly fixType: ZVBoardImageFixType
  /** Not known before the first layout of the page. */
  size: Size = { width: 1, height: 1 }
  /** Pixels of the screen for each logical pixel. */
  pixelRatio = 1
  private arranged: unknown = undefined

  constructor(controller: ZVBoardController, fixType: ZVBoardImageFixType) {
    this.controller = controller
    this.fixType = fixType
    makeAutoObservable<ZVWhiteBoardState, 'fixType' | 'arranged'>(this, {
      controller: false,
      fixType: false,
      size: observableRef,
      arranged: false,
    })
  }

  /** A board that is hidden for a while has no size, and keeps its layout. */
  setSize(size: Size, pixelRatio: number): void {
    if (size.width === 0 || size.height === 0) return
    this.size = size
    this.pixelRatio = pixelRatio
  }

  get layout(): ZVBoardLayout {
    const { images, appendType } = this.controller
    return boardLayout(images, this.size, appendType, this.fixType)
  }

  /** Keeps the page within the limits of a new layout. A new answer begins at its corner. */
  arrange(): void {
    const { images, viewer } = this.controller
    if (images.length === 0) return
    const { content, margin, needInitTranslate } = this.layout
    viewer.setBounds({ view: this.size, content, margin })
    const isNew = images !== this.arranged
    this.arranged = images
    if (isNew && needInitTranslate) viewer.resetTranslation()
  }

  /** From the pixels of an image to the view, as the page lies now. */
  matrixOf(index: number): DOMMatrix {
    const { viewer } = this.controller
    const { cof, places } = this.layout
    const { x, y } = places[index] ?? { x: 0, y: 0 }
    return new DOMMatrix()
      .translate(viewer.place.x, viewer.place.y)
      .scale(viewer.place.scale)
      .translate(x, y)
      .scale(1 / cof)
  }
}
