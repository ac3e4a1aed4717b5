import { ZVEvent } from '../kit/events/zv_event_bus'

/** The marking screen was left. */
export class MarkingPageBackEvent extends ZVEvent {}

/** A score was chosen in the list of marked papers. */
export class MissionRefresh extends ZVEvent {
  readonly data: readonly unknown[]
  readonly score: string

  constructor(data: readonly unknown[], score: string) {
    super()
    this.data = data
    this.score = score
  }
}
