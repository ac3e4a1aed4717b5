import { Worker } from 'node:worker_threads'
import type { BookPage } from '../sheets/book_page'
import type { SheetPage } from '../sheets/sheet_page'

/** A stored picture, or a student's page that is drawn when somebody wants to see it. */
export type PictureSource =
  | { bytes: Uint8Array; type: string }
  | { sheet: SheetPage }
  | { book: BookPage }

export interface PictureJob {
  id: number
  source: PictureSource
  /** Steps such as "image/crop,x_1,…"; empty for the picture as it is. */
  instruction: string
}

export type PictureReply = { id: number; bytes: Uint8Array } | { id: number; error: string }

interface Waiting {
  resolve: (bytes: Buffer<ArrayBuffer>) => void
  reject: (error: Error) => void
}

const benches = 2
const keptPictures = 300

/** Draws and changes pictures beside the server, which goes on answering meanwhile. */
export class PictureWorkshop {
  /** Sheets are the same in every school that this process starts. */
  static readonly instance = new PictureWorkshop()

  private readonly workers: Worker[] = []
  private readonly waiting = new Map<number, Waiting>()
  /** What was made of sheets, oldest first. */
  private readonly made = new Map<string, Promise<Buffer<ArrayBuffer>>>()
  private jobs = 0

  /** Rejects when the instruction can't be followed. */
  make(source: PictureSource, instruction: string): Promise<Buffer<ArrayBuffer>> {
    if ('bytes' in source) return this.run(source, instruction)
    const key = `${JSON.stringify(source)} ${instruction}`
    const picture = this.made.get(key) ?? this.run(source, instruction)
    this.made.set(key, picture)
    const [oldest] = this.made.keys()
    if (oldest !== undefined && this.made.size > keptPictures) this.made.delete(oldest)
    return picture
  }

  private run(source: PictureSource, instruction: string): Promise<Buffer<ArrayBuffer>> {
    const id = this.jobs++
    const worker = (this.workers[id % benches] ??= this.open())
    return new Promise((resolve, reject) => {
      this.waiting.set(id, { resolve, reject })
      worker.postMessage({ id, source, instruction } satisfies PictureJob, [])
    })
  }

  private open(): Worker {
    const worker = new Worker(new URL('./picture_worker.mjs', import.meta.url), { execArgv: [] })
    worker.on('message', (reply: PictureReply) => this.end(reply))
    // an idle bench does not keep the process alive
    worker.unref()
    return worker
  }

  private end(reply: PictureReply): void {
    const waiting = this.waiting.get(reply.id)
    this.waiting.delete(reply.id)
    if ('error' in reply) waiting?.reject(new Error(reply.error))
    else waiting?.resolve(Buffer.from(reply.bytes))
  }
}
