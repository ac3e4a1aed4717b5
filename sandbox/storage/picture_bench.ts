/*
 * Answers picture jobs inside a worker thread. The source is loaded or drawn, changed by the
 * instruction and encoded, and the reply carries the job's id so that the workshop can settle the
 * matching promise.
 */
import { fileURLToPath } from 'node:url'
import { parentPort } from 'node:worker_threads'
import { GlobalFonts, loadImage } from '@napi-rs/canvas'
import { bookPicture } from '../sheets/book_painter'
import { sheetPicture } from '../sheets/sheet_painter'
import { pictureOf, runSteps, whole, type Picture } from './picture_steps'
import type { PictureJob, PictureReply, PictureSource } from './picture_workshop'

const handwriting = '@fontsource/long-cang/files/long-cang-chinese-simplified-400-normal.woff2'
GlobalFonts.registerFromPath(fileURLToPath(import.meta.resolve(handwriting)), 'Long Cang')

parentPort?.on('message', (job: PictureJob) => {
  void answer(job).then((reply) => parentPort?.postMessage(reply, []))
})

async function pictureFrom(source: PictureSource): Promise<Picture> {
  if ('bytes' in source) return pictureOf(await loadImage(source.bytes))
  return 'sheet' in source ? sheetPicture(source.sheet) : bookPicture(source.book)
}

async function answer({ id, source, instruction }: PictureJob): Promise<PictureReply> {
  try {
    const picture = await pictureFrom(source)
    const result = instruction === '' ? whole(picture) : runSteps(picture, instruction)
    // A stored file stays PNG only if its type says so, and a book page if it is a drawing; the
    // rest becomes JPEG.
    const isPng =
      'bytes' in source
        ? source.type === 'image/png'
        : 'book' in source && source.book.shape === 'drawing'
    // Awaited inside the try, so that a failed encoding also becomes an error reply.
    return { id, bytes: await (isPng ? result.encode('png') : result.encode('jpeg', 82)) }
  } catch (error) {
    return { id, error: String(error) }
  }
}
