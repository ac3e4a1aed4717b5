/*
 * Drives `followKeyboardIn` with a fake window: each case starts upright, resizes once, then
 * returns to the first size, after which no trace of a keyboard may be left.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { followKeyboardIn } from './resting_window'

afterEach(() => void vi.unstubAllGlobals())

const upright = { innerWidth: 800, innerHeight: 1280 }

test.each([
  ['a keyboard from below leaves an upright screen upright', [800, 760], true, [800, 1280]],
  ['on a screen that the page has turned it comes from the side', [500, 1280], true, [800, 1280]],
  ['the device was turned under its keyboard', [1280, 300], true, [1280, 800]],
  ['the device was turned', [1280, 800], true, [1280, 800]],
  ['nobody types', [800, 760], false, [800, 760]],
])('%s', (_, [innerWidth, innerHeight], isTyping, [width = 0, height = 0]) => {
  const toggleAttribute = vi.fn()
  const root = { dataset: { shape: '' }, style: { setProperty: vi.fn() }, toggleAttribute }
  const view = Object.assign(new EventTarget(), upright, { document: { documentElement: root } })
  vi.stubGlobal('window', view)
  vi.stubGlobal('document', { activeElement: { matches: () => isTyping } })
  const resting = followKeyboardIn(view as unknown as Window)
  expect(root.dataset.shape).toBe('portrait')
  Object.assign(view, { innerWidth, innerHeight })
  view.dispatchEvent(new Event('resize'))
  expect(resting()).toEqual({ width, height })
  expect(root.dataset.shape).toBe(width > height ? 'landscape' : 'portrait')
  // The resting size differs from the window's only while a keyboard covers part of it.
  const isOpen = height !== innerHeight || width !== innerWidth
  // `data-low` is toggled through the same mock, but earlier in each resize.
  expect(toggleAttribute).toHaveBeenLastCalledWith('data-keyboard', isOpen)
  Object.assign(view, upright)
  view.dispatchEvent(new Event('resize'))
  expect([root.dataset.shape, resting()]).toEqual(['portrait', { width: 800, height: 1280 }])
  expect(root.style.setProperty).toHaveBeenLastCalledWith('--resting-height', '')
})
