/*
 * Stores marking settings in two device tables, one for questions and one for students, that
 * differ in their last key column. A query fills in the defaults, looks for the current user's row
 * and lays its values over them; where no row exists it writes the defaults as the first one.
 * Writes are not awaited, and their errors are reported instead of reaching the caller.
 */
import type { QorId } from '../../../json/qor_json'
import { kind, type QorKind, qorModel } from '../../../json/qor_model'
import { QorUser } from '../../../model/qor_user'
import { SqliteDatabase } from '../../../sql/sqlite_database'
import {
  defaultHomeworkMarkingSetting,
  type HomeworkMarkingSetting,
} from './homework_marking_setting'

/** By the column that says what a row is about. */
const tables = { questionSeq: 'homework_marking_setting', stuId: 'homework_marking_setting_person' }
type Subject = keyof typeof tables

/**
 * User, homework and subject together form the primary key, so each teacher has one row per
 * question or student.
 */
const createTables = Object.entries(tables).map(
  ([subject, table]) =>
    `CREATE TABLE IF NOT EXISTS ${table} (appealDirection INTEGER,autoSubmit INTEGER,locationX TEXT,locationY TEXT,picDirection INTEGER,step TEXT,pointsStr TEXT,userid INTEGER,homeworkId INTEGER,${subject} INTEGER,PRIMARY KEY(userid,homeworkId,${subject}))`,
)

/** A row keeps the position. */
const directions = ['horizontal', 'vertical'] as const
const direction: QorKind<(typeof directions)[number]> = (stored) => {
  const found = directions[kind.required(kind.int)(stored)]
  // An index outside the list, such as 5, finds nothing. The throw makes `query` give up the row
  // and return the defaults.
  if (!found) throw new TypeError('expected a direction')
  return found
}

/**
 * Lists just the columns that are taken from a row. The ids and the classwork flags are absent, so
 * in `query` they keep the values of the defaults.
 */
const StoredValues = qorModel({
  appealDirection: direction,
  // SQLite has no boolean type: 1 is on, and whatever else is stored reads as off.
  autoSubmit: (stored) => stored === 1,
  locationX: kind.text,
  locationY: kind.text,
  picDirection: direction,
  step: kind.required(kind.text),
  pointsStr: kind.text,
})

/**
 * Keeps the settings on the device. No query fails: where the database or a row can't be read the
 * defaults hold, so that marking goes on.
 */
export class HomeworkMarkingSettingDB {
  static readonly instance = new HomeworkMarkingSettingDB()

  private readonly myDB = SqliteDatabase.open('qor_db.db', createTables)

  /** Makes the tables, so that the first query need not wait for that. */
  initDB(): void {
    this.myDB.opened().catch(report)
  }

  querySettingWithQuestion(homeworkId: QorId, questionSeq: number) {
    return this.query('questionSeq', { homeworkId, questionSeq })
  }

  querySettingWithStudent(homeworkId: QorId, stuId: QorId) {
    return this.query('stuId', { homeworkId, stuId })
  }

  updateSetting(setting: HomeworkMarkingSetting): void {
    this.write('questionSeq', setting)
  }

  updateSettingPerson(setting: HomeworkMarkingSetting): void {
    this.write('stuId', setting)
  }

  private async query(
    subject: Subject,
    key: Partial<HomeworkMarkingSetting>,
  ): Promise<HomeworkMarkingSetting> {
    // The key overrides the defaults, and the column of the other subject stays at -1: question 2
    // gives questionSeq 2 and stuId -1.
    const defaults = { ...defaultHomeworkMarkingSetting, ...key, userid: QorUser.instance.id }
    try {
      // Table and column names can't be bound as parameters; they come from the fixed `tables`
      // map, while the values are bound.
      const [row] = await this.myDB.query(
        `select * from ${tables[subject]} where userid=? and homeworkId=? and ${subject}=?`,
        [defaults.userid, defaults.homeworkId, defaults[subject]],
      )
      if (row) return { ...defaults, ...StoredValues(row) }
      this.write(subject, defaults)
    } catch (error) {
      report(error)
    }
    return defaults
  }

  private write(subject: Subject, setting: HomeworkMarkingSetting): void {
    const { locationX, locationY, step, pointsStr, userid, homeworkId } = setting
    // Directions are stored by their index, 'vertical' as 1, and the switch as 1 or 0. The order
    // of `directions` must therefore stay as it is, or stored rows change their meaning.
    const row = {
      appealDirection: directions.indexOf(setting.appealDirection),
      autoSubmit: Number(setting.autoSubmit),
      locationX,
      locationY,
      picDirection: directions.indexOf(setting.picDirection),
      step,
      pointsStr,
      userid,
      homeworkId,
      [subject]: setting[subject],
    }
    this.myDB.save(tables[subject], ['userid', 'homeworkId', subject], [row]).catch(report)
  }
}

function report(error: unknown): void {
  // Where the platform has no `reportError`, the call is skipped and marking still goes on.
  globalThis.reportError?.(error)
}
