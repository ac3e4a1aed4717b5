import init, { type Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import { setSqliteEngine } from '../sql/sqlite_database'
import { SqliteFiles } from '../sql/sqlite_files'

let program: Promise<Sqlite3Static> | undefined

/** For tests: from now on every database is a new, empty one in memory. */
export async function useMemorySqlite(): Promise<void> {
  program ??= init()
  const sqlite = await program
  const files = new SqliteFiles(() => new sqlite.oo1.DB(':memory:'))
  // what can't travel to the worker must not pass here either
  setSqliteEngine({ run: async (request) => structuredClone(files.run(structuredClone(request))) })
}
