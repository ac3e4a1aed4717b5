import { ZVEvent } from '../kit/events/zv_event_bus'

/** The marking screen was left. */
export class MarkingPageBackEvent extends ZVEvent {}
