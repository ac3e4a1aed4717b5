/** A part of a scanned sheet, in pixels of the sheet. */
interface CropBox {
  x: number
  y: number
  w: number
  h: number
}

const edges = ['x', 'y', 'w', 'h'] as const

/**
 * The picture of an answer is the address of a whole sheet with the box to cut out:
 * "sheet.jpg?x-oss-process=image/crop,x_120,y_860,w_1500,h_420".
 */
export class MarkingUtils {
  /** Zeros when the address names no box. */
  static extractDimensions(url: string): { w: number; h: number } {
    const { w, h } = MarkingUtils.parseCropInfo(url) ?? { w: 0, h: 0 }
    return { w, h }
  }

  /** Half as wide again and a tenth higher, around the same centre. */
  static getOriginImgUrl(url: string): string {
    return changeBox(url, ({ x, y, w, h }) => {
      const [width, height] = [Math.trunc(w * 1.5), Math.trunc(h * 1.1)]
      return {
        x: Math.max(0, Math.trunc(x + w / 2 - width / 2)),
        y: Math.max(0, Math.trunc(y + h / 2 - height / 2)),
        w: width,
        h: height,
      }
    })
  }

  /** With a margin at the right, above and below that is measured by the width. */
  static getOriginImgUrlInExam(url: string): string {
    return changeBox(url, ({ x, y, w, h }) => {
      const [margin, above] = [Math.trunc(w * 0.1), Math.trunc(w * 0.05)]
      return { x, y: Math.max(0, y - above), w: w + margin, h: h + above + margin }
    })
  }

  static parseCropInfo(url: string): CropBox | undefined {
    const { instruction } = split(url)
    const read = (edge: string) => new RegExp(`${edge}_(\\d+)`).exec(instruction)?.[1]
    const [x, y, w, h] = edges.map(read)
    if (!x || !y || !w || !h) return undefined
    return { x: Number(x), y: Number(y), w: Number(w), h: Number(h) }
  }
}

/** Rewrites the four numbers of the box and nothing else. */
function changeBox(url: string, change: (box: CropBox) => CropBox): string {
  const box = MarkingUtils.parseCropInfo(url)
  if (!box) return url
  const { before, instruction, after } = split(url)
  const changed = change(box)
  const rewritten = edges.reduce(
    (text, edge) => text.replace(new RegExp(`${edge}_\\d+`), `${edge}_${changed[edge]}`),
    instruction,
  )
  return before + rewritten + after
}

/** An address without processing is an instruction as a whole: some carry the box in their path. */
function split(url: string) {
  const [match, before = '', instruction = ''] =
    /^([^#]*?[?&]x-oss-process=)([^&#]*)/.exec(url) ?? []
  return match === undefined
    ? { before: '', instruction: url, after: '' }
    : { before, instruction, after: url.slice(match.length) }
}
