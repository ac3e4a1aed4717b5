import type { QorJsonMap } from '../../src/json/qor_json'

type Semester = {
  id: number
  semester: string
  status: string
  startDatetime: number
  endDatetime: number
}

/** Midnight in the school's time zone, on the first day of a month (1 to 12). */
function firstOf(year: number, month: number): number {
  return Date.UTC(year, month - 1, 1) - 8 * 3600_000
}

/** The calendar year in which the school year of the moment began: it begins in September. */
export function currentYear(now: number): number {
  const year = new Date(now).getUTCFullYear()
  return now < firstOf(year, 9) ? year - 1 : year
}

export function currentSemester(now: number): string {
  return semesters(currentYear(now), now).find(({ status }) => status === 'NOW')?.semester ?? ''
}

export function semesterStart(now: number): number {
  const current = semesters(currentYear(now), now).find(({ status }) => status === 'NOW')
  return current?.startDatetime ?? now
}

/** The school years that the platform knows, oldest first. The oldest has no semesters on record. */
export function schoolYears(now: number): QorJsonMap[] {
  const current = currentYear(now)
  return [current - 2, current - 1, current].map((year) => ({
    year,
    termName: `${year}-${year + 1}学年`,
    status: year === current ? 'NOW' : 'PAST',
    startDate: firstOf(year, 9),
    endDate: firstOf(year + 1, 9) - 1,
    semesters: year === current - 2 ? [] : semesters(year, now),
  }))
}

function semesters(year: number, now: number): Semester[] {
  const semester = (at: number, code: string, from: number, to: number): Semester => ({
    id: year * 10 + at,
    semester: code,
    status: now < from ? 'FUTURE' : now < to ? 'NOW' : 'PAST',
    startDatetime: from,
    endDatetime: to - 1,
  })
  const [begin, middle, end] = [firstOf(year, 9), firstOf(year + 1, 2), firstOf(year + 1, 9)]
  return [semester(1, 'FIRST', begin, middle), semester(2, 'SECOND', middle, end)]
}
