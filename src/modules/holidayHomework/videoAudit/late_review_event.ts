import { ZVEvent } from '../../../kit/events/zv_event_bus'

/** The server has answered to a decision whose screen was left before. */
export class LateReviewEvent extends ZVEvent {}
