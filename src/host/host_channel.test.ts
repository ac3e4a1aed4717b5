import { expect, test } from 'vitest'
import type { CommonCalls, CommonIncomingCalls } from './host'
import { HostChannel } from './host_channel'

test('incoming calls go to the handlers that live at that moment', () => {
  const channel = new HostChannel<CommonCalls, CommonIncomingCalls>(async () => undefined)
  const heard: unknown[] = []
  const removeShell = channel.on('nativeKickedOut', () => heard.push('shell'))
  const removeScreen = channel.on('nativeKickedOut', () => heard.push('screen'))
  channel.on('homeworkInfo', ({ navTitle }) => heard.push(navTitle))

  channel.receive('nativeKickedOut')
  removeScreen()
  channel.receive('nativeKickedOut')
  removeShell()
  channel.receive('nativeKickedOut')
  channel.receive('homeworkInfo', { navTitle: '朗读' })
  channel.receive('unknown')
  expect(heard).toEqual(['shell', 'screen', 'shell', '朗读'])
})
