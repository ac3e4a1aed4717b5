/*
 * Holds what the controls over the preview show, and sends the user's focus, exposure and zoom
 * wishes to one camera. Requests go through CameraRefusals, which answers false instead of
 * throwing, so the methods here go on after a refusal. Three timers take the point away, hide the
 * lock and the slider's line, and fade the mark. They end with the controller's signal, and a new
 * camera needs a new instance.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { type CameraController, nearestStep } from '../camera/camera_controller'
import type { CameraPoint, CameraRange } from '../camera/camera_platform'
import { clamp } from '../common/format/clamp'
import { after } from '../kit/life/lifetime'
import { Newest } from '../kit/life/newest'
import type { CameraRefusals } from './camera_refusals'

export interface BodySize {
  width: number
  height: number
}

/**
 * The fields that may change after a wait or when a timer runs out, by way of show().
 */
type Shown = Pick<CameraControlsState, 'exposurePoint' | 'areControlsShown' | 'isFaded'>

/** Focus, exposure and zoom of one camera, for as long as that is on. */
export class CameraControlsState {
  /** Where the user has tapped, in the coordinates of the screen's body. */
  exposurePoint: CameraPoint | undefined
  /** The lock and the slider's line. */
  areControlsShown = false
  isFaded = false
  /**
   * The raw place of the slider. It may lie between two steps, while appliedOffset holds the step
   * that was last sent.
   */
  sliderOffset = 0
  private appliedOffset = 0
  private zoomLevel = 1
  private pinchStartLevel = 1
  private readonly controller: CameraController
  private readonly refusals: CameraRefusals
  /**
   * The timers are separate because locking cancels only the one for the point; the other two
   * start again.
   */
  private readonly pointTimer = new Newest()
  private readonly controlsTimer = new Newest()
  private readonly fadeTimer = new Newest()

  constructor(controller: CameraController, refusals: CameraRefusals) {
    this.controller = controller
    this.refusals = refusals
    for (const timer of [this.pointTimer, this.controlsTimer, this.fadeTimer]) {
      timer.endWith(controller.signal)
    }
    // The point is replaced as a whole and never changed in place, so observing the reference is
    // enough.
    makeAutoObservable(this, { exposurePoint: observableRef }, { autoBind: true })
  }

  get isLocked(): boolean {
    return this.controller.value.exposureMode === 'locked'
  }

  get offsetRange(): CameraRange {
    return this.controller.value.exposureOffsetRange
  }

  /** The top and the bottom twelfth of the body belong to the buttons. */
  async requestFocusAndExposureOnPosition(
    position: CameraPoint,
    size: BodySize,
    { lock = false } = {},
  ): Promise<void> {
    this.areControlsShown = false
    // With a height of 1200, a tap at y 99 is ignored, and y 100 to 1100 is taken. The lock and
    // the slider have been hidden by then in either case.
    if (position.y < size.height / 12 || position.y > (size.height * 11) / 12) return
    await this.setExposureAndFocusPoint(position, size)
    // Setting the point has asked a locked camera for 'auto' first, so this switch ends at
    // 'locked' for a second long press too, instead of undoing the first.
    if (lock) await this.switchExposureMode()
  }

  /** A locked point stays on the screen. */
  async switchExposureMode(): Promise<void> {
    // Cancelled before the request, so that the point can't vanish while the camera is still
    // answering. If the camera ends up unlocked, also because it refused the lock, the five
    // seconds start again.
    this.pointTimer.cancel()
    await this.refusals.setExposureMode(this.controller, this.isLocked ? 'auto' : 'locked')
    if (!this.isLocked) this.restartExposurePointDisplayTimer()
    this.restartExposureModeDisplayTimer()
    this.restartExposureFadeOutTimer()
  }

  async updateExposureOffset(value: number): Promise<void> {
    // Both old offsets are kept for the way back: after -0.95, a refused 0.5 puts the slider at
    // -0.95 again.
    const { sliderOffset, appliedOffset, offsetRange } = this
    this.sliderOffset = value
    const offset = nearestStep(value, offsetRange)
    if (offset === appliedOffset || offset < offsetRange.min || offset > offsetRange.max) return
    // Noted before the wait, so that further movement within the same step sends no second
    // request.
    this.appliedOffset = offset
    if (await this.sendOffset(offset)) this.show({ areControlsShown: true })
    else this.setOffsets(sliderOffset, appliedOffset)
    this.restartExposurePointDisplayTimer()
    this.restartExposureModeDisplayTimer()
    this.restartExposureFadeOutTimer()
  }

  handleScaleStart(): void {
    this.pinchStartLevel = this.zoomLevel
  }

  handleScaleUpdate(scale: number, fingers: number): void {
    const { controller } = this
    const { min, max } = controller.value.zoomRange
    // Counts from the level at the start of the pinch, not from the last update. In a range from 1
    // to 4, a start at 2 turns scale 1.5 into 3 and scale 3 into 4; scale 5 is then still 4 and
    // sends nothing.
    const level = clamp(this.pinchStartLevel * scale, min, max)
    if (fingers !== 2 || min === max || level === this.zoomLevel) return
    this.zoomLevel = level
    void this.refusals.wrapControllerMethod(controller, 'setZoomLevel', () =>
      controller.setZoomLevel(level),
    )
  }

  private async setExposureAndFocusPoint(position: CameraPoint, size: BodySize): Promise<void> {
    const { controller, refusals } = this
    this.exposurePoint = position
    // The point and a slider at zero are shown at once, without waiting for the camera. Offset and
    // exposure mode are then reset together, before the new point is sent.
    this.setOffsets(0, 0)
    this.restartExposurePointDisplayTimer()
    this.restartExposureFadeOutTimer()
    await Promise.all([
      this.sendOffset(0),
      this.isLocked && refusals.setExposureMode(controller, 'auto'),
    ])
    if (!controller.value.exposurePointSupported && !controller.value.focusPointSupported) return
    // The camera takes fractions of the body: x 100 of 400 and y 600 of 1200 become 0.25 and 0.5.
    const point = { x: position.x / size.width, y: position.y / size.height }
    await refusals.wrapControllerMethod(controller, 'setExposureAndFocusPoint', () =>
      controller.setExposureAndFocusPoint(point),
    )
  }

  private sendOffset(offset: number): Promise<boolean> {
    return this.refusals.wrapControllerMethod(this.controller, 'setExposureOffset', () =>
      this.controller.setExposureOffset(offset),
    )
  }

  private restartExposurePointDisplayTimer(): void {
    after(5000, () => this.show({ exposurePoint: undefined }), this.pointTimer.begin())
  }

  private restartExposureModeDisplayTimer(): void {
    after(2000, () => this.show({ areControlsShown: false }), this.controlsTimer.begin())
  }

  private restartExposureFadeOutTimer(): void {
    // The mark is clear again at once; only the fading waits two seconds.
    this.isFaded = false
    after(2000, () => this.show({ isFaded: true }), this.fadeTimer.begin())
  }

  private setOffsets(slider: number, applied: number): void {
    this.sliderOffset = slider
    this.appliedOffset = applied
  }

  /**
   * Code after an await or in a timer no longer runs inside the MobX action that began it. Writing
   * through a method, as here and in setOffsets, makes it an action again.
   */
  private show(change: Partial<Shown>): void {
    Object.assign(this, change)
  }
}
