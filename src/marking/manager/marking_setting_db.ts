/*
 * Keeps marking settings in one SQLite table, a row for each user, paper type, paper, question and
 * item. A restore copies the stored rows of one paper into the setting objects it is given, and
 * saves those that have no row yet. Saves gather in a set that is written in one go, and a restore
 * hands this set to the database before its own query. `rowOf` and `valuesOf` translate between
 * setting and row and must stay mirror images.
 */
import { SqliteDatabase } from '../../sql/sqlite_database'
import type { SqliteRow } from '../../sql/sqlite_files'
import type { MarkingSetting, MarkingSettingValues } from '../models/marking_setting'
import { paperTypes } from '../models/paper_type'

const table = 't_marking_setting'
const keys = ['userid', 'paperType', 'paperid', 'questionid', 'itemindex']
/**
 * A table that exists is left as it is, so a column added here would not reach a device that
 * already has the table.
 */
const createTable = `CREATE TABLE IF NOT EXISTS ${table} (appealCount INTEGER,appealDirection INTEGER,autoSubmit INTEGER,batchMode TEXT,appealType INTEGER,clickType INTEGER,clickSubScoreStr TEXT,clickPlusScoreStr TEXT,selectedClickPlusScoreStr TEXT,selectedClickSubScoreStr TEXT,locationX TEXT,locationY TEXT,picDirenction INTEGER,step TEXT,pointsStr TEXT,defaultValue INTEGER,defaultScoreValue TEXT,userid INTEGER,paperid INTEGER,questionid INTEGER,itemindex INTEGER,paperType INTEGER,PRIMARY KEY(userid,paperType,paperid,questionid,itemindex))`

/** Of these values a row keeps the position. */
const choices = {
  appealDirection: ['horizontal', 'vertical'],
  appealType: ['right', 'score', 'click'],
  clickType: ['plus', 'sub'],
  picDirenction: ['horizontal', 'vertical'],
  defaultValue: ['none', 'right', 'wrong', 'score'],
} as const

/** Keeps the settings on the device. Without a database the defaults hold and nothing is kept. */
export class MarkingSettingDB {
  static readonly instance = new MarkingSettingDB()

  private readonly database = SqliteDatabase.open('marking_setting.db', [createTable])
  /**
   * Holds the settings themselves, not rows: one that is saved twice before the write gives a
   * single row, with its values at the time of the write.
   */
  private readonly changed = new Set<MarkingSetting>()

  /** Opens the file, so that the first paper need not wait for it. */
  initDB(): void {
    this.database.opened().catch(report)
  }

  /** Gives the settings of one paper what is stored for them, and stores those that are new. */
  async restore(settings: readonly MarkingSetting[]): Promise<void> {
    // Only the first key goes into the query, so all settings must share its user, paper type and
    // paper.
    const [first] = settings
    if (!first) return
    const { userid, paperType, paperid } = first.key
    // Without this the query could bring back an older row, and `change` would put it over newer
    // values in memory.
    this.write()
    try {
      const rows = await this.database.query(
        `select * from ${table} where userid=? and paperType=? and paperid=?`,
        [userid, paperTypes.indexOf(paperType), paperid],
      )
      // As text, ids match whether they come as number or bigint: 7 and 7n both give '7'.
      const stored = new Map(rows.map((row) => [`${row['questionid']} ${row['itemindex']}`, row]))
      for (const setting of settings) {
        const row = stored.get(`${setting.key.questionid} ${setting.key.itemindex}`)
        if (row) setting.change(valuesOf(row))
        else this.save(setting)
      }
    } catch (error) {
      report(error)
    }
  }

  /** All that changes in one go is written in one transaction. */
  save(setting: MarkingSetting): void {
    // Only the first save of a batch queues a write; later ones in the same go find the set filled
    // and just join it.
    if (this.changed.size === 0) queueMicrotask(() => this.write())
    this.changed.add(setting)
  }

  private write(): void {
    // The rows are built before the set is cleared, so a save that comes while the database works
    // starts a new batch.
    const rows = [...this.changed].map(rowOf)
    this.changed.clear()
    this.database.save(table, keys, rows).catch(report)
  }
}

function rowOf(setting: MarkingSetting): Record<string, string | number | bigint> {
  const { userid, paperType, paperid, questionid, itemindex } = setting.key
  // Stored is the place in the list, such as 2 for the `appealType` 'click'. New choices belong at
  // the end, or old rows change their meaning.
  const position = (name: keyof typeof choices) =>
    (choices[name] as readonly string[]).indexOf(setting[name])
  return {
    appealCount: setting.appealCount,
    appealDirection: position('appealDirection'),
    autoSubmit: Number(setting.autoSubmit),
    batchMode: setting.batchMode,
    appealType: position('appealType'),
    clickType: position('clickType'),
    // these two have always lain in each other's column
    clickSubScoreStr: setting.clickPlusScoreStr,
    clickPlusScoreStr: setting.clickSubScoreStr,
    selectedClickPlusScoreStr: setting.selectedClickPlusScoreStr,
    selectedClickSubScoreStr: setting.selectedClickSubScoreStr,
    locationX: setting.locationX,
    locationY: setting.locationY,
    picDirenction: position('picDirenction'),
    step: setting.step,
    pointsStr: setting.pointsStr,
    defaultValue: position('defaultValue'),
    defaultScoreValue: setting.defaultScoreValue,
    userid,
    paperid,
    questionid,
    itemindex,
    paperType: paperTypes.indexOf(paperType),
  }
}

function valuesOf(row: SqliteRow): MarkingSettingValues {
  const text = (column: string) => String(row[column] ?? '')
  // A position outside the list falls back to the first choice: for `appealType` 2 gives 'click',
  // 7 gives 'right'. NULL counts as 0 and gives the first too.
  const choice = <K extends keyof typeof choices>(name: K): (typeof choices)[K][number] =>
    choices[name][Number(row[name])] ?? choices[name][0]
  return {
    appealCount: Number(row['appealCount']),
    appealDirection: choice('appealDirection'),
    autoSubmit: row['autoSubmit'] === 1,
    batchMode: row['batchMode'] === '1' ? '1' : '0',
    appealType: choice('appealType'),
    clickType: choice('clickType'),
    clickPlusScoreStr: text('clickSubScoreStr'),
    clickSubScoreStr: text('clickPlusScoreStr'),
    selectedClickPlusScoreStr: text('selectedClickPlusScoreStr'),
    selectedClickSubScoreStr: text('selectedClickSubScoreStr'),
    locationX: text('locationX'),
    locationY: text('locationY'),
    picDirenction: choice('picDirenction'),
    step: text('step'),
    pointsStr: text('pointsStr'),
    defaultValue: choice('defaultValue'),
    defaultScoreValue: text('defaultScoreValue'),
  }
}

/** The settings in memory go on working. */
function report(error: unknown): void {
  // The optional call does nothing where the platform has no `reportError`.
  globalThis.reportError?.(error)
}
