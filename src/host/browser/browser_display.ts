import { followKeyboardIn } from '../../kit/frame/resting_window'
import type { HostDisplay } from '../host'

/** The frame that index.html holds the app in. Its style sheet turns the frame. */
export class BrowserDisplay implements HostDisplay {
  private readonly frame: Element

  constructor(frame: Element) {
    this.frame = frame
    // a keyboard must not turn the frame
    followKeyboardIn(parent)
  }

  async setOrientation(
    orientation: 'any' | 'portrait' | 'landscape',
    isChosen = false,
  ): Promise<void> {
    this.frame.classList.toggle('landscape', orientation === 'landscape')
    this.frame.classList.toggle('upright', orientation === 'portrait' && isChosen)
    // the layout is done here and now, so that the app's `resize` comes before its next frame
    this.frame.getBoundingClientRect()
    await new Promise(requestAnimationFrame)
  }

  /** The browser's bars are not the app's. */
  setSystemBars(): void {}

  setStatusBarIcons(): void {}
}
