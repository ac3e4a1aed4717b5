import { ZVEvent } from '../../../kit/events/zv_event_bus'

/** The monitor's figures have changed: a rule for marking exceptions was saved, or tasks moved. */
export class MarkingExceptionRuleChangeEvent extends ZVEvent {}
