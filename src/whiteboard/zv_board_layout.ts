import { type Point, type Size, stackImages } from '../board/board_geometry'

/** How several images are laid side by side. */
export type ZVBoardImageAppendType = 'horizontal' | 'vertical'

/** How images larger than the view are fitted: as a whole, along their shorter side, in width. */
export type ZVBoardImageFixType = 'maxCofFirst' | 'minCofFirst' | 'portraitFirst'

/** How large the images are while they are not magnified, in logical pixels. */
export interface ZVBoardLayout {
  /** Image pixels for each logical pixel. Never below 1: small pictures are not blown up. */
  readonly cof: number
  /** The top left corner of each image, from that of them all. */
  readonly places: readonly Point[]
  /** Of them all. */
  readonly size: Size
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
  const widest = Math.max(1, ...images.map((image) => image.width))
  return {
    cof,
    places: corners.map(({ x, y }) => ({ x: x / cof, y: y / cof })),
    size: { width: width / cof, height: height / cof },
    maxScale: Math.max(usualMaxScale, cof * Math.min(1, view.width / widest)),
  }
}

function fit(across: number, down: number, fixType: ZVBoardImageFixType): number {
  const isLarger = across > 1 && down > 1
  if (isLarger && fixType === 'minCofFirst') return Math.min(across, down)
  if (isLarger && fixType === 'portraitFirst') return across
  return Math.max(1, across, down)
}
