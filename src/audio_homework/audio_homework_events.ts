import { ZVEvent } from '../kit/events/zv_event_bus'

/** Every reading audio cell pauses and returns to its start. */
export class AHStopPlayAudioEvent extends ZVEvent {}
