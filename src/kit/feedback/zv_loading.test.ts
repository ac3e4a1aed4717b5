/*
 * Runs waits that hang, succeed, fail or belong to an ended screen through the one shared overlay.
 */
import { expect, test } from 'vitest'
import { screenLife } from '../../testing/screen_life'
import { ZVLoading } from './zv_loading'

test('the overlay stays until the last wait has ended, however each ends', async () => {
  const screen = screenLife()
  void ZVLoading.during(new Promise(() => {}), { text: '上传中', signal: screen.signal })
  expect(await ZVLoading.during(Promise.resolve(1), { text: '保存中' })).toBe(1)
  await expect(ZVLoading.during(() => Promise.reject(new Error('broken')))).rejects.toThrow(
    'broken',
  )
  // The two later waits are gone, so the text falls back to the first, which never settles.
  expect([ZVLoading.visible, ZVLoading.text]).toEqual([true, '上传中'])
  screen.abort()
  // An ended signal fires no further `abort`, so this wait must never be added.
  void ZVLoading.during(new Promise(() => {}), { signal: screen.signal })
  expect(ZVLoading.visible).toBe(false)
})
