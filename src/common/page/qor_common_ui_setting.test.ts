/*
 * Checks that an observer of the settings runs again when the window is resized, with a bare event
 * target standing in for the window.
 */
import { autorun } from 'mobx'
import { expect, test, vi } from 'vitest'
import { QorCommonUiSetting } from './qor_common_ui_setting'

test('the settings follow the width of the window', () => {
  const window = Object.assign(new EventTarget(), { innerWidth: 600 })
  vi.stubGlobal('window', window)
  const seen: number[][] = []
  const stop = autorun(() => {
    const { rowCount, picRowCount, siftRowCount, siftViewWidth } = QorCommonUiSetting.instance
    seen.push([rowCount, picRowCount, siftRowCount, siftViewWidth])
  })
  window.innerWidth = 1000
  window.dispatchEvent(new Event('resize'))
  stop()
  window.dispatchEvent(new Event('resize'))
  // At 600 the drawer is 600 - 65 = 535 wide; at 1000 the tablet's values hold, and it is 1000 ×
  // 0.6 = 600.
  expect(seen).toEqual([
    [3, 4, 3, 535],
    [5, 5, 4, 600],
  ])
  vi.unstubAllGlobals()
})
