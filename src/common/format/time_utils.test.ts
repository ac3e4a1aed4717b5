/*
 * Checks `TimeUtils` with dates built from local parts, so the expectations hold in any time zone.
 */
import { expect, test, vi } from 'vitest'
import { TimeUtils } from './time_utils'

test('times are written and read in local time', () => {
  const time = new Date(2026, 7, 31, 9, 5, 7).getTime()
  expect(TimeUtils.formatDateTimeStamp(time)).toBe('2026-08-31 09:05')
  expect(TimeUtils.formatDateTimeStamp(time, 'yy.MM.dd HH:mm:ss')).toBe('26.08.31 09:05:07')
  // In turn: left out, zero, seconds that read as January 1970, the year 1, beyond the range of a
  // `Date`, and no number.
  const none = [undefined, 0, 1_788_138_307, -62_135_596_800_000, 1e17, Number.NaN]
  expect(none.map((one) => TimeUtils.formatDateTimeStamp(one)).join('')).toBe('')
  expect(TimeUtils.parseDateTimeStr('2026-08-31 09:05:07')).toBe(time)
  expect(TimeUtils.parseDateTimeStr('2026-08-31')).toBe(new Date(2026, 7, 31).getTime())
})

// Both limits are exclusive, so the exact first and last moments give false.
test.for([
  ['2026-06-01T00:00:00.000', false],
  ['2026-06-01T00:00:00.001', true],
  ['2026-08-31T23:59:58.999', true],
  ['2026-08-31T23:59:59.000', false],
] as const)('at %s it is summer: %s', ([time, isSummer]) => {
  vi.useFakeTimers({ now: new Date(time) })
  expect(TimeUtils.isSummer()).toBe(isSummer)
})
