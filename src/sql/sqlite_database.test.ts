/*
 * Checks sharing, ordering and rollback in SqliteDatabase by issuing statements without awaiting
 * each one.
 */
import { beforeEach, expect, test } from 'vitest'
import { useMemorySqlite } from '../testing/memory_sqlite'
import { SqliteDatabase } from './sqlite_database'

beforeEach(useMemorySqlite)

test('all who open a file share it, and statements run in the order in which they were issued', async () => {
  const one = SqliteDatabase.open('a.db', ['CREATE TABLE IF NOT EXISTS t (id INTEGER, text TEXT)'])
  const two = SqliteDatabase.open('a.db', ['CREATE TABLE IF NOT EXISTS u (id INTEGER)'])
  const before = one.query('select count(*) as n from t')
  // This is 2^53 + 1, which a number can't hold exactly, so it returns as a bigint; 2^53 - 1 below
  // returns as a number.
  void one.execute('insert into t values(?,?)', [9007199254740993n, 'a'])
  void two.execute('insert into t(id) values(?)', [9007199254740991])
  // The count yields a single row, so the join keeps both rows of t and proves that u exists on
  // the same connection.
  const after = two.query('select * from t, (select count(*) as n from u)')
  expect(await before).toEqual([{ n: 0 }])
  expect(await after).toEqual([
    { id: 9007199254740993n, text: 'a', n: 0 },
    { id: 9007199254740991, text: null, n: 0 },
  ])
})

test('a transaction that fails leaves nothing, and what follows it still runs', async () => {
  const database = SqliteDatabase.open('a.db', [
    'CREATE TABLE IF NOT EXISTS t (id INTEGER NOT NULL)',
  ])
  const sql = 'insert into t values(?)'
  // The null breaks NOT NULL after 1 was inserted, so the rollback must take the 1 away too.
  const failing = database.transaction([
    { sql, values: [1] },
    { sql, values: [null] },
  ])
  const following = database.execute(sql, [2])
  await expect(failing).rejects.toThrow('NOT NULL')
  await following
  expect(await database.query('select * from t')).toEqual([{ id: 2 }])
})
