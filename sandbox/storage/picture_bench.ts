import { fileURLToPath } from 'node:url'
import { parentPort } from 'node:worker_threads'
import { GlobalFonts, loadImage } from '@napi-rs/canvas'
import { sheetPicture } from '../sheets/sheet_painter'
import { pictureOf, runSteps, whole } from './picture_steps'
import type { PictureJob, PictureReply } from './picture_workshop'

const handwriting = '@fontsource/long-cang/files/long-cang-chinese-simplified-400-normal.woff2'
GlobalFonts.registerFromPath(fileURLToPath(import.meta.resolve(handwriting)), 'Long Cang')

parentPort?.on('message', (job: PictureJob) => {
  void answer(job).then((reply) => parentPort?.postMessage(reply, []))
})

async function answer({ id, source, instruction }: PictureJob): Promise<PictureReply> {
  try {
    const isSheet = 'sheet' in source
    const picture = isSheet ? sheetPicture(source.sheet) : pictureOf(await loadImage(source.bytes))
    const result = instruction === '' ? whole(picture) : runSteps(picture, instruction)
    const isPng = !isSheet && source.type === 'image/png'
    return { id, bytes: await (isPng ? result.encode('png') : result.encode('jpeg', 82)) }
  } catch (error) {
    return { id, error: String(error) }
  }
}
