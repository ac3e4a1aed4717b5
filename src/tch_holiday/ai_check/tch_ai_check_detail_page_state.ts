import { makeAutoObservable } from 'mobx'
import type { Point } from '../../board/board_geometry'
import type { QorImageSize } from '../../common/media/get_image_size'
import type { ScreenState } from '../../kit/life/use_screen_state'
import type { HolidayAIImageInfoDTO } from './ai_check_stu_info'
import { CheckedPhoto } from './checked_photo'

/** In logical pixels: photos that are pulled aside so far go on to the next one. */
const farEnough = 60
/** In logical pixels a second: a finger that is so fast needs no more than a beginning. */
const fastEnough = 400

export class TchAiCheckDetailPageState implements ScreenState {
  readonly photos: readonly CheckedPhoto[]
  currentIndex = 0
  /** How far the finger has pulled the photos aside, since the current one came to its edge. */
  pull = 0

  constructor(images: readonly HolidayAIImageInfoDTO[]) {
    this.photos = images.map((image) => new CheckedPhoto(image))
    makeAutoObservable(this, { photos: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    for (const { size } of this.photos) size.endWith(signal)
    void this.preloadImageSizes()
  }

  setView(view: QorImageSize): void {
    for (const photo of this.photos) photo.setView(view)
  }

  /** Moves the photo, and with what is left of the finger's way all of them. */
  drag(x: number, y: number): void {
    const { viewer } = this.current ?? {}
    if (!viewer) return
    const [before, wanted] = [viewer.place.x, this.pull + x]
    viewer.panBy(wanted, y)
    this.pull = wanted - (viewer.place.x - before)
  }

  /** The velocity is in logical pixels a second. */
  release(velocity: Point): void {
    const isFast = Math.abs(velocity.x) > fastEnough && velocity.x * this.pull > 0
    const step = isFast || Math.abs(this.pull) > farEnough ? -Math.sign(this.pull) : 0
    const isThere = step !== 0 && this.photos[this.currentIndex + step] !== undefined
    this.pull = 0
    if (isThere) this.turnTo(this.currentIndex + step)
    else this.current?.viewer.endGesture(velocity)
  }

  /** A second finger has come. */
  startPinch(focal: Point): void {
    this.pull = 0
    this.current?.viewer.startGesture(focal)
  }

  pinch(focal: Point, scale: number): void {
    this.current?.viewer.updateGesture(focal, scale)
  }

  private get current(): CheckedPhoto | undefined {
    return this.photos[this.currentIndex]
  }

  /** Whoever goes on does not wait for the photos before. */
  private turnTo(index: number): void {
    this.currentIndex = index
    void this.current?.show()
  }

  /** One after another, so that the first has the network to itself. */
  private async preloadImageSizes(): Promise<void> {
    for (const photo of this.photos) await photo.show()
  }
}
