/*
 * Builds a fixed table of sample answers, keyed by the names that the page offers for choice. Page
 * addresses are put together from sheet numbers; earlier strokes are generated as JSON and wrapped
 * in object URLs while the module loads, so they can be fetched like a file from a server. The
 * strokes are computed from their index alone, without chance, so each load of the page gives the
 * same drawing.
 */
import type { QorJsonMap } from '../../src/json/qor_json'

interface BoardAnswer {
  imageUrls: string[]
  traceUrl?: string
  clickInfo?: QorJsonMap
}

const sheet = (number: number) => `/board/sheets/${number}.jpg`

/** An earlier marking: ticks, crosses and circles all over the pages. */
function strokeFile(pages: number, strokes: number): string {
  // Strokes are dealt out to the pages in turn: with two pages, index 6 lands on page 0 and index
  // 7 on page 1.
  const histories = Array.from({ length: strokes }, (_, index) => ({
    imageIndex: index % pages,
    type: 'LINE',
    points: stroke(index),
  }))
  return URL.createObjectURL(new Blob([JSON.stringify({ histories })]))
}

function stroke(index: number): [number, number][] {
  // The remainders scatter the starts over a page: index 0 begins at (250, 300), index 1 at (629,
  // 917), index 6 at (624, 1102).
  const [x, y] = [250 + ((index * 379) % 1900), 300 + ((index * 617) % 2900)]
  return Array.from({ length: 30 }, (_, step) => [
    Math.round(x + 60 * Math.sin(step / (4 + (index % 5)))),
    Math.round(y + step * 3 + 40 * Math.cos(step / 5)),
  ])
}

const marks = (texts: string[]) => ({
  imgIndex: 0,
  scores: texts.map((text, index) => ({ sub: index, text, x: 600 + 400 * index, y: 700 })),
})

/** What the trial page can put on the board. */
export const answers: Record<string, BoardAnswer> = {
  'one page': { imageUrls: [sheet(1)] },
  'two pages': { imageUrls: [sheet(2), sheet(3)] },
  'five pages': { imageUrls: [4, 5, 6, 7, 8].map(sheet) },
  'earlier strokes': { imageUrls: [sheet(4), sheet(5)], traceUrl: strokeFile(2, 40) },
  '1000 strokes': { imageUrls: [sheet(4), sheet(5)], traceUrl: strokeFile(2, 1000) },
  '5000 strokes': { imageUrls: [sheet(4), sheet(5)], traceUrl: strokeFile(2, 5000) },
  'click marks': { imageUrls: [sheet(6)], clickInfo: { sections: [marks(['+2', '+0.5'])] } },
  'missing page': { imageUrls: [sheet(1), sheet(99)] },
}
