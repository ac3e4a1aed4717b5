import { ZVEvent } from '../../../kit/events/zv_event_bus'

/** The monitor's figures have changed: a rule was saved, tasks moved, or an answer was sent back. */
export class MarkingExceptionRuleChangeEvent extends ZVEvent {}
