import { type Point, spreadOf } from './board_geometry'
import { BoardSpeed } from './board_speed'
import type { QorInteractiveViewer } from './qor_interactive_viewer'

export interface ZoomRules {
  /** In logical pixels: two fingers that are no further apart move the page without zooming it. */
  readonly pinchDistance?: number
  /** Without it a pinch is only reported. */
  mayZoom?(): boolean
  onZoomUpdate?(): void
  onZoomEnd?(): void
}

/** In logical pixels a second. */
const maxSpeed = 8000

/** Fingers that hold a page: they move it and, as they spread, zoom it. */
export class QorScaleGestureRecognizer {
  private readonly viewer: QorInteractiveViewer
  private readonly rules: ZoomRules
  /** How the fingers lay when they took the page. */
  private start = { span: 0, angle: 0 }
  private focal: Point = { x: 0, y: 0 }
  private scale = 1
  private isNear = false
  /** Once a pinch zooms, the gesture stays one. It is `reported` while zooming is switched off. */
  private zoom: 'none' | 'pinch' | 'reported' = 'none'
  private speed = new BoardSpeed()
  private scaleSpeed = new BoardSpeed()

  constructor(viewer: QorInteractiveViewer, rules: ZoomRules) {
    this.viewer = viewer
    this.rules = rules
  }

  /** Each finger that comes or goes takes the page anew. */
  hold(fingers: readonly Point[]): void {
    const { focal, span } = spreadOf(fingers)
    this.focal = focal
    this.start = { span, angle: angleOf(fingers) }
    this.scale = 1
    this.isNear = this.areNear(fingers, span)
    this.speed = new BoardSpeed()
    this.scaleSpeed = new BoardSpeed()
    this.viewer.startGesture(focal)
  }

  move(fingers: readonly Point[], time: number): void {
    const { focal, span } = spreadOf(fingers)
    const isNear = this.areNear(fingers, span)
    if (this.isNear && !isNear) this.hold(fingers)
    this.isNear = isNear
    this.focal = focal
    if (!isNear && this.start.span > 0) this.scale = span / this.start.span
    this.speed.add(focal, time)
    this.scaleSpeed.add({ x: this.scale, y: 0 }, time)
    const isLocked = this.rules.mayZoom?.() === false
    if (this.scale !== 1 && !(isLocked && this.isTurn(fingers))) {
      this.zoom = isLocked ? 'reported' : 'pinch'
    }
    if (!isLocked || this.scale === 1) this.viewer.updateGesture(focal, this.scale)
    if (this.zoom !== 'none') this.rules.onZoomUpdate?.()
  }

  /** The page glides on as it was moved or zoomed. Without a time it stops dead. */
  release(time?: number): void {
    const { zoom, viewer } = this
    this.zoom = 'none'
    if (zoom !== 'none') this.rules.onZoomEnd?.()
    if (time === undefined || zoom === 'reported') viewer.stop()
    else if (zoom === 'pinch') viewer.endPinch(this.scaleSpeed.at(time).x, this.focal)
    else viewer.endGesture(limited(this.speed.at(time)))
  }

  private areNear(fingers: readonly Point[], span: number): boolean {
    return fingers.length === 2 && 2 * span <= (this.rules.pinchDistance ?? 0)
  }

  /** The fingers turn more than they spread. */
  private isTurn(fingers: readonly Point[]): boolean {
    return Math.abs(this.scale - 1) <= Math.abs(angleOf(fingers) - this.start.angle)
  }
}

/** Of the line between the first two fingers. */
function angleOf([one, other]: readonly Point[]): number {
  return one && other ? Math.atan2(one.y - other.y, one.x - other.x) : 0
}

function limited({ x, y }: Point): Point {
  const part = Math.min(1, maxSpeed / Math.max(1, Math.hypot(x, y)))
  return { x: x * part, y: y * part }
}
