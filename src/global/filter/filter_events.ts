import { ZVEvent } from '../../kit/events/zv_event_bus'

/** The school year, semester, grades or subjects must be read again. */
export class FilterRefreshEvent extends ZVEvent {}
