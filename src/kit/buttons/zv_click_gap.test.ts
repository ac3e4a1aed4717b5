/*
 * Runs `ZVClickGap` on fake timers with a gap of 1000 ms.
 */
import { expect, test, vi } from 'vitest'
import { ZVClickGap } from './zv_click_gap'

// A refused tap does not restart the gap: 1000 counts although 900 came just before.
test.each([
  { taps: [0, 900, 1000], counted: [0, 1000] },
  { taps: [0, 600, 1200], counted: [0, 1200] },
])('of taps at $taps ms those at $counted count, whatever the clock says', ({ taps, counted }) => {
  vi.useFakeTimers()
  const start = performance.now()
  const gap = new ZVClickGap()
  const accepted = taps.filter((time) => {
    vi.advanceTimersByTime(start + time - performance.now())
    // Measured by `Date.now()`, later taps would be refused.
    vi.setSystemTime(Date.now() - 86_400_000)
    return gap.accepts(1000)
  })
  expect(accepted).toEqual(counted)
})
