/*
 * Checks how `HostChannel` spreads incoming calls over its handlers, keeps calls for a handler
 * still to come, and passes on the host's errors. The tests play the host through the `send`
 * function given to the constructor and through `receive`.
 */
import { expect, test } from 'vitest'
import { screenLife } from '../testing/screen_life'
import type { CommonCalls, CommonIncomingCalls } from './host'
import { HostChannel } from './host_channel'

test('incoming calls go to the handlers that live at that moment', () => {
  const channel = new HostChannel<CommonCalls, CommonIncomingCalls>(async () => undefined)
  const heard: unknown[] = []
  const [shell, screen, other] = [screenLife(), screenLife(), screenLife()]
  channel.on('nativeKickedOut', () => heard.push('shell'), shell.signal)
  channel.on('nativeKickedOut', () => heard.push('screen'), screen.signal)
  channel.on('homeworkInfo', ({ navTitle }) => heard.push(navTitle), other.signal)

  channel.receive('nativeKickedOut')
  screen.abort()
  channel.receive('nativeKickedOut')
  shell.abort()
  // Both handlers of this method are gone by now, so the call adds nothing to `heard`.
  channel.receive('nativeKickedOut')
  channel.receive('homeworkInfo', { navTitle: '朗读' })
  channel.receive('unknown')
  expect(heard).toEqual(['shell', 'screen', 'shell', '朗读'])
})

test('a kept call reaches the next handler only, and none from before it was kept', async () => {
  const channel = new HostChannel<CommonCalls, CommonIncomingCalls>(async () => undefined)
  const heard: unknown[] = []
  // The second `keepForNext` starts an empty list, which drops "former"; only "awaited" is still
  // kept when a handler comes.
  for (const navTitle of ['former', 'awaited']) {
    channel.keepForNext('homeworkInfo')
    channel.receive('homeworkInfo', { navTitle })
  }
  channel.on('homeworkInfo', ({ navTitle }) => heard.push(navTitle), screenLife().signal)
  channel.on('homeworkInfo', () => heard.push('second screen'), screenLife().signal)
  // Kept calls are delivered in a microtask, not within `on`, so `heard` is still empty before
  // this line.
  await Promise.resolve()
  expect(heard).toEqual(['awaited'])
})

test('an error of the host reaches who waits for it, and nobody else', async () => {
  const channel = new HostChannel<CommonCalls, CommonIncomingCalls>(async (method) => {
    throw new Error(`Unknown: ${method}`)
  })
  // an unhandled rejection fails the run
  void channel.invoke('backRefresh')
  await expect(channel.invoke('deviceID')).rejects.toThrow('Unknown: deviceID')
})
