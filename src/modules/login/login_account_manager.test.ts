import { beforeEach, expect, test } from 'vitest'
import { setHost } from '../../host/current_host'
import { MemoryHost } from '../../testing/memory_host'
import { LoginAccountManager } from './login_account_manager'

let device: MemoryHost

beforeEach(() => setHost((device = new MemoryHost())))

test('an account that logs in again moves to the front with its new password', async () => {
  await LoginAccountManager.storageAccount('li', 'old', 't1')
  await LoginAccountManager.storageAccount('wang', 'w', 't2')
  await LoginAccountManager.storageAccount('li', 'new', 't3')
  expect(await LoginAccountManager.accountMapList()).toEqual([
    { account: 'li', pwd: 'new' },
    { account: 'wang', pwd: 'w' },
  ])
  expect([...device.preferences.values]).toEqual([
    ['AccountListKey', '[{"account":"li"},{"account":"wang"}]'],
    ['AccountMapKey', '{"account":"li"}'],
  ])
})

test('a removed account leaves no secret behind; the most recent login goes with its account', async () => {
  await LoginAccountManager.storageAccount('li', 'l', 't1')
  await LoginAccountManager.storageAccount('wang', 'w', 't2')
  await LoginAccountManager.removeAccountListInfo('li')
  expect(device.preferences.values.get('AccountMapKey')).toBe('{"account":"wang"}')
  await LoginAccountManager.removeAccountListInfo('wang')
  expect(await LoginAccountManager.accountMapList()).toEqual([])
  expect(device.preferences.values.has('AccountMapKey')).toBe(false)
  expect(device.secureStorage.values.size).toBe(0)
})

test.each(['', '{"account":"li"}', '[{"account":[5]}]'])(
  'the record %j counts as none',
  async (text) => {
    device.preferences.values.set('AccountListKey', text)
    expect(await LoginAccountManager.accountMapList()).toEqual([])
    await LoginAccountManager.storageAccount('li', 'l', 't')
    expect(await LoginAccountManager.accountMapList()).toEqual([{ account: 'li', pwd: 'l' }])
  },
)
