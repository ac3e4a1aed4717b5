import { afterEach, expect, test, vi } from 'vitest'
import { followKeyboardIn } from './resting_window'

afterEach(() => void vi.unstubAllGlobals())

const upright = { innerWidth: 800, innerHeight: 1280 }

test.each([
  ['a keyboard from below leaves an upright screen upright', [800, 760], true, 'portrait'],
  ['on a screen that the page has turned it comes from the side', [500, 1280], true, 'portrait'],
  ['the device was turned under its keyboard', [1280, 300], true, 'landscape'],
  ['the device was turned', [1280, 800], true, undefined],
  ['nobody types', [800, 760], false, undefined],
])('%s', (_, [innerWidth, innerHeight], isTyping, shape) => {
  const facts = new Map<string, string>()
  const style = { setProperty: (name: string, value: string) => facts.set(name, value) }
  const view = Object.assign(new EventTarget(), upright, {
    document: { documentElement: { style } },
  })
  vi.stubGlobal('window', view)
  vi.stubGlobal('document', { activeElement: { matches: () => isTyping } })
  const resting = followKeyboardIn(view as unknown as Window)
  Object.assign(view, { innerWidth, innerHeight })
  view.dispatchEvent(new Event('resize'))
  expect(facts.get('--shape') || undefined).toBe(shape)
  expect(resting().width).toBe(shape === 'portrait' ? 800 : innerWidth)
  Object.assign(view, upright)
  view.dispatchEvent(new Event('resize'))
  expect([facts.get('--shape'), resting()]).toEqual(['', { width: 800, height: 1280 }])
})
