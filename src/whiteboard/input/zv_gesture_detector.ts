/*
 * Turns pointer input on the board into strokes, movements of the viewer and click marks.
 * `listenToBoard` feeds the hands, which work with the viewer, the rules and the pen given to
 * them. The pen asks for the image under a point, then reports progress and end to the controller
 * and the ink. One abort signal ends both the listening and the watching of the layout.
 */
import { reaction } from 'mobx'
import type { Point } from '../../board/board_geometry'
import { BoardHands } from '../../board/board_hands'
import { listenToBoard } from '../../board/board_input'
import { ignoreClick } from '../../kit/buttons/ignore_click'
import type { ZVBoardInk } from '../zv_board_ink'
import type { ZVWhiteBoardState } from '../zv_white_board_state'
import { type PenPaper, ZVBoardPen } from './zv_board_pen'
import { ZVDataOptimize } from './zv_data_optimize'

/** Makes strokes and click marks of what the hands do on an answer board. */
export class ZVGestureDetector {
  private readonly state: ZVWhiteBoardState
  private readonly hands: BoardHands
  private readonly listening = new AbortController()

  constructor(state: ZVWhiteBoardState, ink: ZVBoardInk, view: HTMLElement) {
    this.state = state
    const { controller } = state
    const { viewer } = controller
    const pen = new ZVBoardPen({
      // a new stroke file would take the place of the one that is missing
      paperAt: (point) =>
        controller.strokeState === 'shown' && controller.takesTouch()
          ? this.paperAt(point)
          : undefined,
      onUpdate: () => {
        controller.beginTrace()
        ink.drawCurrent()
      },
      onEnd: (image) => {
        controller.endTrace(image)
        ink.releaseCurrent()
      },
      onTap: (point) => this.tap(point),
    })
    // Functions rather than values, so a change of mode counts without building the hands anew.
    // While drawing, an eraser neither draws nor moves the page.
    const rules = {
      draws: (kind: string) => controller.isDrawing && kind !== 'eraser',
      moves: () => !controller.isDrawing,
    }
    this.hands = new BoardHands(viewer, rules, pen)
    const { signal } = this.listening
    // A stroke keeps the `toImage` it began with. Once the layout or the place changes, that
    // mapping is stale, so the hands are interrupted before more points arrive.
    reaction(
      () => [state.layout, viewer.place],
      () => this.hands.interrupt(),
      { signal },
    )
    listenToBoard(view, this.hands, { kindOf }, signal)
  }

  /**
   * The signal is aborted first, so that no event or layout change follows the last interruption.
   */
  close(): void {
    this.listening.abort()
    this.hands.interrupt()
  }

  /**
   * Asks `paperAt` directly, so the conditions set for strokes do not apply to marks. A tap beside
   * the images places nothing and leaves the click alone.
   */
  private tap(point: Point): void {
    const paper = this.paperAt(point)
    if (!paper) return
    this.state.controller.clickMarks.place(paper.image, paper.toImage(point))
    // it would select the new mark, which lies under the finger now
    ignoreClick()
  }

  private paperAt(point: Point): PenPaper | undefined {
    for (const [index, image] of this.state.controller.images.entries()) {
      const matrix = this.state.matrixOf(index).inverse()
      const toImage = ({ x, y }: Point) => matrix.transformPoint({ x, y })
      const { width, height } = image
      if (ZVDataOptimize.isPointInRect(toImage(point), width, height)) return { image, toImage }
    }
    return undefined
  }
}

/** Of a mouse only the main button counts. */
function kindOf({ pointerType, button }: PointerEvent): string | undefined {
  // Meant for the press: a `pointermove` usually carries button -1, which for a mouse gives
  // undefined here.
  return pointerType === 'mouse' && button !== 0 ? undefined : pointerType
}
