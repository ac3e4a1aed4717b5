import type { Point } from '../board/board_geometry'
import type { QorStuNoteBoardController } from './qor_stu_note_board_controller'
import { boardCorner } from './qor_stu_note_board_frame'
import { KalmanFilter } from './strokes/kalman_filter'
import { guideColor, linePaint } from './strokes/qor_snb_paint'
import { QorSNBInteractiveView } from './zoom/qor_snb_interactive_view'

const guidePaint = linePaint(guideColor, 1.5)

/** Turns the gestures on a note board into strokes, and tells the screen of them. */
export class QorStuNoteBoardState {
  readonly zoomView: QorSNBInteractiveView
  private readonly controller: QorStuNoteBoardController
  private filter = new KalmanFilter()

  constructor(controller: QorStuNoteBoardController) {
    this.controller = controller
    const viewer = controller.transformationController
    this.zoomView = new QorSNBInteractiveView(viewer, controller, {
      onTraceStart: (point) => this.onPanStart(point),
      onTraceUpdate: (point) => this.onPanUpdate(point),
      onTraceEnd: () => controller.endStroke(),
      onBoardTouch: () => this.onBoardTouch(),
      onZoomUpdate: () => controller.scaleUpdateCallBack?.(viewer.place.scale),
      onZoomEnd: () => controller.scaleEndCallBack?.(viewer.place.scale),
    })
  }

  private onPanStart(position: Point): void {
    const { controller } = this
    const { frame, painterType: type, sharpType, lineColor, lineWidth } = controller
    if (!frame || type === 'image' || controller.background.status !== 'shown') return
    this.filter = new KalmanFilter()
    const point = this.toBoard(this.filter.start(position))
    const { width, height } = frame.board
    if (point.x < 0 || point.y < 0 || point.x >= width || point.y >= height) return
    const currentPage = this.pointInImageIndex(point)
    if (controller.imagesLayout && currentPage === -1) return
    const isInk = type === 'pen' || type === 'onceSharp'
    const paint = isInk ? linePaint(lineColor, lineWidth) : guidePaint
    const id = controller.strokeCounter++
    controller.rtController.initPathModel(point, { paint, type, sharpType, id, currentPage })
  }

  /** A stroke ends at its first point on another sheet. */
  private onPanUpdate(position: Point): void {
    const { rtController } = this.controller
    const stroke = rtController.currentPathModel
    if (!stroke) return
    const point = this.toBoard(this.filter.filter(position))
    if (this.pointInImageIndex(point) === stroke.currentPage) rtController.updateCurrentPath(point)
    else this.controller.endStroke(point)
  }

  private onBoardTouch(): void {
    if (this.controller.painterType !== 'image') return
    this.controller.setPainterType('pen')
    this.controller.penResetCallBack?.()
  }

  private toBoard({ x, y }: Point): Point {
    const { frame } = this.controller
    const corner = frame ? boardCorner(frame) : { x: 0, y: 0 }
    return { x: x - corner.x, y: y - corner.y }
  }

  /** −1 beside a sheet and without a layout; what lies beyond the last sheet counts as the first. */
  private pointInImageIndex({ x, y }: Point): number {
    const { imagesLayout } = this.controller
    if (!imagesLayout) return -1
    const { isHorizontal, sizes } = imagesLayout
    let along = isHorizontal ? x : y
    for (const [index, { width, height }] of sizes.entries()) {
      along -= isHorizontal ? width : height
      if (along <= 0) return (isHorizontal ? y > height : x > width) ? -1 : index
    }
    return 0
  }
}
