import { compareShallow, reaction } from 'mobx'
import { BoardPageMover, fewStrokes } from '../../board/board_page_mover'
import { BoardWarmUp } from '../../board/board_warm_up'
import type { ViewerPlace } from '../../board/qor_interactive_viewer'
import { onEnd } from '../../kit/life/lifetime'
import type { QorStuNoteBoardController } from '../qor_stu_note_board_controller'
import { QorPainter, QorSNBCurrentPainter } from './qor_painter'

export interface InkElements {
  /** What lies below the ink and what lies above it, which move as one. */
  readonly pages: readonly HTMLElement[]
  readonly history: HTMLCanvasElement
  readonly pending: HTMLCanvasElement
  readonly live: HTMLCanvasElement
}

/** Pixels of the history image for each unit of the board, unless the screen shows fewer. */
const historyPixelRatio = 1

/**
 * Moves a note board and draws its strokes. The canvases hold only what is in view: they move with
 * the board, and are drawn anew when it rests, or at once when the strokes are few.
 */
export class QorSNBInk {
  private readonly controller: QorStuNoteBoardController
  private readonly history: QorPainter
  private readonly pending: QorPainter
  private readonly live: QorSNBCurrentPainter
  private readonly mover: BoardPageMover
  private readonly warmUp = new BoardWarmUp(() => this.unused())
  /** How the board lay when its strokes were drawn. */
  private drawnPlace: ViewerPlace | undefined
  private frame: number | undefined

  constructor(controller: QorStuNoteBoardController, elements: InkElements) {
    this.controller = controller
    this.history = new QorPainter(elements.history)
    this.pending = new QorPainter(elements.pending)
    this.live = new QorSNBCurrentPainter(elements.live)
    this.mover = new BoardPageMover(elements.pages, () => this.catchUp())
  }

  open(signal: AbortSignal): void {
    const { controller } = this
    const { transformationController: viewer, historyController, rtController } = controller
    const follow = (what: () => unknown, step: () => void) =>
      reaction(what, step, { signal, equals: () => false })
    follow(
      () => controller.frame,
      // a new board is measured and fitted in several steps, and drawn once
      () => (this.drawnPlace ? this.redraw() : this.inNextFrame()),
    )
    follow(
      () => viewer.place,
      () => this.move(),
    )
    follow(
      () => historyController.traces,
      () => this.update(),
    )
    follow(
      () => rtController.currentPathModel,
      () => this.followPen(),
    )
    reaction(
      () => [controller.frame, controller.background.status, this.canDraw, this.fresh],
      () => this.warmUp.start(),
      { signal, equals: compareShallow },
    )
    this.move()
    controller.paintInk = (context) => {
      const layers = [this.history, this.pending, this.live]
      for (const { isEmpty, canvas } of layers) if (!isEmpty) canvas.paintOn(context)
    }
    onEnd(signal, () => {
      controller.paintInk = undefined
      this.mover.close()
      this.warmUp.close()
      // a board comes and goes with each answer, and the collector is late for so many pixels
      for (const { canvas } of [this.history, this.pending, this.live]) canvas.element.width = 0
      cancelAnimationFrame(this.frame ?? 0)
    })
  }

  private get place(): ViewerPlace {
    return this.controller.transformationController.place
  }

  private get canDraw(): boolean {
    return this.controller.gesterType !== 'panOnly'
  }

  private get areFew(): boolean {
    return this.controller.historyController.traces.length <= fewStrokes
  }

  private move(): void {
    this.mover.move(this.place)
    for (const { canvas } of [this.history, this.pending, this.live]) canvas.follow(this.place)
    if (this.areFew || !this.drawnPlace) this.inNextFrame()
  }

  /** A finished stroke leaves the live canvas when it is on the screen as a finished one. */
  private followPen(): void {
    if (this.controller.rtController.currentPathModel) this.inNextFrame()
    else requestAnimationFrame(() => this.inNextFrame())
  }

  private inNextFrame(): void {
    this.frame ??= requestAnimationFrame(() => {
      this.frame = undefined
      if (!this.catchUp()) this.live.update(this.controller.rtController.currentPathModel)
    })
  }

  private update(): void {
    if (this.catchUp()) return
    const { history, pending } = this.layers()
    this.history.update(history)
    this.pending.update(pending)
  }

  /** True when the board has moved, and all was drawn anew. */
  private catchUp(): boolean {
    if (this.drawnPlace === this.place) return false
    this.redraw()
    return true
  }

  private redraw(): void {
    const { frame, rtController } = this.controller
    if (!frame) return
    const { place } = this
    this.drawnPlace = place
    this.history.canvas.cover(frame, place, historyPixelRatio)
    this.pending.canvas.cover(frame, place)
    this.live.canvas.cover(frame, place)
    const { history, pending } = this.layers()
    this.history.redraw(history)
    this.pending.redraw(pending)
    this.live.redraw(rtController.currentPathModel)
  }

  /** Where the history image is as fine as the screen, it takes the fresh strokes too. */
  private get fresh(): QorPainter {
    const { frame } = this.controller
    const isFine = this.place.scale * (frame?.pixelRatio ?? 1) <= historyPixelRatio
    return isFine ? this.history : this.pending
  }

  private layers() {
    const { historyController } = this.controller
    const layers =
      this.fresh === this.history
        ? { history: historyController.traces, pending: [] }
        : historyController.layers
    this.showCanvases(layers.history.length > 0, layers.pending.length > 0)
    return layers
  }

  /** An empty canvas would cost time in every frame in which the board moves. */
  private showCanvases(hasHistory: boolean, hasPending: boolean): void {
    const isAwaited = (painter: QorPainter) => this.canDraw && painter === this.fresh
    this.history.canvas.element.hidden = !hasHistory && !isAwaited(this.history)
    this.pending.canvas.element.hidden = !hasPending && !isAwaited(this.pending)
  }

  /** The canvases that the next stroke needs, and none has used yet. */
  private unused(): CanvasRenderingContext2D[] {
    const { background, frame } = this.controller
    if (!frame || !this.canDraw || background.status !== 'shown') return []
    this.layers()
    return [this.fresh, this.live].filter(({ isEmpty }) => isEmpty).map(({ context }) => context)
  }
}
