import { ZVEvent } from '../../kit/events/zv_event_bus'

/** The correction of a reading or a punch-in has been saved. */
export class RefreshScheduleListEvent extends ZVEvent {}
