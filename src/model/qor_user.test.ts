/*
 * Checks QorUser against an in-memory device: what it caches, what a restart reads back, and what
 * a logout or another login wipes. A restart is played by a second QorUser that reads the same
 * MemoryHost. The record in the preferences is inspected by decoding it from base64, apart from
 * the token in the secure storage. Several tests lean on writes being queued and on the session
 * number that marks a change of account.
 */
import { autorun } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import type { QorJsonMap } from '../json/qor_json'
import { setHost } from '../host/current_host'
import { kind } from '../json/qor_model'
import { MemoryHost } from '../testing/memory_host'
import { QorTermininfo } from './qor_termininfo'
import { QorUser } from './qor_user'
import { QorPermissionDetails, QorUserModuleAccess } from './qor_user_module_access'
import { QorLogin, QorMyinfo } from './qor_user_record'

const recordKey = 'QorUserModelKey'
let device: MemoryHost
let user: QorUser

beforeEach(() => {
  setHost((device = new MemoryHost()))
  user = new QorUser()
})

const record = () => {
  const text = String(device.preferences.values.get(recordKey))
  return JSON.parse(Buffer.from(text, 'base64').toString()) as QorJsonMap
}
const storeRecord = (text: string) =>
  device.preferences.values.set(recordKey, Buffer.from(text).toString('base64'))

async function restart(): Promise<QorUser> {
  const restarted = new QorUser()
  await restarted.getCacheUser()
  return restarted
}

test('a restarted app knows the user again, and the token does not lie in the clear', async () => {
  user.updateUserFromLogin(
    QorLogin({ authtoken: 'secret', showPolicy: true, user: { id: 5, year: 2026 } }),
  )
  // 2^53 + 1 has no exact number value, so the id only survives the cache if it is never turned
  // into a plain number.
  const info = { id: 5, name: '李老师', phoneNumber: '13812345678', schoolId: 2n ** 53n + 1n }
  user.updateUserFromMyinfo(QorMyinfo({ ...info, courseInfos: [{ courseName: '语文' }] }))
  await user.saveCacheUser()

  expect(record()).toMatchObject({ authtoken: '', name: '李老师', year: 2026 })
  // toCacheMap writes 0 for an undefined field, so its name is not lost in the JSON and the count
  // stays fixed.
  expect(Object.keys(record())).toHaveLength(35)
  const restarted = await restart()
  expect(restarted.toCacheMap()).toEqual(user.toCacheMap())
  expect(restarted.authtoken).toBe('secret')
  expect(restarted.encodePhoneNumber).toBe('138****5678')
})

test('a record that still holds its token is read, and the token moves', async () => {
  storeRecord('{"authtoken":"old","name":"李老师"}')
  const restarted = await restart()
  expect(restarted).toMatchObject({ authtoken: 'old', name: '李老师' })
  expect(record().authtoken).toBe('')
  expect([...device.secureStorage.values.values()]).toEqual(['old'])
})

// The last record has a usable token and a name of the wrong type: no part of it may be taken
// over.
test.each(['no JSON', '[]', '{"authtoken":"t","name":[5]}'])(
  'the record %j counts as no session',
  async (text) => {
    storeRecord(text)
    expect(await restart()).toMatchObject({ authtoken: '', name: '' })
  },
)

test('a record that is read late does not replace a new login', async () => {
  storeRecord('{"authtoken":"old","id":1}')
  const reading = user.getCacheUser()
  // Id 2 differs from the 0 of a new user, so this raises the session, and the pending read sees
  // the change and drops what it found.
  user.updateUserFromLogin(QorLogin({ authtoken: 'new', user: { id: 2 } }))
  await reading
  expect(user).toMatchObject({ authtoken: 'new', id: 2 })
})

