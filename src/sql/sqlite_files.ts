import type { Database } from '@sqlite.org/sqlite-wasm'
import { isNoRoom } from '../host/no_room'

export type SqliteValue = string | number | bigint | boolean | null

export interface SqliteStatement {
  sql: string
  values?: SqliteValue[] | undefined
}

/** An integer above 2^53 comes back as a `bigint`, every other number as a `number`. */
export type SqliteRow = Record<string, string | number | bigint | null>

/** What one call asks of one database file. Without statements it only opens the file. */
export interface SqliteRequest {
  fileName: string
  /** "CREATE … IF NOT EXISTS …" statements that must have run before the others. */
  tables: string[]
  statements: SqliteStatement[]
}

/** Serves requests strictly in the order in which they were issued. */
export interface SqliteEngine {
  run(request: SqliteRequest): Promise<SqliteRow[]>
}

interface OpenFile {
  database: Database
  /** The `tables` that have run on this connection. */
  tables: Set<string>
}

type Connect = (fileName: string) => Database

/** The open database files, with one connection each. Lives in the worker, in tests under Node. */
export class SqliteFiles {
  private readonly files = new Map<string, OpenFile>()
  private readonly connect: Connect
  private readonly connectWithoutRoom: Connect | undefined

  /** `connectWithoutRoom` takes over for a file that a full device can't open. */
  constructor(connect: Connect, connectWithoutRoom?: Connect) {
    this.connect = connect
    this.connectWithoutRoom = connectWithoutRoom
  }

  /** Several statements are one transaction. The rows are those of the last statement. */
  run({ fileName, tables, statements }: SqliteRequest): SqliteRow[] {
    const file = this.files.get(fileName) ?? this.openAnyhow(fileName, tables)
    addTables(file, tables)
    if (statements.length < 2) return runInOrder(file.database, statements)
    return file.database.transaction(() => runInOrder(file.database, statements))
  }

  private openAnyhow(fileName: string, tables: string[]): OpenFile {
    let file: OpenFile
    try {
      file = this.open(this.connect(fileName), tables)
    } catch (error) {
      if (!this.connectWithoutRoom || !isNoRoom(error)) throw error
      file = this.open(this.connectWithoutRoom(fileName), tables)
    }
    this.files.set(fileName, file)
    return file
  }

  private open(database: Database, tables: string[]): OpenFile {
    const file = { database, tables: new Set<string>() }
    try {
      // in this order: without shared memory only an exclusive owner can keep a write-ahead log
      database.exec('PRAGMA locking_mode=exclusive')
      database.exec('PRAGMA journal_mode=wal')
      database.exec('PRAGMA synchronous=normal')
      addTables(file, tables)
      return file
    } catch (error) {
      database.close()
      throw error
    }
  }
}

function addTables(file: OpenFile, tables: string[]): void {
  for (const sql of tables) {
    if (file.tables.has(sql)) continue
    file.database.exec(sql)
    file.tables.add(sql)
  }
}

function runInOrder(database: Database, statements: SqliteStatement[]): SqliteRow[] {
  let rows: SqliteRow[] = []
  for (const { sql, values } of statements) {
    rows = database.selectObjects(sql, values) as SqliteRow[]
  }
  return rows
}
