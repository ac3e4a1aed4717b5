/*
 * Checks that the bus picks an event's hearers when it is fired but calls them in a microtask, so
 * each test awaits one before it looks. The subscriptions are static and shared by both tests.
 */
import { expect, test, vi } from 'vitest'
import { screenLife } from '../../testing/screen_life'
import { ZVEvent, ZVEventBus } from './zv_event_bus'
import { LogoutEvent, ZVNAuthTokenUpdateSuccessEvent } from './zv_events'

test('an event reaches those who listened to its class when it was fired, in order', async () => {
  const heard: string[] = []
  const { signal } = screenLife()
  const other = screenLife()
  ZVEventBus.on(LogoutEvent, () => heard.push('logout'), signal)
  ZVEventBus.on(ZVNAuthTokenUpdateSuccessEvent, ({ newToken }) => heard.push(newToken), signal)
  // `instanceof` matches the base class too, so this listener would hear both events if its signal
  // had not ended.
  ZVEventBus.on(ZVEvent, (event) => heard.push(event.constructor.name), other.signal)
  ZVEventBus.fire(new ZVNAuthTokenUpdateSuccessEvent('t1'))
  ZVEventBus.fire(new LogoutEvent())
  ZVEventBus.on(LogoutEvent, () => heard.push('too late'), signal)
  // Both events are already queued for this listener; `deliver` checks the signal again and skips
  // it.
  other.abort()
  expect(heard).toEqual([])
  await Promise.resolve()
  expect(heard).toEqual(['t1', 'logout'])
})

test('a listener that fails is reported and keeps nothing from the others', async () => {
  const report = vi.fn()
  vi.stubGlobal('reportError', report)
  const heard = vi.fn()
  const { signal } = screenLife()
  const broken = vi.fn(() => {
    throw new Error('broken')
  })
  // The broken one subscribes first, so its error comes before the other's turn.
  for (const listener of [broken, heard]) ZVEventBus.on(LogoutEvent, listener, signal)
  ZVEventBus.fire(new LogoutEvent())
  await Promise.resolve()
  expect(heard).toHaveBeenCalledOnce()
  expect(report).toHaveBeenCalledOnce()
})
