/*
 * Turns a paper type and a board size into SVG path text: the closed frame, then rows, then
 * columns.
 */
import type { Size } from '../../board/board_geometry'

const papers = {
  none: undefined,
  longPaddingLine: { spacing: 60, isGrid: false },
  shortPaddingLine: { spacing: 40, isGrid: false },
  longGridLine: { spacing: 60, isGrid: true },
  shortGridLine: { spacing: 40, isGrid: true },
}

export type QorSNBPaperType = keyof typeof papers

export const paperLineColor = '#c6c5b7'

/** The frame and the lines of a paper, as the text of a path. Ruled lines make bands of one height. */
export function paperPath(type: QorSNBPaperType, { width, height }: Size): string {
  const paper = papers[type]
  if (!paper) return ''
  const { spacing, isGrid } = paper
  // A board 130 high gets 2 stretched bands of 65; a grid keeps its squares, so 100 high gives
  // lines at 40 and 80.
  const bands = isGrid ? Math.ceil(height / spacing) : Math.floor(height / spacing)
  const rows = borders(bands, isGrid ? spacing : height / bands)
  const columns = isGrid ? borders(Math.ceil(width / spacing), spacing) : []
  return [
    `M0.5 0.5V${height - 0.5}H${width - 0.5}V0.5Z`,
    ...rows.map((y) => `M0 ${y}H${width}`),
    ...columns.map((x) => `M${x} 0V${height}`),
  ].join('')
}

function borders(bands: number, step: number): number[] {
  // Lines lie between bands. With 0 bands the length is -1, which `Array.from` takes as 0, so the
  // infinite step goes unused.
  return Array.from({ length: bands - 1 }, (_, index) => (index + 1) * step)
}
