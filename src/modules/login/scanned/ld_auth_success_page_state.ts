/*
 * Counts down three seconds and then fires the logout event, unless the screen's signal ends the
 * timer first.
 */
import { makeAutoObservable } from 'mobx'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { LogoutEvent } from '../../../kit/events/zv_events'
import { after } from '../../../kit/life/lifetime'
import type { ScreenState } from '../../../kit/life/use_screen_state'

export class LDAuthSuccessPageState implements ScreenState {
  /** Until the logout. */
  seconds = 3

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    after(1000, () => this.tick(signal), signal)
  }

  /**
   * Each tick sets up the next one: 3 becomes 2, then 1, and at 0 the logout fires.
   */
  private tick(signal: AbortSignal): void {
    if (--this.seconds > 0) after(1000, () => this.tick(signal), signal)
    else ZVEventBus.fire(new LogoutEvent())
  }
}
