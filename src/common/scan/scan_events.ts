import { ZVEvent } from '../../kit/events/zv_event_bus'

/** The page that confirms a scanned login has closed: the scan page below goes on. */
export class QorScanStartScanEvent extends ZVEvent {}
