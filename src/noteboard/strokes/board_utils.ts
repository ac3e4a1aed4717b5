import type { Point } from '../../board/board_geometry'

/** The compact texts of a stroke. */
export class BoardUtils {
  /** Each point in ten-thousandths of the board's size. Those beside the board are left out. */
  static savePositionDataToString(points: readonly Point[], width: number, height: number): string {
    return points
      .map(({ x, y }) => [x / width, y / height].map((part) => Number(part.toFixed(4))))
      .filter((parts) => parts.every((part) => part >= 0 && part <= 1))
      .map((parts) => `${parts.map(fourDigits).join('')};`)
      .join('')
  }

  /** Without leading zeros, so a colour without alpha comes back opaque. */
  static colorToHex(color: number): string {
    return (color >>> 0).toString(16).toUpperCase()
  }
}

function fourDigits(part: number): string {
  return String(Math.round(part * 10000)).padStart(4, '0')
}
