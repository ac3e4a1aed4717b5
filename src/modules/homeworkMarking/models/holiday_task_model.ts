/*
 * Reads the homework set for a holiday and tells by the local clock, in epoch milliseconds,
 * whether it is open; both bounds themselves count as closed.
 */
import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** The homework that a school sets for one holiday. */
export const HolidayTaskModel = qorModel({
  id: kind.id,
  name: kind.text,
  schoolId: kind.orElse(kind.id, 0),
  gradeCode: kind.text,
  startDatetime: kind.int,
  endDatetime: kind.int,
})
export type HolidayTaskModel = QorRead<typeof HolidayTaskModel>

export function isHolidayTaskOpen({ startDatetime, endDatetime }: HolidayTaskModel): boolean {
  const now = Date.now()
  return startDatetime < now && now < endDatetime
}
