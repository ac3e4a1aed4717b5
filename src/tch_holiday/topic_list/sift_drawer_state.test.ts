/*
 * Walks one drawer state through switching "only today" on and off, choosing days and resetting,
 * and compares the whole filter after the steps.
 */
import { expect, test } from 'vitest'
import { SiftDrawerState } from './sift_drawer_state'
import { noFilter } from './topic_filter'

test('only today is a range of its own, which a chosen day ends', () => {
  const drawer = new SiftDrawerState(noFilter)
  drawer.toggleOnlyToday()
  drawer.toggleOnlyToday()
  // toEqual passes over keys set to undefined, which the reset leaves behind.
  expect(drawer.filter).toEqual(noFilter)
  drawer.toggleOnlyToday()
  // 15:00 must fall back to midnight, while the end remains today's.
  drawer.chooseStart(new Date(2026, 6, 1, 15))
  expect(drawer.filter).toEqual({
    currentType: '视频',
    onlyToday: false,
    startDatetime: new Date(2026, 6, 1).getTime(),
    endDatetime: new Date().setHours(23, 59, 59, 999),
  })
  drawer.chooseEnd(new Date(2026, 6, 2))
  expect(drawer.filter.endDatetime).toBe(new Date(2026, 6, 2, 23, 59, 59).getTime())
  drawer.resetDates()
  expect(drawer.filter).toEqual({ ...noFilter, currentType: '视频' })
})
