import type { Point } from '../../board/board_geometry'
import type { QorInteractiveViewer } from '../../board/qor_interactive_viewer'
import {
  type QorPointer,
  type QorScaleEndDetails,
  QorScaleGestureRecognizer,
  type QorScaleStartDetails,
  type QorScaleUpdateDetails,
} from './qor_scale_gesture_recognizer'

/** Which pointers draw: only a stylus, a finger too, or none. The others pan and zoom. */
export type QorSNBGesterType = 'stylus' | 'touch' | 'panOnly'

export interface ZoomSettings {
  readonly gesterType: QorSNBGesterType
  /** Without it a pinch is only reported. */
  readonly scaleEnable: boolean
}

/** Points are those of the zoomed content. */
export interface ZoomHandlers {
  onTraceStart(point: Point): void
  onTraceUpdate(point: Point): void
  onTraceEnd(): void
  /** A stylus or mouse went down, or a finger tapped. */
  onBoardTouch(): void
  onZoomUpdate(): void
  onZoomEnd(): void
}

interface Gesture {
  /** A single finger is `undecided` until it moves. */
  role: 'undecided' | 'trace' | 'pan'
  /** Once a pinch zooms, the gesture stays one. It is `reported` while zooming is switched off. */
  zoom: 'none' | 'scale' | 'reported'
  readonly isFirst: boolean
  readonly startScale: number
  /** The point of the content that the pointers hold, and where they are in the view. */
  reference: Point
  focal: Point
}

/** A larger contact is a palm. */
const maxContactSize = 140
/** Squared distances in the content: a smaller movement of a finger waits, one of a stylus is lost. */
const minStep = { finger: 3, trace: 0.1 }

/** Decides for each gesture on a note board whether it draws, or moves and zooms the board. */
export class QorSNBInteractiveView {
  private readonly recognizer = new QorScaleGestureRecognizer({
    onStart: (details) => this.onScaleStart(details),
    onUpdate: (details) => this.onScaleUpdate(details),
    onEnd: (details) => this.onScaleEnd(details),
  })
  private readonly viewer: QorInteractiveViewer
  private readonly settings: ZoomSettings
  private readonly handlers: ZoomHandlers
  private gesture: Gesture | undefined

  constructor(viewer: QorInteractiveViewer, settings: ZoomSettings, handlers: ZoomHandlers) {
    this.viewer = viewer
    this.settings = settings
    this.handlers = handlers
  }

  /** A palm neither draws nor pans, and is no second finger: the pen beside it writes on. */
  down(pointer: QorPointer): void {
    if (pointer.size <= maxContactSize) this.recognizer.down(pointer)
  }

  move(pointer: Omit<QorPointer, 'kind'>): void {
    if (pointer.size <= maxContactSize) this.recognizer.move(pointer)
    else this.recognizer.up(pointer.id)
  }

  /** Without a time the pointer was not lifted but taken away. */
  up(id: number, time?: number): void {
    this.recognizer.up(id, time)
  }

  /** The wheel and the trackpad never draw. */
  zoomBy(factor: number, focal: Point): void {
    if (this.gesture || factor === 1) return
    if (this.settings.scaleEnable) this.viewer.zoomBy(factor, focal)
    this.handlers.onZoomUpdate()
    this.handlers.onZoomEnd()
  }

  panBy(x: number, y: number): void {
    if (!this.gesture) this.viewer.panBy(x, y)
  }

  private onScaleStart(details: QorScaleStartDetails): void {
    const { kind, pointerCount, localFocalPoint: focal, isFirst } = details
    this.viewer.stop()
    const reference = this.viewer.toScene(focal)
    const startScale = this.viewer.place.scale
    this.gesture = { role: 'undecided', zoom: 'none', isFirst, startScale, reference, focal }
    if (kind !== 'touch') this.handlers.onBoardTouch()
    if (kind !== 'touch' || pointerCount > 1) this.decide(this.gesture, details, reference)
  }

  private onScaleUpdate(details: QorScaleUpdateDetails): void {
    const { gesture, viewer, handlers } = this
    if (!gesture) return
    const { kind, pointerCount, scale, rotation, localFocalPoint: focal } = details
    const { scaleEnable } = this.settings
    const point = viewer.toScene(focal)
    const step = (point.x - gesture.reference.x) ** 2 + (point.y - gesture.reference.y) ** 2
    gesture.focal = focal
    if (kind === 'touch' && pointerCount === 1 && step <= minStep.finger) return
    this.decide(gesture, details, point)
    if (scaleEnable && scale !== 1) gesture.zoom = 'scale'
    if (gesture.zoom === 'scale') {
      if (scaleEnable) viewer.put(gesture.startScale * scale, gesture.reference, focal)
      handlers.onZoomUpdate()
    } else if (scale !== 1) {
      if (Math.abs(scale - 1) <= Math.abs(rotation)) return
      gesture.zoom = 'reported'
      handlers.onZoomUpdate()
      return
    } else if (gesture.role === 'trace') {
      if (step >= minStep.trace) handlers.onTraceUpdate(point)
    } else {
      viewer.put(viewer.place.scale, gesture.reference, focal)
    }
    gesture.reference = viewer.toScene(focal)
  }

  private onScaleEnd(details: QorScaleEndDetails): void {
    const { gesture, viewer, handlers } = this
    this.gesture = undefined
    if (!gesture) return
    const isLifted = details.pointerCount === 0 && !details.isCancelled
    if (gesture.role === 'undecided' && gesture.isFirst && isLifted) {
      // a tap, which leaves a dot
      handlers.onBoardTouch()
      this.decide(gesture, details, viewer.toScene(gesture.focal))
    }
    if (gesture.role === 'trace') handlers.onTraceEnd()
    if (gesture.zoom !== 'none') handlers.onZoomEnd()
    if (gesture.zoom === 'scale') {
      if (this.settings.scaleEnable) viewer.endPinch(details.scaleVelocity, gesture.focal)
    } else if (gesture.role === 'pan' && !this.canCallBackTrace(details)) {
      viewer.endGesture(details.velocity)
    }
  }

  private decide(gesture: Gesture, contact: Contact, point: Point): void {
    if (gesture.role !== 'undecided') return
    gesture.role = this.canCallBackTrace(contact) ? 'trace' : 'pan'
    if (gesture.role === 'trace') this.handlers.onTraceStart(point)
  }

  private canCallBackTrace({ kind, pointerCount }: Contact): boolean {
    const { gesterType } = this.settings
    const mayDraw =
      kind === 'pen' ? gesterType !== 'panOnly' : kind === 'touch' && gesterType === 'touch'
    return mayDraw && pointerCount <= 1
  }
}

type Contact = Pick<QorScaleEndDetails, 'kind' | 'pointerCount'>
