/*
 * Runs requestBasicData against a fake server and an in-memory database, then checks what reached
 * the tables and the shared user. The setup gives good replies and logs in a user of school 12;
 * single tests then replace or hold back one reply. Schools load apart from the rest, so their
 * arrival is polled for.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { QorJsonValue } from '../json/qor_json'
import { setHost } from '../host/current_host'
import { QorLogin } from '../model/qor_user_record'
import { FakeServer } from '../testing/fake_server'
import { MemoryHost } from '../testing/memory_host'
import { QorUser } from '../model/qor_user'
import { requestBasicData } from './load_basic_data'
import { useMemorySqlite } from '../testing/memory_sqlite'
import { QorSQL } from './qor_sql'
import { SqliteDatabase } from './sqlite_database'

const user = QorUser.instance
const entry = { dictType: 'GRADE', dictCode: 7, dictValue: '七年级', classify: null, seq: 1 }
const course = {
  active: true,
  code: 'C1',
  name: '初中数学',
  gradeCode: 'G7',
  gradeName: '七年级',
  subjectCode: 'MATH',
  subjectName: '数学',
  seq: 1,
}
let server: FakeServer

beforeEach(async () => {
  // Must come before initDatabase, which creates the tables on whichever engine is set at that
  // moment.
  await useMemorySqlite()
  await QorSQL.instance.initDatabase()
  setHost(new MemoryHost())
  server = new FakeServer()
  server.reply('listbytypes', { GRADE: [entry] })
  server.reply('myschool', [{ id: 12, name: '一中' }])
  server.reply('course/list', [course])
  // QorUser.instance outlives a single test, so the user of the previous one is cleared before the
  // login.
  await user.clearCacheUser()
  user.updateUserFromLogin(QorLogin({ authtoken: 't', user: { id: 1, schoolId: 12 } }))
})

const dictionary = () =>
  SqliteDatabase.open('qor_db.db').query(
    'select dictCode, dictValue, classify from t_qor_basicData',
  )

test('fills the dictionary, the courses of the school and the schools of the user', async () => {
  expect((await requestBasicData()).status).toBe('done')
  expect(await QorSQL.instance.queryCourseName('C1', '12')).toBe('初中数学')
  // The server sent the code as the number 7 and classify as null; the lenient text fields turn
  // them into '7' and ''.
  expect(await dictionary()).toEqual([{ dictCode: '7', dictValue: '七年级', classify: '' }])
  await vi.waitFor(() => expect(user.schoolList).toMatchObject([{ id: 12, name: '一中' }]))
})

test('a type, an entry, a course or a school that can’t be read keeps nobody out', async () => {
  server.reply('listbytypes', { TCHROLE: null, GRADE: [{ ...entry, seq: '2' }, entry] })
  server.reply('course/list', [{ ...course, code: null }, course])
  server.reply('myschool', [{ id: 11 }, { id: 12, name: '一中' }])
  expect((await requestBasicData()).status).toBe('done')
  expect(await QorSQL.instance.queryCourseName('C1', '12')).toBe('初中数学')
  expect(await dictionary()).toHaveLength(1)
  await vi.waitFor(() => expect(user.schoolList).toMatchObject([{ id: 12, name: '一中' }]))
})

test.each<[string, string, QorJsonValue]>([
  ['a list', 'listbytypes', { GRADE: entry }],
  ['the courses', 'course/list', { C1: course }],
])(
  '%s of the wrong shape fails the loading and leaves nothing half-written',
  async (_, name, data) => {
    server.reply(name, data)
    expect((await requestBasicData()).status).toBe('failed')
    // Both answers are checked before the first save, so the reply that was in order isn't stored
    // either.
    expect(await dictionary()).toEqual([])
    // Getting the code back instead of 初中数学 shows that no course row was written.
    expect(await QorSQL.instance.queryCourseName('C1', '12')).toBe('C1')
  },
)

test('the schools of an earlier login do not reach the next user', async () => {
  const answerLate = server.hold('myschool')
  // Done although the schools are still held back: requestBasicData starts that request without
  // awaiting it.
  expect((await requestBasicData()).status).toBe('done')
  await user.clearCacheUser()
  user.updateUserFromLogin(QorLogin({ authtoken: 'u', user: { id: 2, schoolId: 13 } }))
  await answerLate()
  // loadSchools writes to the one shared user, so an accepted late answer would put 一中 into the
  // second user's list.
  expect(user.schoolList).toEqual([])
})
