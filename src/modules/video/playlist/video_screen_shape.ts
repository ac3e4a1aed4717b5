import { makeAutoObservable, reaction } from 'mobx'
import { QorCommonDefine } from '../../../common/qor_common_define'
import { wishDisplay } from '../../../kit/life/wish_display'

/**
 * Whether the video fills the screen: after its button, or when the device is turned. A window that
 * is wide from the start and can't be turned would otherwise never show the rest of the page.
 */
export class VideoScreenShape {
  isFull = false
  private life = AbortSignal.abort()

  constructor() {
    makeAutoObservable<VideoScreenShape, 'life'>(this, { life: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.life = signal
    this.setFull(this.isFull)
    reaction(
      () => QorCommonDefine.isLandscape(),
      (isWide) => this.turned(isWide),
      { signal },
    )
  }

  /** Also before `open`. */
  setFull(isFull: boolean): void {
    this.isFull = isFull
    void wishDisplay({ orientation: isFull ? 'landscape' : 'portrait' }, this.life)
  }

  private turned(isWide: boolean): void {
    this.isFull = isWide
  }
}
