import { QorJson } from '../json/qor_json'
import type { SqliteEngine, SqliteRow, SqliteStatement, SqliteValue } from './sqlite_files'
import { SqliteWorkerLink } from './sqlite_worker_link'

let engine: SqliteEngine = new SqliteWorkerLink()

/** For tests: what serves the databases instead of the worker. */
export function setSqliteEngine(value: SqliteEngine): void {
  engine = value
}

/**
 * A local database file. All who open the same file share one connection to it. The first
 * statement opens the file, and those issued in the meantime wait their turn.
 */
export class SqliteDatabase {
  private readonly fileName: string
  private readonly tables: string[]

  private constructor(fileName: string, tables: string[]) {
    this.fileName = fileName
    this.tables = tables
  }

  /** `tables` are the "CREATE … IF NOT EXISTS …" statements that the caller relies on. */
  static open(fileName: string, tables: string[] = []): SqliteDatabase {
    return new SqliteDatabase(fileName, tables)
  }

  /** Completes when the file is open and holds the tables; rejects with a text for the user. */
  async opened(): Promise<void> {
    await this.run([])
  }

  async execute(sql: string, values?: SqliteValue[]): Promise<void> {
    await this.run([{ sql, values }])
  }

  query(sql: string, values?: SqliteValue[]): Promise<SqliteRow[]> {
    return this.run([{ sql, values }])
  }

  /** Runs all of the statements or, when one fails, none. */
  async transaction(statements: SqliteStatement[]): Promise<void> {
    await this.run(statements)
  }

  /**
   * Writes rows, all with the same columns, as one transaction. Where the table holds rows with the
   * same values in the `keys`, these are updated; otherwise the row is added. The table should have
   * an index on the keys.
   */
  async save(table: string, keys: string[], rows: Record<string, SqliteValue>[]): Promise<void> {
    const [first] = rows
    if (!first) return
    // of two rows with the same keys the later one counts
    const latest = new Map(rows.map((row) => [QorJson.stringify(keys.map((key) => row[key])), row]))
    // one list for all: hundreds of rows with single values take ten times as long
    const values = [QorJson.stringify([...latest.values()].map((row) => Object.values(row)))]
    const columns = Object.keys(first)
    const read = columns.map((column, index) => `value->>${index} as ${column}`).join(',')
    const list = `with new as (select ${read} from json_each(?))`
    const assign = columns.map((column) => `${column}=new.${column}`).join(',')
    const match = keys.map((key) => `old.${key}=new.${key}`).join(' and ')
    const missing = `not exists (select 1 from ${table} as old where ${match})`
    await this.transaction([
      { sql: `${list} update ${table} as old set ${assign} from new where ${match}`, values },
      {
        sql: `${list} insert into ${table}(${columns.join(',')}) select * from new where ${missing}`,
        values,
      },
    ])
  }

  private run(statements: SqliteStatement[]): Promise<SqliteRow[]> {
    return engine.run({ fileName: this.fileName, tables: this.tables, statements })
  }
}
