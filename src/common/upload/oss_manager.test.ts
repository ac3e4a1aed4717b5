import { beforeEach, expect, test, vi } from 'vitest'
import { FakeSchool } from '../../testing/fake_school'
import { settle } from '../../testing/settle'
import { OssManager } from './oss_manager'

beforeEach(() => void vi.stubGlobal('location', new URL('https://app.test/app.html')))

test('the server is told of a file by its path, also when its address is none', async () => {
  const school = new FakeSchool()
  school.reply('mark')
  const urls = ['https://files.test/a%20b/%E5%9B%BE.png', 'https://files.test/100%.png', 'c%.png']
  OssManager.markFileInUse(urls)
  await settle()
  expect(school.requests('mark')).toMatchObject([{ urls: ['a b/图.png', '100%.png', 'c%.png'] }])
})
