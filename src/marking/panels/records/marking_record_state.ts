/*
 * Keeps the student list and score filter of the record panel in step with MissionRefresh events.
 * The constructor supplies the first values, open subscribes, and each event then replaces both
 * until close unsubscribes. The page shown is independent of these events.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { ZVEventBus, type ZVSubscription } from '../../../kit/events/zv_event_bus'
import { MissionRefresh } from '../../marking_events'
import type { MissionInfo } from '../../manager/mission_info'

/** The record panel: a list of students, or the scores to filter it by. */
export class MarkingRecordState {
  page: 'students' | 'scores' = 'students'
  /** The newest first. */
  missions: readonly MissionInfo[]
  selectedScore: string
  private subscription: ZVSubscription | undefined = undefined

  constructor(missions: readonly MissionInfo[], selectedScore: string) {
    this.missions = missions
    this.selectedScore = selectedScore
    // The missions are tracked by reference: assigning a new array notifies observers, while
    // altering the array in place would not. The subscription is plain bookkeeping and stays
    // unobserved.
    makeAutoObservable<MarkingRecordState, 'subscription'>(
      this,
      { missions: observableRef, subscription: false },
      { autoBind: true },
    )
  }

  open(): void {
    this.subscription = ZVEventBus.on(MissionRefresh, ({ data, score }) =>
      this.replace(data as readonly MissionInfo[], score),
    )
  }

  close(): void {
    // Closing a panel that was never opened does nothing.
    if (this.subscription) ZVEventBus.off(this.subscription)
  }

  show(page: 'students' | 'scores'): void {
    this.page = page
  }

  private replace(missions: readonly MissionInfo[], score: string): void {
    this.missions = missions
    this.selectedScore = score
  }
}
