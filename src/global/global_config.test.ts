/*
 * Runs `GlobalConfig` against a fake server and a host in memory: first the comparison of
 * versions, then the way of a package from download to installation or removal. The host logs its
 * calls, so the tests compare what was done and in which order.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { setHost } from '../host/current_host'
import { FakeServer } from '../testing/fake_server'
import { MemoryHost } from '../testing/memory_host'
import { zvNavigator } from '../kit/navigation/zv_navigator'
import { toasts } from '../testing/toasts'
import { GlobalConfig } from './global_config'

let host: MemoryHost
let server: FakeServer

beforeEach(() => {
  vi.useFakeTimers()
  host = new MemoryHost()
  setHost(host)
  server = new FakeServer()
  // Vitest calls a function returned from `beforeEach` after the test, so timers still pending run
  // out before the next one begins.
  return () => void vi.runAllTimers()
})

const calls = () => host.calls.map(({ method, argument }) => `${method} ${String(argument)}`)

// Components count as numbers, so 2.10.0 is above 2.9.0 although it sorts lower as text. A lacking
// one counts as 0: 2.3 equals 2.3.0 and is below 2.3.1.
test.for([
  ['2.3.1', '2.4.0', true],
  ['2.3.1', '2.3.1', false],
  ['2.4.0', '2.3.9', false],
  ['1.9.9', '2.0.0', true],
  ['2.9.0', '2.10.0', true],
  ['2.3', '2.3.1', true],
  ['2.3.0', '2.3', false],
] as const)('installed %s, released %s: newer %s', async ([installed, version, newer]) => {
  host.app = { version: installed }
  server.reply('latest', {
    version,
    url: 'https://a/b',
    isrelease: 'YES',
    forceupdate: true,
    comm: '修复问题',
  })
  expect(await GlobalConfig.checkNewestVersion()).toEqual({
    newer,
    version,
    url: 'https://a/b',
    forceUpdate: true,
    comment: '修复问题',
  })
})

// In turn: not released, a version that is not digits and dots, no version, and no record at all.
test.each([
  { version: '9.0.0', isrelease: 'NO' },
  { version: '../9', isrelease: 'YES' },
  { isrelease: 'YES' },
  null,
])('%j is no newer version, and the user is told nothing', async (data) => {
  server.reply('latest', data)
  expect(await GlobalConfig.checkNewestVersion()).toMatchObject({ newer: false })
  expect(toasts()).toEqual([])
})

test('a package is installed when the app may, and removed when the user says no', async () => {
  await GlobalConfig.androidDownloadApk('https://a/b', '2.4.0')
  expect(calls()).toEqual(['download https://a/b', 'install /tmp/v2.4.0.apk'])

  host.calls.length = 0
  host.permission = 'denied'
  // Not awaited yet, because the attempt stands still until the question is closed.
  const attempt = GlobalConfig.androidDownloadApk('https://a/b', '2.4.0')
  await vi.waitFor(() => expect(zvNavigator.top).toBeDefined())
  zvNavigator.top?.close()
  await attempt
  expect(calls()).toEqual(['download https://a/b', 'remove /tmp/v2.4.0.apk'])
})

test('what can not be downloaded or is not this app is not installed', async () => {
  // The version becomes a file name, so this one is refused before the host is called.
  await GlobalConfig.androidDownloadApk('https://a/b', '../2.4.0')
  expect(calls()).toEqual([])
  host.answers.set('download', new Error('no network'))
  await GlobalConfig.androidDownloadApk('https://a/b', '2.4.0')
  expect(calls()).toEqual(['download https://a/b'])
  expect(toasts()).toEqual(['下载失败，请检查网络后重试'])

  host.answers.clear()
  // The download succeeds here, so the refused package has to be deleted.
  vi.spyOn(host.packages, 'install').mockRejectedValue(new Error('another signature'))
  await GlobalConfig.androidDownloadApk('https://a/b', '2.4.0')
  expect(calls().at(-1)).toBe('remove /tmp/v2.4.0.apk')
  expect(toasts().at(-1)).toBe('安装包校验失败，请稍后重试')
})
