/*
 * Makes board images and points from plain numbers, without loading a picture.
 */
import type { Point } from '../board/board_geometry'
import { ZVBoardImageModel } from '../whiteboard/zv_board_image_model'

/** An image for tests that draw nothing. */
export function testImage(index = 0, width = 1000, height = 800): ZVBoardImageModel {
  // Only the two sizes exist; other properties read as undefined.
  const image = { naturalWidth: width, naturalHeight: height } as HTMLImageElement
  return new ZVBoardImageModel(image, index)
}

export function points(...pairs: [number, number][]): Point[] {
  return pairs.map(([x, y]) => ({ x, y }))
}
