import { fileURLToPath } from 'node:url'
import { parentPort } from 'node:worker_threads'
import { createCanvas, GlobalFonts, loadImage, type Canvas } from '@napi-rs/canvas'
import type { SheetPage } from '../sheets/sheet_page'
import { SheetPainter } from '../sheets/sheet_painter'
import { runSteps } from './picture_steps'
import type { PictureJob, PictureReply } from './picture_workshop'

const handwriting = '@fontsource/long-cang/files/long-cang-chinese-simplified-400-normal.woff2'
GlobalFonts.registerFromPath(fileURLToPath(import.meta.resolve(handwriting)), 'Long Cang')

/** A drawn sheet takes 35 MB, and several of its parts are asked for in a row. */
const keptSheets = 4
const sheets = new Map<string, Canvas>()

parentPort?.on('message', (job: PictureJob) => {
  void answer(job).then((reply) => parentPort?.postMessage(reply, []))
})

async function answer({ id, source, instruction }: PictureJob): Promise<PictureReply> {
  try {
    const picture = 'sheet' in source ? drawnSheet(source.sheet) : await decoded(source.bytes)
    const result = instruction === '' ? picture : runSteps(picture, instruction)
    const isPng = 'type' in source && source.type === 'image/png'
    return { id, bytes: await (isPng ? result.encode('png') : result.encode('jpeg', 82)) }
  } catch (error) {
    return { id, error: String(error) }
  }
}

function drawnSheet(sheet: SheetPage): Canvas {
  const key = JSON.stringify(sheet)
  const canvas = sheets.get(key) ?? new SheetPainter(sheet).paint()
  // the last one used stands at the end
  sheets.delete(key)
  sheets.set(key, canvas)
  const [oldest] = sheets.keys()
  if (oldest !== undefined && sheets.size > keptSheets) sheets.delete(oldest)
  return canvas
}

async function decoded(bytes: Uint8Array): Promise<Canvas> {
  const image = await loadImage(bytes)
  const canvas = createCanvas(image.width, image.height)
  canvas.getContext('2d').drawImage(image, 0, 0)
  return canvas
}
