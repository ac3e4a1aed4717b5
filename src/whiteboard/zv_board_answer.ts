import type { QorJsonMap } from '../json/qor_json'
import { ZVBoardImageModel } from './zv_board_image_model'
import type { ZVBoardLineTrace } from './zv_board_line_trace'
import { inTime, type ZVBoardPictures } from '../board/zv_board_pictures'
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
  /** The strokes of the file in their order. Undefined: it has failed, or a picture is missing. */
  readonly traces: readonly ZVBoardLineTrace[] | undefined
}

/** The pictures of an answer with what an earlier marking left on them. Undefined: one has failed. */
export async function loadAnswer(
  { imageUrls, traceUrl, clickInfo }: BoardRequest,
  pictures: ZVBoardPictures,
  signal: AbortSignal,
): Promise<BoardAnswer | undefined> {
  const strokeFile = traceUrl ? loadStrokeFile(traceUrl, signal) : undefined
  const loaded = await pictures.take(imageUrls, signal)
  if (!loaded) return undefined
  const images = loaded.map((picture, index) => new ZVBoardImageModel(picture, index))
  if (clickInfo) ZVClickInfo.read(clickInfo, images)
  if (pictures.missingAmong(imageUrls).length > 0) return { images, traces: undefined }
  return { images, traces: strokeFile ? readTraces(await strokeFile, images) : [] }
}

export function loadStrokeFile(url: string, signal: AbortSignal): Promise<string | undefined> {
  return inTime(signal, async (waiting) => {
    try {
      const response = await fetch(url, { signal: waiting })
      return response.ok ? await response.text() : undefined
    } catch {
      return undefined
    }
  })
}

/** Puts the strokes of the file on the images, in place of theirs. Undefined: it is no such file. */
export function readTraces(
  text: string | undefined,
  images: readonly ZVBoardImageModel[],
): ZVBoardLineTrace[] | undefined {
  for (const { lineTraces } of images) lineTraces.length = 0
  try {
    return text === undefined ? undefined : ZVStrokeFile.read(text, images)
  } catch {
    return undefined
  }
}
