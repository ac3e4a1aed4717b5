import type { QorId } from '../../json/qor_json'
import { ZVEvent } from '../../kit/events/zv_event_bus'

/** The homework marking screen was left. */
export class HomeworkMarkingPageBackEvent extends ZVEvent {
  /** Absent: nothing was submitted. */
  readonly homeworkId: QorId | undefined

  constructor(homeworkId?: QorId) {
    super()
    this.homeworkId = homeworkId
  }
}
