/** Lets a control act again only when some time has passed since it last did. */
export class ZVClickGap {
  private lastClickTime: number | undefined

  /** Whether a tap that comes now counts. One that does not leaves the gap as it was. */
  accepts(clickGap: number): boolean {
    // the wall clock can be set back, and the control would be dead until it has caught up
    const now = performance.now()
    if (this.lastClickTime !== undefined && now - this.lastClickTime < clickGap) return false
    this.lastClickTime = now
    return true
  }
}
