/*
 * Checks through the calls recorded by a memory host that a marking screen first takes the
 * direction kept for its kind of work, then the wanted one, and that the wanted one is kept for
 * the next screen.
 */
import { expect, test } from 'vitest'
import { setHost } from '../../host/current_host'
import { MemoryHost } from '../../testing/memory_host'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import type { MarkingDirection } from '../models/marking_setting'
import { MarkingDisplay } from './marking_display'

test('a screen opens as the last one for such work lay, also after a new start', async () => {
  const device = new MemoryHost()
  setHost(device)
  // Stands for what an earlier run has kept; exam has nothing kept, so its first screen falls back
  // to landscape.
  await device.preferences.set('marking_direction_v1:homework', 'vertical')
  // Emptying the record makes each call return only the turns since the one before.
  const lies = () =>
    device.calls
      .splice(0)
      .flatMap(({ method, argument }) => (method === 'setOrientation' ? argument : []))
  const open = async (work: 'exam' | 'homework', wanted: MarkingDirection) => {
    const life = screenLife()
    const display = new MarkingDisplay({ work, wanted: () => wanted })
    display.endWith(life.signal)
    await settle()
    const first = lies()
    display.applyDirection()
    await settle()
    life.abort()
    return [first, lies()]
  }
  // each screen is left again
  expect(await open('homework', 'vertical')).toEqual([['portrait'], ['portrait']])
  // Landscape is the fallback, the first portrait comes from applyDirection, the second from
  // leaving.
  expect(await open('exam', 'vertical')).toEqual([['landscape'], ['portrait', 'portrait']])
  expect(await open('exam', 'vertical')).toEqual([['portrait'], ['portrait']])
  expect(await device.preferences.get('marking_direction_v1:exam')).toBe('vertical')
})
