import type { QorJsonMap } from '../../src/common/qor_json'
import { Chance } from './chance'
import { lineHeight, padding, promptHeight, type Answer, type Frame, type Question } from './paper'

type Point = [x: number, y: number]

interface ClickMark {
  imageIndex: number
  text: string
  x: number
  y: number
}

/** Plays a teacher who has marked an answer with the red pen: ticks, rings and lines. */
export class EarlierMarking {
  /** The pictures of the answer, as boxes on the sheets. */
  private readonly images: readonly Frame[]
  private readonly strokes: { imageIndex: number; type: 'LINE'; points: Point[] }[] = []
  private readonly clicks: ClickMark[] = []

  constructor(images: readonly Frame[]) {
    this.images = images
  }

  mark(question: Question, frames: readonly Frame[], { lines, scores, mistake }: Answer): void {
    const [first] = frames
    if (!first) return
    const isLong = question.space === 'composition'
    const line = (at: number) =>
      first.y +
      padding +
      (question.prompt.length + (isLong ? 1 : 0)) * promptHeight +
      at * lineHeight
    if (isLong)
      for (const frame of frames) this.draw(frame, underline(frame.x + 420, frame.y + 500))
    else if (mistake !== undefined) this.draw(first, ring(first.x + 330, line(mistake) + 50))
    const last = Math.min(lines.length, 6) - 1
    if (mistake !== last) this.draw(first, tick(first.x + 1250, line(last) + 40))
    for (const [sub, score] of scores.entries()) {
      if (score > 0) this.click(first, `+${score}`, first.x + 1600, line(sub) + 40)
    }
  }

  /** The document that the answer's "markingDataUrl" names. */
  strokeFile(imageUrls: string[]): QorJsonMap {
    const sizes = this.images.map(({ w, h }) => ({ w, h }))
    return { histories: this.strokes, imageUrls, sizes }
  }

  /** One section for each picture. */
  clickInfo(): QorJsonMap {
    const sections = this.images.map((_, imgIndex) => ({
      imgIndex,
      scores: this.clicks
        .filter(({ imageIndex }) => imageIndex === imgIndex)
        .map(({ text, x, y }, sub) => ({ sub, text, x, y })),
    }))
    return { sections }
  }

  private draw(frame: Frame, points: Point[]): void {
    const imageIndex = this.imageOf(frame)
    const image = this.images[imageIndex]
    if (!image) return
    const own = points.map(([x, y]): Point => [Math.trunc(x - image.x), Math.trunc(y - image.y)])
    this.strokes.push({ imageIndex, type: 'LINE', points: own })
  }

  private click(frame: Frame, text: string, x: number, y: number): void {
    const imageIndex = this.imageOf(frame)
    const image = this.images[imageIndex]
    if (image) this.clicks.push({ imageIndex, text, x: x - image.x, y: y - image.y })
  }

  private imageOf({ page }: Frame): number {
    return this.images.findIndex((image) => image.page === page)
  }
}

function tick(x: number, y: number): Point[] {
  return [
    ...between([x, y], [x + 40, y + 52], 5),
    ...between([x + 40, y + 52], [x + 170, y - 74], 10),
  ]
}

function underline(x: number, y: number): Point[] {
  return between([x, y], [x + 900, y], 45).map(([x, y], at): Point => [x, y + 9 * Math.sin(at)])
}

/** A hand never closes a ring exactly. */
function ring(x: number, y: number): Point[] {
  return Array.from({ length: 34 }, (_, at): Point => {
    const angle = -2.2 + (at / 31) * 2 * Math.PI
    return [x + (250 + at) * Math.cos(angle), y + (58 + at / 3) * Math.sin(angle)]
  })
}

function between([x, y]: Point, [toX, toY]: Point, steps: number): Point[] {
  const chance = new Chance(`${x} ${y}`)
  return Array.from({ length: steps }, (_, at): Point => {
    const part = at / (steps - 1)
    const shake = chance.between(-2, 2)
    return [x + (toX - x) * part + shake, y + (toY - y) * part + shake]
  })
}
