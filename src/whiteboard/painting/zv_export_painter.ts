/*
 * Sizes one canvas to the stacked images, draws each image at its corner with its strokes on top,
 * and encodes the result as bytes. All drawing is done before the first wait, so strokes that
 * change later do not reach the picture.
 */
import { stackImages } from '../../board/board_geometry'
import type { ZVBoardImageModel } from '../zv_board_image_model'
import type { ZVBoardImageAppendType } from '../zv_board_layout'

interface DrawnBoard {
  images: readonly ZVBoardImageModel[]
  appendType: ZVBoardImageAppendType
  lineWidth: number
  lineColor: string
}

/** In pixels: no side of an exported picture is longer. */
const maxSide = 1300

/** Draws the images with their strokes into one picture. What no image covers stays transparent. */
export async function exportImage(board: DrawnBoard): Promise<Uint8Array | undefined> {
  const { images, appendType, lineWidth, lineColor } = board
  const { width, height, corners } = stackImages(images, appendType)
  // Shrinks but does not enlarge: a stack of 2000 by 2600 gets 0.5 and becomes 1000 by 1300.
  const scale = Math.min(1, maxSide / Math.max(width, height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.floor(width * scale)
  canvas.height = Math.floor(height * scale)
  const context = canvas.getContext('2d')
  if (!context || images.length === 0) return undefined
  context.imageSmoothingQuality = 'high'
  context.strokeStyle = lineColor
  // The transform scales the pen too, so dividing by the scale keeps the width in picture pixels:
  // at 0.5, 3 + 1 becomes 8 and is drawn 4 wide.
  context.lineWidth = (lineWidth + devicePixelRatio) / scale
  context.lineCap = context.lineJoin = 'round'
  for (const [index, { image, lineTraces }] of images.entries()) {
    const { x, y } = corners[index] ?? { x: 0, y: 0 }
    context.setTransform(scale, 0, 0, scale, x * scale, y * scale)
    context.drawImage(image, 0, 0)
    for (const { path } of lineTraces) context.stroke(path)
  }
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
  return file ? new Uint8Array(await file.arrayBuffer()) : undefined
}
