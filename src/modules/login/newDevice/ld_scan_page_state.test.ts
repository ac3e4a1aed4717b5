import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { FakeSchool } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { LDScanPageState } from './ld_scan_page_state'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

function open() {
  const school = new FakeSchool()
  vi.spyOn(school.device.commonChannel, 'invoke').mockRejectedValue(new Error('no id'))
  school.reply('loginqrcode', 'TCH_APP_1')
  const callback = vi.fn()
  const state = new LDScanPageState({ user_name: 'teacher', user_id: 7, callback })
  const life = screenLife()
  state.open(life.signal)
  const answer = (subCode: string) =>
    school.replyRaw('getlogininfo', () => ({
      code: 'SUCCESS',
      subCode,
      data: { authtoken: 't', user: { id: 7, schoolId: 1 } },
    }))
  return { school, state, callback, life, answer }
}

test('an expired code is replaced, and a slow authorisation logs in once', async () => {
  const { school, state, callback, answer } = open()
  answer('QR_CODE_EXPIRED')
  await settle()
  school.cut('loginqrcode')
  await settle(3000)
  expect(state.qrData.value).toBe('TCH_APP_1')
  school.reply('loginqrcode', 'TCH_APP_2')
  await settle(3000)

  answer('AUTHORIZATION_SUCCEEDED')
  const release = school.hold('getlogininfo')
  await settle(12_000)
  await release()
  await settle(12_000)
  expect(school.requests('getlogininfo').slice(2)).toEqual([{ key: ['TCH_APP_2'], deviceid: [''] }])
  expect(callback).toHaveBeenCalledOnce()
})

test('a screen that is left before its code arrives never polls', async () => {
  const { school, life } = open()
  life.abort()
  await settle(10_000)
  expect(school.requests('getlogininfo')).toEqual([])
})
