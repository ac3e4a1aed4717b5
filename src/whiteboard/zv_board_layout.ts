import { type Point, type Size, stackImages } from '../board/board_geometry'

/** How several images are laid side by side. */
export type ZVBoardImageAppendType = 'horizontal' | 'vertical'

/** How images larger than the view are fitted: as a whole, along their shorter side, in width. */
export type ZVBoardImageFixType = 'maxCofFirst' | 'minCofFirst' | 'portraitFirst'

/** Where the images lie in the view while it is not magnified, in logical pixels. */
export interface ZVBoardLayout {
  /** Image pixels for each logical pixel. Never below 1: small pictures are not blown up. */
  readonly cof: number
  /** The top left corner of each image. */
  readonly places: readonly Point[]
  /** That of them all. As much is free at the other sides. */
  readonly corner: Point
  /** What can be moved: the images with the free space around them. */
  readonly content: Size
  /** How far the view may be moved beyond that. */
  readonly margin: Point
  /** Magnified so many times, each image is as wide as the view, or has the size of its own pixels. */
  readonly maxScale: number
}

/** So many times every answer can be magnified. */
export const usualMaxScale = 3

export function boardLayout(
  images: readonly Size[],
  view: Size,
  appendType: ZVBoardImageAppendType,
  fixType: ZVBoardImageFixType,
): ZVBoardLayout {
  const { width, height, corners } = stackImages(images, appendType)
  const cof = fit(width / view.width, height / view.height, fixType)
  const left = Math.max(0, (view.width - width / cof) / 2)
  const top = Math.max(0, (view.height - height / cof) / 2)
  const corner = { x: left, y: top }
  const widest = Math.max(1, ...images.map((image) => image.width))
  return {
    cof,
    places: corners.map(({ x, y }) => ({ x: left + x / cof, y: top + y / cof })),
    content: { width: width / cof + 2 * left, height: height / cof + 2 * top },
    corner,
    margin: fixType === 'maxCofFirst' ? { x: 0, y: 0 } : corner,
    maxScale: Math.max(usualMaxScale, cof * Math.min(1, view.width / widest)),
  }
}

function fit(across: number, down: number, fixType: ZVBoardImageFixType): number {
  const isLarger = across > 1 && down > 1
  if (isLarger && fixType === 'minCofFirst') return Math.min(across, down)
  if (isLarger && fixType === 'portraitFirst') return across
  return Math.max(1, across, down)
}
