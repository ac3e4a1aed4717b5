/*
 * Draws a note board on canvases of its own and encodes the result as PNG bytes. The layers go on
 * from the bottom: paper and pictures, then ink, then the selected pictures. All sheets share the
 * logical coordinates of the board, so the layer painters need to know nothing of the pixel ratio,
 * and the zoom of the view plays no part.
 */
import { contextOf } from '../../board/board_canvas'
import type { Size } from '../../board/board_geometry'
import type { QorBackgroundImgController } from '../images/qor_background_img_controller'
import { imageInset, type QNSBImageModel } from '../images/qnsb_image_model'
import type { QorStuNoteBoardFrame } from '../qor_stu_note_board_frame'
import type { QNSBPathModel } from '../strokes/qnsb_path_model'
import { cssColor } from '../strokes/qor_snb_paint'
import { QorSNBBrush } from './qor_painter'
import { paperLineColor, paperPath, type QorSNBPaperType } from './qor_snb_paper_painter'

export interface BoardContent {
  readonly boardColor: number
  readonly paperType: QorSNBPaperType
  readonly background: QorBackgroundImgController
  readonly insertedImages: readonly QNSBImageModel[]
  getTracesData(): readonly QNSBPathModel[]
}

/** The whole board as a PNG, as fine as the screen, without the handles and the menu of a picture. */
export async function takeScreenshot(
  content: BoardContent,
  frame: QorStuNoteBoardFrame,
): Promise<Uint8Array> {
  const { board, pixelRatio } = frame
  // Without a formula there is nothing to wait for; a picture that cannot be decoded rejects the
  // whole screenshot.
  await content.background.formula?.pictureFor(board).decode()
  const context = sheetOf(board, pixelRatio)
  paintBelowInk(context, content, frame)
  // on a sheet of its own, a lasso clears nothing but ink
  const [ink, brush] = [sheetOf(board, pixelRatio), new QorSNBBrush()]
  for (const stroke of content.getTracesData()) brush.draw(ink, stroke)
  // The scale of `context` makes this pixel for pixel: at a ratio of 2, ink of 1600 by 1200 goes
  // into 800 by 600 logical units.
  context.drawImage(ink.canvas, 0, 0, board.width, board.height)
  paintAboveInk(context, content)
  const file = await new Promise<Blob | null>((resolve) => context.canvas.toBlob(resolve))
  if (!file) throw new Error('The board is too large for a picture.')
  return new Uint8Array(await file.arrayBuffer())
}

/** Paper, question, background and the inserted pictures that are not selected. */
export function paintBelowInk(
  context: CanvasRenderingContext2D,
  { boardColor, paperType, background, insertedImages }: BoardContent,
  { board, view }: QorStuNoteBoardFrame,
): void {
  context.fillStyle = cssColor(boardColor)
  context.fillRect(0, 0, board.width, board.height)
  context.strokeStyle = paperLineColor
  context.stroke(new Path2D(paperPath(paperType, board)))
  const question = background.formula?.pictureFor(board)
  // a film may begin before it has loaded
  if (question?.naturalWidth) context.drawImage(question, 0, 0, board.width, board.height)
  for (const { element, x, y, width, height } of background.placeOn(board, view)) {
    context.drawImage(element, x, y, width, height)
  }
  for (const image of insertedImages) if (!image.isSelected) drawInserted(context, image)
}

export function paintAboveInk(
  context: CanvasRenderingContext2D,
  { insertedImages }: Pick<BoardContent, 'insertedImages'>,
): void {
  for (const image of insertedImages) if (image.isSelected) drawInserted(context, image)
}

function sheetOf({ width, height }: Size, pixelRatio: number): CanvasRenderingContext2D {
  const canvas = document.createElement('canvas')
  // The size comes before the scale, because setting it resets the context. The scale uses the
  // rounded size, so that the board fills the sheet: 333 at 1.5 gives 500 pixels and a scale of
  // 500 / 333.
  canvas.width = Math.round(width * pixelRatio)
  canvas.height = Math.round(height * pixelRatio)
  const context = contextOf(canvas)
  context.scale(canvas.width / width, canvas.height / height)
  context.imageSmoothingQuality = 'high'
  return context
}

function drawInserted(context: CanvasRenderingContext2D, image: QNSBImageModel): void {
  const { width, height } = image.upright
  context.save()
  // The origin moves to the middle of the picture, so that it turns in place. After one quarter
  // turn, an upright 200 by 100 covers 100 by 200 around the same middle.
  context.translate(
    image.left + imageInset + image.width / 2,
    image.top + imageInset + image.height / 2,
  )
  context.rotate((image.quarterTurns * Math.PI) / 2)
  context.drawImage(image.element, -width / 2, -height / 2, width, height)
  context.restore()
}
