/*
 * Runs fetchAhead on fake timers with a stubbed connection and the shared count of open requests.
 * Nothing may be fetched while one is under way; once none is, 4g fetches both names in order and
 * 3g neither.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ZVNetRequest } from '../net/request/zv_net_request'
import { settle } from '../testing/settle'
import { fetchAhead } from './fetch_ahead'

beforeEach(() => {
  vi.useFakeTimers()
})

test.each([
  ['4g', ['/CommonWebView', '/ClassManagePage']],
  ['3g', []],
])('over %s, code is fetched when the server has answered all', async (effectiveType, expected) => {
  vi.stubGlobal('navigator', { connection: { effectiveType } })
  const fetched: string[] = []
  ZVNetRequest.underWay = 1
  void fetchAhead(['/CommonWebView', '/ClassManagePage'], async (name) => void fetched.push(name))
  await settle(5000)
  expect(fetched).toEqual([])
  ZVNetRequest.underWay = 0
  await settle(1000)
  expect(fetched).toEqual(expected)
})
