/*
 * Runs the setting store against an in-memory database, checking that settings survive a round
 * trip, stay apart by user and subject, and fall back to defaults on failure.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { QorUser } from '../../../model/qor_user'
import { setSqliteEngine, SqliteDatabase } from '../../../sql/sqlite_database'
import { useMemorySqlite } from '../../../testing/memory_sqlite'
import { HomeworkMarkingSettingDB } from './homework_marking_setting_db'

const store = HomeworkMarkingSettingDB.instance
/**
 * The same database name as in the store, so plain SQL here sees and changes the store's rows.
 */
const file = SqliteDatabase.open('qor_db.db')
/**
 * This is 2^53 + 1, which a plain number would round to an even neighbour, so a lost digit shows
 * up.
 */
const homeworkId = 9007199254740993n
const edits = {
  appealDirection: 'vertical',
  autoSubmit: false,
  picDirection: 'horizontal',
  step: '2.0',
  pointsStr: '3',
} as const

beforeEach(async () => {
  await useMemorySqlite()
  QorUser.instance.id = 7
})

test('a setting comes back for its own teacher and question or student only', async () => {
  const question = await store.querySettingWithQuestion(homeworkId, 2)
  expect(await file.query('select * from homework_marking_setting')).toMatchObject([
    { appealDirection: 0, autoSubmit: 1, picDirection: 1, step: '1', userid: 7, homeworkId },
  ])
  // The quick button flag has no column, so the next query is expected to give its default again.
  store.updateSetting({ ...question, ...edits, showAllWrongButton: true })
  expect(await store.querySettingWithQuestion(homeworkId, 2)).toEqual({ ...question, ...edits })

  const student = await store.querySettingWithStudent(homeworkId, 2)
  expect(student).toEqual({ ...question, questionSeq: -1, stuId: 2 })
  store.updateSettingPerson({ ...student, step: '0.5' })
  expect((await store.querySettingWithStudent(homeworkId, 2)).step).toBe('0.5')

  QorUser.instance.id = 8
  expect(await store.querySettingWithQuestion(homeworkId, 2)).toEqual({ ...question, userid: 8 })
})

test('a row or a database that cannot be read gives the defaults', async () => {
  vi.stubGlobal('reportError', () => {})
  const defaults = await store.querySettingWithQuestion(homeworkId, 2)
  // 5 is no index of a direction. The whole row is then given up, so the valid step '2.0' is not
  // expected back either.
  await file.execute("update homework_marking_setting set appealDirection=5, step='2.0'")
  expect(await store.querySettingWithQuestion(homeworkId, 2)).toEqual(defaults)
  setSqliteEngine({ run: () => Promise.reject(new Error('damaged')) })
  expect(await store.querySettingWithQuestion(homeworkId, 2)).toEqual(defaults)
})
