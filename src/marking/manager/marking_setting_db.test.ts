/*
 * Saves a marking setting to an in-memory database and reads it back into a fresh object, checking
 * the raw row on the way.
 */
import { expect, test } from 'vitest'
import { useMemorySqlite } from '../../testing/memory_sqlite'
import { SqliteDatabase } from '../../sql/sqlite_database'
import { MarkingSetting, type MarkingSettingKey } from '../models/marking_setting'
import { MarkingSettingDB } from './marking_setting_db'

/**
 * Both bigints lie above 2^53, so a detour through a plain number would round them and the test
 * would notice.
 */
const key: MarkingSettingKey = {
  userid: 9007199254740993n,
  paperType: 'arbitration',
  paperid: 7,
  questionid: 9007199254740995n,
  itemindex: 1,
}

test('a setting comes back after a restart, and other items have their own', async () => {
  await useMemorySqlite()
  const item = { score: '2.5', questionTypeCode: 'SOLVE', batchMode: false }
  const newSetting = (more: Partial<MarkingSettingKey> = {}) =>
    MarkingSetting.forNewItem({ ...key, ...more }, item)
  const setting = newSetting()
  await MarkingSettingDB.instance.restore([setting])
  const file = SqliteDatabase.open('marking_setting.db')
  // the two lists lie in each other's column
  const lists = { clickSubScoreStr: '+0,+1,+2,+3', clickPlusScoreStr: '-1,-2,-3' }
  expect(await file.query('select * from t_marking_setting')).toMatchObject([
    { ...lists, step: '0.5', appealType: 1, paperType: 1, userid: key.userid },
  ])

  setting.change({ appealType: 'click', clickType: 'sub', autoSubmit: true, step: '2' })
  // No wait is needed here, as `restore` writes what is pending before it queries.
  MarkingSettingDB.instance.save(setting)
  // Both start from the defaults, so the changed values in `same` can only come from the table.
  const [same, other] = [newSetting(), newSetting({ itemindex: 0 })]
  await MarkingSettingDB.instance.restore([same, other])
  expect(same).toEqual(setting)
  expect(other.appealType).toBe('score')
})
