/*
 * Checks how `OssManager` reports stored files to the server and what it gives back to the caller.
 * A played school answers the requests, and the upload itself is replaced at `Client.prototype`,
 * so nothing is sent to a storage.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { QorUser } from '../../model/qor_user'
import { FakeSchool } from '../../testing/fake_school'
import { settle } from '../../testing/settle'
import { Client } from './client'
import { OssManager } from './oss_manager'

beforeEach(() => void vi.stubGlobal('location', new URL('https://app.test/app.html')))

test('the server is told of a file by its path, also when its address is none', async () => {
  const school = new FakeSchool()
  school.reply('mark')
  // The first address loses its host and is decoded. The second can't be decoded, as "%.p" is no
  // escape, and keeps its path as it is. The third doesn't begin with "http" and passes unchanged.
  const urls = ['https://files.test/a%20b/%E5%9B%BE.png', 'https://files.test/100%.png', 'c%.png']
  OssManager.markFileInUse(urls)
  await settle()
  expect(school.requests('mark')).toMatchObject([{ urls: ['a b/图.png', '100%.png', 'c%.png'] }])
})

test('who has logged out during an upload gets no addresses to save', async () => {
  const school = new FakeSchool()
  const key = { accessKeyId: 'key', accessKeySecret: 'secret', securityToken: 'token' }
  const place = { endpoint: 'oss.school.test', bucket: 'lumora', objectPaths: ['a.png'] }
  school.reply('generate', { token: { ...key, ...place, expiration: '' } })
  const put = vi.spyOn(Client.prototype, 'putObject').mockResolvedValue('https://files.test/a.png')
  const purpose = { ossPrefixType: 'Q_N_A', resourceType: 'IMAGE', suffix: 'png' } as const
  const upload = () => OssManager.uploadFiles_v2({ ...purpose, files: [new Blob()] })
  expect(await upload()).toEqual(['https://files.test/a.png'])
  // The logout falls between the two looks that `uploadFiles_v2` takes at the session, so even a
  // stored file yields no address.
  put.mockImplementation(async () => {
    QorUser.instance.initData()
    return 'https://files.test/a.png'
  })
  expect(await upload()).toBeUndefined()
})
