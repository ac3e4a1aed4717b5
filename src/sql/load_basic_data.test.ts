import { beforeEach, expect, test, vi } from 'vitest'
import type { QorJsonValue } from '../json/qor_json'
import { setHost } from '../host/current_host'
import { MemoryHost } from '../testing/memory_host'
import { QorUser } from '../model/qor_user'
import { ZVNetConfig } from '../net/zv_net_config'
import { ZVNetRequest } from '../net/zv_net_request'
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
type Answers = Record<'dictionary' | 'myschool' | 'course', QorJsonValue | Promise<QorJsonValue>>
let answers: Answers
let asked: string[]

beforeEach(async () => {
  await useMemorySqlite()
  await QorSQL.instance.initDatabase()
  setHost(new MemoryHost())
  ZVNetConfig.instance.hostList = ['https://school.test/api/']
  asked = []
  answers = {
    dictionary: { GRADE: [entry] },
    myschool: [{ id: 12, name: '一中' }],
    course: [course],
  }
  vi.stubGlobal('fetch', async (url: string) => {
    const name = (['dictionary', 'myschool', 'course'] as const).find((one) => url.includes(one))
    if (!name) throw new Error(url)
    asked.push(name)
    return Response.json({ code: 'SUCCESS', data: await answers[name] })
  })
  await user.clearCacheUser()
  user.updateUserFromLogin({ authtoken: 't', user: { id: 1, schoolId: 12 } })
})

const dictionary = () =>
  SqliteDatabase.open('qor_db.db').query(
    'select dictCode, dictValue, classify from t_qor_basicData',
  )

test('fills the dictionary, the courses of the school and the schools of the user', async () => {
  expect(await requestBasicData()).toBe(true)
  expect(await QorSQL.instance.queryCourseName('C1', '12')).toBe('初中数学')
  expect(await dictionary()).toEqual([{ dictCode: '7', dictValue: '七年级', classify: '' }])
  await vi.waitFor(() => expect(user.schoolList).toMatchObject([{ id: 12, name: '一中' }]))
})

test.each<[string, Partial<Answers>, string[]]>([
  ['a list', { dictionary: { GRADE: entry } }, ['dictionary']],
  ['an entry', { dictionary: { A: [entry, { ...entry, seq: '2' }] } }, ['dictionary']],
  ['the courses', { course: { C1: course } }, ['dictionary', 'myschool', 'course']],
  [
    'a course',
    { course: [course, { ...course, code: null }] },
    ['dictionary', 'myschool', 'course'],
  ],
])(
  '%s of the wrong shape fails the loading and leaves nothing half-written',
  async (_, reply, names) => {
    Object.assign(answers, reply)
    expect(await requestBasicData()).toBe(false)
    expect(asked).toEqual(names)
    expect(await dictionary()).toHaveLength(names.length > 1 ? 1 : 0)
    expect(await QorSQL.instance.queryCourseName('C1', '12')).toBe('C1')
  },
)

test('the schools of an earlier login do not reach the next user', async () => {
  const requests = vi.spyOn(ZVNetRequest, 'sendAndRead')
  let answerLate: ((data: QorJsonValue) => void) | undefined
  answers.myschool = new Promise((resolve) => (answerLate = resolve))
  expect(await requestBasicData()).toBe(true)
  await user.clearCacheUser()
  user.updateUserFromLogin({ authtoken: 'u', user: { id: 2, schoolId: 13 } })
  answerLate?.([{ id: 12, name: '一中' }])
  await Promise.all(requests.mock.results.map((request) => request.value))
  expect(user.schoolList).toEqual([])
})
