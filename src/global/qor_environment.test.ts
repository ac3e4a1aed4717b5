/*
 * Checks that `init` leads back to production after another environment was chosen, both in the
 * API address and in the stored index.
 */
import { expect, test, vi } from 'vitest'
import settings from '../../settings.json'
import { setHost } from '../host/current_host'
import { MemoryHost } from '../testing/memory_host'
import { ZVNetConfig } from '../net/zv_net_config'
import { QorEnvironment } from './qor_environment'

test('every start talks to production, whatever an earlier run had chosen', () => {
  // Relative addresses in the settings are resolved against this one.
  vi.stubGlobal('location', { href: 'https://school.test/app.html' })
  const device = new MemoryHost()
  setHost(device)
  const environment = new QorEnvironment()
  environment.currentEnv = 'test2'
  expect(ZVNetConfig.instance.hostList).toEqual(['https://school.test/test2/api/'])
  expect(environment.h5Url).toBe('https://h5.localhost/h5/test2')
  environment.init()
  expect(ZVNetConfig.instance.hostList).toEqual(['https://school.test/api/'])
  // Production is first in `environmentTypes`, hence 0.
  expect(device.preferences.values.get('QorEnvironmentKey')).toBe(0)
  // Parsing gives an address without a path a final "/", which `h5Url` must drop.
  settings.environments.production.h5Url = 'https://h5.test'
  expect(environment.h5Url).toBe('https://h5.test')
})
