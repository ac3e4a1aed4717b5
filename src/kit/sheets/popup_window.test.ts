/*
 * Opens and closes one popup window without rendering it, and records what its callback is told.
 */
import { expect, test } from 'vitest'
import { PopupWindow } from './popup_window'

test('the opener is told when the window shows and when it goes, whoever closes it', async () => {
  const told: boolean[] = []
  const window = PopupWindow.showPopWindow(
    () => null,
    (isShown) => told.push(isShown),
  )
  expect(told).toEqual([true])
  window.close()
  // The callback's `then` was registered first, so it has run by the time this resumes.
  await window.result
  expect(told).toEqual([true, false])
})
