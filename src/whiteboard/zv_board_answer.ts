import type { QorJsonMap } from '../json/qor_json'
import { ZVBoardImageModel } from './zv_board_image_model'
import type { ZVBoardLineTrace } from './zv_board_line_trace'
import type { ZVBoardPictures } from './zv_board_pictures'
import { ZVClickInfo } from './zv_click_info'
import { ZVStrokeFile } from './zv_stroke_file'

export interface BoardRequest {
  readonly imageUrls: readonly string[]
  /** The strokes of an earlier marking. */
  readonly traceUrl?: string | undefined
  /** Its click marks. */
  readonly clickInfo?: QorJsonMap | undefined
}

export interface BoardAnswer {
  readonly images: readonly ZVBoardImageModel[]
  /** The strokes of the file in their order. */
  readonly traces: readonly ZVBoardLineTrace[]
  readonly isComplete: boolean
}

/** Loads an answer: its pictures one at a time, then what an earlier marking left on them. */
export async function loadAnswer(
  { imageUrls, traceUrl, clickInfo }: BoardRequest,
  pictures: ZVBoardPictures,
  signal: AbortSignal,
): Promise<BoardAnswer> {
  const strokeFile = traceUrl ? loadText(traceUrl, signal) : undefined
  const images: ZVBoardImageModel[] = []
  for (const [index, url] of imageUrls.entries()) {
    const picture = await pictures.take(url, signal)
    if (!picture) break
    images.push(new ZVBoardImageModel(picture, index))
  }
  const traces = strokeFile ? readTraces(await strokeFile, images) : []
  if (clickInfo) ZVClickInfo.read(clickInfo, images)
  const isComplete = images.length === imageUrls.length && traces !== undefined
  return { images, traces: traces ?? [], isComplete }
}

async function loadText(url: string, signal: AbortSignal): Promise<string | undefined> {
  try {
    const response = await fetch(url, { signal })
    return response.ok ? await response.text() : undefined
  } catch {
    return undefined
  }
}

function readTraces(text: string | undefined, images: readonly ZVBoardImageModel[]) {
  try {
    return text === undefined ? undefined : ZVStrokeFile.read(text, images)
  } catch {
    return undefined
  }
}
