import type { HDResource } from '../../common/file/hd_resource'
import { ZVEvent } from '../../kit/events/zv_event_bus'

/** An audio cell has started: those of other sounds pause. */
export class HomeworkDetailAudioPlayEvent extends ZVEvent {
  readonly resource: HDResource

  constructor(resource: HDResource) {
    super()
    this.resource = resource
  }
}

/** A video starts: every audio cell pauses. */
export class HomeworkDetailAudioPauseEvent extends ZVEvent {}
