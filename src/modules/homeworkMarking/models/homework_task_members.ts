import { kind, qorModel } from '../../../json/qor_model'

/** What the lists of ordinary and of holiday homework both say of a task. */
export const homeworkTaskMembers = {
  id: kind.id,
  /** "FREELY", "ONLINE", "SCHEDULING" (punch-in) or "READING". */
  type: kind.text,
  source: kind.text,
  name: kind.text,
  courseName: kind.text,
  showMarking: kind.flag,
  showRevert: kind.flag,
  showMonitoring: kind.flag,
  schedulingPublishInfo: kind.optional(
    qorModel({ videoRangeType: kind.optional(kind.text), videoType: kind.optional(kind.text) }),
  ),
  /** "IMMEDIATELY" (class by class) or "UNIFIED" (under a quota). */
  markingMode: kind.text,
  publishRangeType: kind.text,
  videoCount: kind.int,
}

/** Its students have a rate in place of points. */
export function isOnlineHomework({ type, source }: { type: string; source: string }): boolean {
  return type === 'ONLINE' && source === 'HOLIDAY_TASK'
}