test('the last change started is the one that stays, also when an earlier one is slower', async () => {
  const { set } = device.preferences
  // Each write to the preferences now takes about 5 ms; without the queue in QorUser, the saves of
  // "a" and "b" would land after the removal.
  device.preferences.set = async (key, value) => {
    await new Promise((resolve) => setTimeout(resolve, 5))
    await set(key, value)
  }
  user.updateAuthToken('a')
  user.updateAuthToken('b')
  await user.clearCacheUser()
  expect([...device.preferences.values, ...device.secureStorage.values]).toEqual([])

  void user.clearCacheUser()
  user.updateAuthToken('c')
  user.updatePhoneNumber('1')
  await user.saveCacheUser()
  expect(await restart()).toMatchObject({ authtoken: 'c', phoneNumber: '1' })
})

test.each(['secureStorage', 'preferences'] as const)(
  'after a logout nobody is logged in, also when %s refuses to delete',
  async (place) => {
    vi.stubGlobal('reportError', vi.fn<() => void>())
    enter()
    await user.saveCacheUser()
    device[place].remove = () => Promise.reject(new Error('refused'))
    await user.clearCacheUser()
    // A token left behind is not looked up without a record, and a record left behind holds an
    // empty token.
    expect(await restart()).toMatchObject({ authtoken: '' })
    vi.unstubAllGlobals()
  },
)

function enter(): void {
  user.updateUserFromLogin(
    QorLogin({ authtoken: 'a', user: { id: 1, phoneNumber: '13812345678' } }),
  )
  user.updatePermission(QorUserModuleAccess({ SCHOOL_MANAGE: true }))
  user.updatePermissionDetails(
    QorPermissionDetails([null, { module: 'EXAM_AI_MARKING', enable: true }]),
  )
  user.updateSchoolList([{ id: 1, name: '一中' }])
  expect(user.hasPermissionDetail()).toBe(true)
}

test('nothing of one account is left for the next', () => {
  // clearCacheUser resets the fields before it waits for the device, so its promise can be ignored
  // here. The last login has no id, which also counts as another account.
  const leave = [
    () => void user.clearCacheUser(),
    () => user.updateUserFromLogin(QorLogin({ authtoken: 'b', user: { id: 2 } })),
    () => user.updateUserFromLogin(QorLogin({ authtoken: 'b' })),
  ]
  for (const change of leave) {
    enter()
    const { session } = user
    change()
    expect(user.session).toBeGreaterThan(session)
    expect(user).toMatchObject({ encodePhoneNumber: '', schoolList: [] })
    expect(user.modulepermission.SCHOOL_MANAGE).toBe(false)
    expect(user.hasPermissionDetail()).toBe(false)
  }
})

test('a login without a token, or of the wrong shape, changes nothing', () => {
  user.updateUserFromLogin(QorLogin({ authtoken: 'a', user: { id: 1, name: '李老师' } }))
  for (const data of [undefined, {}, [], { authtoken: 'b', user: { id: 'x' } }]) {
    // QorLogin runs first, as the argument, so when it throws the user is not touched.
    expect(() => user.updateUserFromLogin(QorLogin(data))).toThrow(TypeError)
  }
  expect(user).toMatchObject({ authtoken: 'a', name: '李老师' })
})

test('the current year and semester are the last ones marked, and screens follow them', () => {
  const years: string[] = []
  const stop = autorun(() => years.push(user.getCurrentYear()))
  expect(user.getCurrentSemester()).toBeUndefined()
  const second = { semester: 'SECOND', status: 'NOW' }
  user.updateUserFromTermininfo(
    kind.list(QorTermininfo)([
      { year: 2025, status: 'NOW', semesters: [{ semester: 'FIRST', status: 'NOW' }, second] },
      { year: 2026, status: 'NOW', semesters: [{ semester: 'FIRST', status: 'OVER' }] },
      { year: 2027, semesters: [{ semester: 'FIRST', status: 'NOW' }] },
    ]),
  )
  stop()
  expect(years).toEqual(['', '2026'])
  // The last year marked NOW is 2026, but its semester is over, so SECOND of 2025 is taken. 2027
  // is not marked itself, so its semester is skipped.
  expect(user.getCurrentSemester()?.semester).toBe('SECOND')
})
