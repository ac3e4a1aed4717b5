import { ZVEvent } from '../kit/events/zv_event_bus'

/** Every reading audio cell pauses and returns to its start. */
export class AHStopPlayAudioEvent extends ZVEvent {}

/** A reading audio cell has started; those with another path stop. */
export class AHPlayAudioEvent extends ZVEvent {
  readonly audioPath: string

  constructor(audioPath: string) {
    super()
    this.audioPath = audioPath
  }
}
