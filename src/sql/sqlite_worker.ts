import type { SAHPoolUtil, Sqlite3Static } from '@sqlite.org/sqlite-wasm'
import programUrl from '@sqlite.org/sqlite-wasm/sqlite3.wasm?url'
import { isNoRoom, noRoom } from '../host/no_room'
import { SqliteFiles } from './sqlite_files'
import type {
  SqliteStartFailure,
  SqliteWorkerMessage,
  SqliteWorkerRequest,
} from './sqlite_worker_link'

// two databases, each with its log and, for a moment, a journal
const places = 6
// a page that was just reloaded or closed may hold the files for a moment longer
const patience = 3000

const poolOptions = {
  initialCapacity: places,
  // a start that fails would otherwise delete every database
  preserveOnInitFailure: true,
  forceReinitIfPreviouslyFailed: true,
  verbosity: 0,
}

const starting = start()
addEventListener('message', (event: MessageEvent<SqliteWorkerRequest>) => {
  void starting.then((files) => files && send(answer(files, event.data)))
})

async function start(): Promise<SqliteFiles | undefined> {
  let reason: SqliteStartFailure = 'notLoaded'
  try {
    const sqlite = await loadSqlite()
    reason = 'noFileSystem'
    const pool = await openPool(sqlite).catch(unlessFull)
    send({ kind: 'open' })
    return new SqliteFiles(
      (fileName) => {
        if (!pool) throw new Error(noRoom)
        return new pool.OpfsSAHPoolDb(`/${fileName}`)
      },
      () => {
        send({ kind: 'full' })
        return new sqlite.oo1.DB(':memory:')
      },
    )
  } catch (error) {
    if (isHeld(error)) reason = 'heldElsewhere'
    send({ kind: 'failed', reason, detail: String(error) })
    return undefined
  }
}

/** Loads both parts of the program at the same time; left to itself, it loads them in turn. */
async function loadSqlite(): Promise<Sqlite3Static> {
  const [{ default: init }, program] = await Promise.all([
    import('@sqlite.org/sqlite-wasm'),
    fetch(programUrl).then(async (reply) => WebAssembly.compile(await reply.arrayBuffer())),
  ])
  // the file systems that we don't use would start workers of their own
  Object.assign(globalThis, {
    sqlite3ApiConfig: {
      disable: { vfs: { opfs: true, 'opfs-vfs': true, 'opfs-wl': true, kvvfs: true } },
    },
  })
  const instantiate = init as (options: {
    instantiateWasm(
      imports: WebAssembly.Imports,
      done: (instance: WebAssembly.Instance) => void,
    ): Promise<void>
  }) => Promise<Sqlite3Static>
  return instantiate({
    instantiateWasm: async (imports, done) => done(await WebAssembly.instantiate(program, imports)),
  })
}

async function openPool(sqlite: Sqlite3Static): Promise<SAHPoolUtil> {
  const end = performance.now() + patience
  for (;;) {
    try {
      const pool = await sqlite.installOpfsSAHPoolVfs(poolOptions)
      // the very first start may have been cut short
      await pool.reserveMinimumCapacity(places)
      return pool
    } catch (error) {
      if (!isHeld(error) || performance.now() > end) throw error
    }
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
}

function unlessFull(error: unknown): undefined {
  if (!isNoRoom(error)) throw error
}

function isHeld(error: unknown): boolean {
  return error instanceof DOMException && error.name === 'NoModificationAllowedError'
}

function answer(files: SqliteFiles, { id, ...request }: SqliteWorkerRequest): SqliteWorkerMessage {
  try {
    return { kind: 'rows', id, rows: files.run(request) }
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error)
    return { kind: 'error', id, message: isNoRoom(error) ? noRoom : message }
  }
}

function send(message: SqliteWorkerMessage): void {
  postMessage(message)
}
