import { beforeEach, expect, test, vi } from 'vitest'
import { QorEnvironment } from '../global/qor_environment'
import { setHost } from '../host/current_host'
import { MemoryHost } from '../testing/memory_host'
import { QorUsercenterNet } from './qor_usercenter_net'

let device: MemoryHost

beforeEach(() => {
  setHost((device = new MemoryHost()))
  vi.stubGlobal('location', { href: 'https://school.test/' })
})

async function login() {
  return (await QorUsercenterNet.post_usercenter_nnauth_user_login('li', 'p', '')).params
}

test('the login names the client, and in production the device', async () => {
  const client = { clientVersion: '2.3.1', systemType: 'ABC-100_64', systemVersion: '13' }
  QorEnvironment.instance.currentEnv = 'production'
  expect(await login()).toMatchObject({ ...client, deviceId: '' })
  QorEnvironment.instance.currentEnv = 'test1'
  device.device.supported64BitAbis = []
  expect(await login()).toMatchObject({ systemType: 'ABC-100_32', deviceId: undefined })
})

test('requests that carry no token of the user never wait for one', async () => {
  const senders = [
    await QorUsercenterNet.post_usercenter_nnauth_user_login('li', 'p', ''),
    await QorUsercenterNet.get_usercenter_nnauth_user_loginqrcode(1),
    QorUsercenterNet.get_usercenter_nnauth_user_sendsms('138'),
    QorUsercenterNet.post_usercenter_nnauth_user_resetpwdbysmscode('p', '138', '1', 'li'),
  ]
  for (const sender of senders) expect(sender).toMatchObject({ header: {}, needAuth: false })
  const recover = QorUsercenterNet.get_usercenter_nnauth_user_logoff_recover('v')
  expect(recover).toMatchObject({ header: { AuthToken: 'v' }, needAuth: false })
})
