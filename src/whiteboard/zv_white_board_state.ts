import { makeAutoObservable, observableRef } from 'mobx'
import { AnswerRoom } from '../board/answer_room'
import type { Point, Size } from '../board/board_geometry'
import type { ZVBoardController } from './zv_board_controller'
import type { ZVBoardImageModel } from './zv_board_image_model'
import { boardLayout, type ZVBoardImageFixType, type ZVBoardLayout } from './zv_board_layout'

interface Arranged {
  readonly images: readonly ZVBoardImageModel[]
  readonly cof: number
  readonly room: AnswerRoom
}

const start: Point = { x: 0, y: 0 }
/** Before the first layout of the page. */
const unknown: Size = { width: 1, height: 1 }

/** How a board lays its answer out in the space that it has. */
export class ZVWhiteBoardState {
  readonly controller: ZVBoardController
  private readonly fixType: ZVBoardImageFixType
  private readonly floating: { readonly size: Size }
  size = unknown
  /** Pixels of the screen for each logical pixel. */
  pixelRatio = 1
  private arranged: Arranged | undefined = undefined

  constructor(
    controller: ZVBoardController,
    fixType: ZVBoardImageFixType,
    floating: ZVWhiteBoardState['floating'],
  ) {
    this.controller = controller
    this.fixType = fixType
    this.floating = floating
    makeAutoObservable<ZVWhiteBoardState, 'fixType' | 'floating' | 'arranged'>(this, {
      controller: false,
      fixType: false,
      size: observableRef,
      floating: false,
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

  get room(): AnswerRoom {
    return new AnswerRoom(this.size, this.layout.size, this.floating.size)
  }

  /** A new answer begins where its pictures do, as magnified as before. Otherwise the corner stays. */
  arrange(): void {
    const { room, size, arranged } = this
    const { cof, maxScale } = this.layout
    const { images, viewer } = this.controller
    if (images.length === 0 || size === unknown || room === arranged?.room) return
    this.arranged = { images, cof, room }
    const isNew = images !== arranged?.images
    if (isNew) viewer.stop()
    const corner = viewer.toScene(start)
    viewer.setBounds({ limits: (scale) => room.limits(scale), maxScale })
    const { scale } = viewer.place
    if (isNew) viewer.put(scale, start, { x: 0, y: room.rest(scale).top })
    else {
      const growth = arranged.cof / cof
      viewer.put(scale, { x: corner.x * growth, y: corner.y * growth }, start)
    }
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
