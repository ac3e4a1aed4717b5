/*
 * Runs the preferences over a Map in place of the browser's storage, where a foreign entry already
 * has the same name.
 */
import { expect, test } from 'vitest'
import { BrowserPreferences } from './browser_preferences'

test('preferences keep their kinds, and keep clear of what else lies in the storage', async () => {
  const texts = new Map([['flag', 'not ours']])
  const preferences = new BrowserPreferences({
    getItem: (key) => texts.get(key) ?? null,
    setItem: (key, text) => void texts.set(key, text),
    removeItem: (key) => void texts.delete(key),
  })
  // An empty text must not read as absent, nor "1" and "true" come back as 1 and true.
  for (const value of [true, false, 0, 1.5, '', '1', 'true']) {
    await preferences.set('flag', value)
    expect(await preferences.get('flag')).toBe(value)
  }
  await preferences.remove('flag')
  expect(await preferences.get('flag')).toBeUndefined()
  expect(texts.get('flag')).toBe('not ours')
})
