/*
 * Builds two kinds of board behind one interface, so that the same test of hands and strokes can
 * run on both. Each entry sets the bounds of its viewer, then zooms about the top left corner, and
 * only then connects the hands. The boards store strokes in their own coordinates, and `strokes`
 * converts them back with `inView`, so a test compares them with the points it touched.
 */
import { runInAction } from 'mobx'
import { type Point } from '../board/board_geometry'
import { BoardHands } from '../board/board_hands'
import { pageLimits, type QorInteractiveViewer } from '../board/qor_interactive_viewer'
import { QorStuNoteBoardController } from '../noteboard/qor_stu_note_board_controller'
import { QorStuNoteBoardState } from '../noteboard/qor_stu_note_board_state'
import { ZVBoardPen } from '../whiteboard/input/zv_board_pen'
import { ZVBoardController } from '../whiteboard/zv_board_controller'
import { testImage } from './board_test_image'

/** A board under a pen that draws, without a browser. */
export interface HandBoard {
  readonly hands: BoardHands
  readonly viewer: QorInteractiveViewer
  /** The stored strokes, in the pixels of the view. */
  strokes(): Point[][]
  undo(): void
}

const view = { width: 1200, height: 800 }

/** Both, magnified so many times. */
export const handBoards = {
  'answer board': (zoom = 1): HandBoard => {
    const controller = new ZVBoardController()
    const { viewer } = controller
    viewer.setBounds({ limits: pageLimits(view, view) })
    viewer.zoomBy(zoom, { x: 0, y: 0 })
    const image = testImage(0, view.width, view.height)
    runInAction(() => (controller.images = [image]))
    const pen = new ZVBoardPen({
      // A touch comes in view pixels and is stored in those of the scene, which is what `inView`
      // undoes later.
      paperAt: () => ({ image, toImage: (point) => viewer.toScene(point) }),
      onUpdate: () => {},
      onEnd: () => controller.endTrace(image),
      onTap: () => {},
    })
    // Every touch draws and none moves the board, whatever the zoom.
    const hands = new BoardHands(viewer, { draws: () => true, moves: () => false }, pen)
    const strokes = () =>
      image.lineTraces.map(({ points }) => points.map((one) => inView(viewer, one)))
    return { hands, viewer, strokes, undo: () => controller.withdrawLastTrace() }
  },
  'note board': (zoom = 1): HandBoard => {
    const controller = new QorStuNoteBoardController()
    controller.set({ gesterType: 'touch' })
    // The scale runs from 1 to 3 here, so the `zoom` of a test belongs in that range.
    const limits = { minScale: 1, maxScale: 3, allowScaleBelowViewport: false }
    controller.setFrame({ board: view, view, pixelRatio: 1, ...limits })
    const viewer = controller.transformationController
    viewer.zoomBy(zoom, { x: 0, y: 0 })
    const strokes = () =>
      controller.getTracesData().map(({ penPoints }) => penPoints.map((one) => inView(viewer, one)))
    const hands = new QorStuNoteBoardState(controller).zoomView
    return { hands, viewer, strokes, undo: () => controller.revoke() }
  },
}

/**
 * Scales first, then shifts: at scale 2 and place (-100, 50), the point (300, 200) lies at (500,
 * 450).
 */
function inView({ place }: QorInteractiveViewer, { x, y }: Point): Point {
  return { x: x * place.scale + place.x, y: y * place.scale + place.y }
}
