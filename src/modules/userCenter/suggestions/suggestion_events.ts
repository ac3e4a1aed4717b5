import { ZVEvent } from '../../../kit/events/zv_event_bus'

/** The user has sent a complaint. */
export class SRAddSuccessEvent extends ZVEvent {}

/** The user has handled a complaint. */
export class SuggestApplySolveEvent extends ZVEvent {}
