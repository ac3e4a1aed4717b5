import { ZVEvent } from '../../../kit/events/zv_event_bus'

/** The user has published an announcement, or changed one. */
export class NoticeAddSuccessEvent extends ZVEvent {}
