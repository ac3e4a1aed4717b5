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

const start: Point = { x: 0, y: 0 }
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

  /** A new answer begins where its pictures do. When the board gets another size, its corner stays. */
  arrange(): void {
    const { layout, size, arranged } = this
    const { images, viewer } = this.controller
    if (images.length === 0 || size === unknown || layout === arranged?.layout) return
    this.arranged = { images, layout, size }
    const isResized = images === arranged?.images && size !== arranged.size
    const first = isResized ? toPictures(arranged.layout, viewer.toScene(start)) : start
    if (!isResized) viewer.stop()
    const { content, margin, maxScale, corner } = layout
    viewer.setBounds({ view: size, content, margin, blank: corner, maxScale })
    this.showFrom(first)
  }

  /** As magnified as before. Pictures smaller than the view lie in its middle. */
  private showFrom(first: Point): void {
    const { size, layout } = this
    const { cof, content, corner } = layout
    const { viewer } = this.controller
    const { scale } = viewer.place
    const before = (free: number, pixel: number) =>
      free > 0 ? -free / 2 / scale : Math.max(0, pixel) / cof
    const x = before(size.width - (content.width - 2 * corner.x) * scale, first.x)
    const y = before(size.height - (content.height - 2 * corner.y) * scale, first.y)
    viewer.put(scale, { x: corner.x + x, y: corner.y + y }, start)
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
