import { makeAutoObservable, observableRef } from 'mobx'
import type { Point, Size } from '../board/board_geometry'
import type { ZVBoardController } from './zv_board_controller'
import type { ZVBoardImageModel } from './zv_board_image_model'
import { boardLayout, type ZVBoardImageFixType, type ZVBoardLayout } from './zv_board_layout'

interface Arranged {
  readonly images: readonly ZVBoardImageModel[]
  readonly layout: ZVBoardLayout
  readonly size: Size
}

/** Before the first layout of the page. */
const unknown: Size = { width: 1, height: 1 }

/** How a board lays its answer out in the space that it has. */
export class ZVWhiteBoardState {
  readonly controller: ZVBoardController
  private readonly fixType: ZVBoardImageFixType
  size = unknown
  /** Pixels of the screen for each logical pixel. */
  pixelRatio = 1
  private arranged: Arranged | undefined = undefined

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

  /**
   * A new answer begins where its pictures do, and so does one that shows its beginning when the board
   * gets another size. Otherwise the middle stays.
   */
  arrange(): void {
    const { layout, size, arranged } = this
    const { images, viewer } = this.controller
    if (images.length === 0 || size === unknown || layout === arranged?.layout) return
    this.arranged = { images, layout, size }
    const isResized = images === arranged?.images && size !== arranged.size
    const isMoved = isResized && !this.showsBeginning(arranged.layout)
    const middle = isMoved && toPictures(arranged.layout, viewer.toScene(half(arranged.size)))
    const { content, margin, maxScale, corner } = layout
    viewer.setBounds({ view: size, content, margin, blank: corner, maxScale })
    if (middle) viewer.put(viewer.place.scale, fromPictures(layout, middle), half(size))
    else this.showBeginning()
  }

  /** The first pixel of its pictures is in sight. */
  private showsBeginning(layout: ZVBoardLayout): boolean {
    const { x, y } = toPictures(layout, this.controller.viewer.toScene({ x: 0, y: 0 }))
    return x < 1 && y < 1
  }

  /** As magnified as before. Pictures smaller than the view lie in its middle. */
  private showBeginning(): void {
    const { size, layout } = this
    const { content, corner } = layout
    const { viewer } = this.controller
    const { scale } = viewer.place
    viewer.stop()
    viewer.put(scale, corner, {
      x: Math.max(0, size.width - (content.width - 2 * corner.x) * scale) / 2,
      y: Math.max(0, size.height - (content.height - 2 * corner.y) * scale) / 2,
    })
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

/** From a point of the page to the pixels of its pictures, counted from their corner. */
function toPictures({ cof, corner }: ZVBoardLayout, { x, y }: Point): Point {
  return { x: (x - corner.x) * cof, y: (y - corner.y) * cof }
}

function fromPictures({ cof, corner }: ZVBoardLayout, { x, y }: Point): Point {
  return { x: corner.x + x / cof, y: corner.y + y / cof }
}

function half({ width, height }: Size): Point {
  return { x: width / 2, y: height / 2 }
}
