import { expect, test, vi } from 'vitest'
import { ZVEvent, ZVEventBus } from './zv_event_bus'
import { LogoutEvent, ZVNAuthTokenUpdateSuccessEvent } from './zv_events'

test('an event reaches those who listened to its class when it was fired, in order', async () => {
  const heard: string[] = []
  const logouts = ZVEventBus.on(LogoutEvent, () => heard.push('logout'))
  ZVEventBus.on(ZVNAuthTokenUpdateSuccessEvent, ({ newToken }) => heard.push(newToken))
  const all = ZVEventBus.on(ZVEvent, (event) => heard.push(event.constructor.name))
  ZVEventBus.fire(new ZVNAuthTokenUpdateSuccessEvent('t1'))
  ZVEventBus.fire(new LogoutEvent())
  ZVEventBus.on(LogoutEvent, () => heard.push('too late'))
  ZVEventBus.off(all)
  expect(heard).toEqual([])
  await Promise.resolve()
  expect(heard).toEqual(['t1', 'logout'])
  ZVEventBus.off(logouts)
})

test('a listener that fails is reported and keeps nothing from the others', async () => {
  const report = vi.fn()
  vi.stubGlobal('reportError', report)
  const heard = vi.fn()
  const subscriptions = [
    ZVEventBus.on(LogoutEvent, () => {
      throw new Error('broken')
    }),
    ZVEventBus.on(LogoutEvent, heard),
  ]
  ZVEventBus.fire(new LogoutEvent())
  await Promise.resolve()
  expect(heard).toHaveBeenCalledOnce()
  expect(report).toHaveBeenCalledOnce()
  for (const one of subscriptions) ZVEventBus.off(one)
})
