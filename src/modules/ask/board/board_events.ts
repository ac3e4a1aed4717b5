import { ZVEvent } from '../../../kit/events/zv_event_bus'

/** The board has gone back from its pictures to the pen. */
export class StuBoardRefreshToolBarEvent extends ZVEvent {}
