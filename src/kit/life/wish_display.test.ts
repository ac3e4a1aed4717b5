/*
 * Records what the host's display is told while three screens' signals wish for different shapes,
 * reading and emptying the call list between steps.
 */
import { expect, test } from 'vitest'
import { setHost } from '../../host/current_host'
import { MemoryHost } from '../../testing/memory_host'
import { screenLife } from '../../testing/screen_life'
import { wishDisplay } from './wish_display'

test('the topmost screen has its way, and takes away only its own wish', async () => {
  const device = new MemoryHost()
  setHost(device)
  const told = () => device.calls.splice(0).map(({ argument }) => argument)
  const [lower, middle, upper] = [screenLife(), screenLife(), screenLife()]
  await wishDisplay({ orientation: 'landscape' }, lower.signal)
  await wishDisplay({ orientation: 'portrait' }, middle.signal)
  await wishDisplay({ orientation: 'any' }, upper.signal)
  expect(told()).toEqual(['none', 'landscape', 'all', 'portrait', 'all', 'any'])

  middle.abort()
  await wishDisplay({ orientation: 'landscape' }, middle.signal)
  // Setting an existing key keeps its position in the map, so `upper` still comes last and the
  // host hears nothing until that signal ends.
  await wishDisplay({ orientation: 'landscape', systemBars: 'navigation' }, lower.signal)
  expect(told()).toEqual([])
  upper.abort()
  lower.abort()
  expect(told()).toEqual(['navigation', 'landscape', 'all', 'portrait'])
})
