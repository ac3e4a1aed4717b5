import { reaction } from 'mobx'
import { type Point, stepsTo } from '../board/board_geometry'
import { type BoardTouch, slop } from '../board/board_hands'
import type { QorStuNoteBoardController } from './qor_stu_note_board_controller'
import { boardCorner } from './qor_stu_note_board_frame'
import { KalmanFilter } from './strokes/kalman_filter'
import type { QNSBPathModel } from './strokes/qnsb_path_model'
import { guideColor, linePaint } from './strokes/qor_snb_paint'
import { QorSNBInteractiveView } from './zoom/qor_snb_interactive_view'

const guidePaint = linePaint(guideColor, 1.5)
/** In logical pixels of the screen: shorter movements add up … */
const shortest = 0.3
/** … and longer ones are smoothed in steps of this length. */
const longest = 0.2
/** In board units: an eraser that passes quickly takes what lies between its samples too. */
const eraserStep = 8

/** Turns what the hands do on a note board into strokes, and tells the screen of them. */
export class QorStuNoteBoardState {
  readonly zoomView: QorSNBInteractiveView
  private readonly controller: QorStuNoteBoardController
  /** Where the pen is on the board, and where it was last followed to. */
  private pen: Point = { x: 0, y: 0 }
  private followed = this.pen
  private filter = new KalmanFilter(this.pen)
  /** Where the stroke has reached another sheet. It goes no further. */
  private exit: Point | undefined = undefined

  constructor(controller: QorStuNoteBoardController) {
    this.controller = controller
    const viewer = controller.transformationController
    this.zoomView = new QorSNBInteractiveView(viewer, controller, {
      begin: (touch) => this.onPanStart(touch),
      draw: (points) => {
        for (const point of points) this.onPanUpdate(point)
      },
      end: () => this.onPanEnd(),
      withdraw: () => controller.withdrawStroke(),
      tap: (touch, draws) => this.onTap(touch, draws),
      onZoomUpdate: () => controller.scaleUpdateCallBack?.(viewer.place.scale),
      onZoomEnd: () => controller.scaleEndCallBack?.(viewer.place.scale),
    })
  }

  open(signal: AbortSignal): void {
    const { controller } = this
    reaction(
      () => [controller.frame, controller.transformationController.place],
      () => {
        this.zoomView.interrupt()
        if (controller.frame) controller.images.followView(controller.frame)
      },
      { signal },
    )
  }

  /** The first touch beside an inserted picture ends the image tool, and draws if it moves. */
  private onPanStart({ start, reach }: BoardTouch): boolean {
    const { controller } = this
    if (controller.painterType === 'image') {
      if (reach < slop) return false
      this.endImageTool()
    }
    const { frame, painterType: type, sharpType, lineColor, lineWidth } = controller
    if (!frame || controller.background.status !== 'shown' || !controller.takesTouch()) return false
    const point = this.toBoard(start)
    const { width, height } = frame.board
    if (point.x < 0 || point.y < 0 || point.x >= width || point.y >= height) return false
    const currentPage = this.pointInImageIndex(point)
    if (controller.imagesLayout && currentPage === -1) return false
    const isInk = type === 'pen' || type === 'onceSharp'
    const paint = isInk ? linePaint(lineColor, lineWidth) : guidePaint
    const id = controller.strokeCounter++
    controller.rtController.initPathModel(point, { paint, type, sharpType, id, currentPage })
    this.pen = this.followed = point
    this.filter = new KalmanFilter(point)
    this.exit = undefined
    return true
  }

  private onPanUpdate(position: Point): void {
    const stroke = this.controller.rtController.currentPathModel
    if (!stroke) return
    this.pen = this.toBoard(position)
    const { pen, followed } = this
    const pixel = 1 / this.controller.transformationController.place.scale
    if (Math.hypot(pen.x - followed.x, pen.y - followed.y) < shortest * pixel) return
    this.followed = pen
    if (stroke.type !== 'eraser') this.add(stroke, this.filter.follow(pen, longest * pixel))
    else for (const point of stepsTo(pen, followed, eraserStep)) this.add(stroke, point)
  }

  private onPanEnd(): void {
    const { rtController } = this.controller
    const stroke = rtController.currentPathModel
    if (stroke && this.pen !== stroke.path.start) this.add(stroke, this.pen)
    this.controller.endStroke(this.exit)
  }

  /** A stroke's last point is its first on another sheet. Until the pen is lifted it may still be a pinch. */
  private add(stroke: QNSBPathModel, point: Point): void {
    if (this.exit) return
    if (this.pointInImageIndex(point) !== stroke.currentPage) this.exit = point
    else this.controller.rtController.updateCurrentPath(point)
  }

  /** It leaves a dot, unless it only ends the image tool. */
  private onTap(touch: BoardTouch, draws: boolean): void {
    if (this.controller.painterType === 'image') this.endImageTool()
    else if (draws && this.onPanStart(touch)) this.controller.endStroke()
  }

  private endImageTool(): void {
    this.controller.setPainterType('pen')
    this.controller.penResetCallBack?.()
  }

  private toBoard(position: Point): Point {
    const { frame, transformationController } = this.controller
    const corner = frame ? boardCorner(frame) : { x: 0, y: 0 }
    const { x, y } = transformationController.toScene(position)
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
