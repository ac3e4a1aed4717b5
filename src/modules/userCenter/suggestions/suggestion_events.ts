import { ZVEvent } from '../../../kit/events/zv_event_bus'

/** The user has sent a complaint. */
export class SRAddSuccessEvent extends ZVEvent {}
