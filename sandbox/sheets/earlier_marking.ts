/*
 * Works out the strokes and score labels with which a teacher has marked answers, as data instead
 * of pixels. `mark` takes one answer at a time, places its signs by the answer's frame on the
 * sheet, and moves them into the coordinates of the picture that shows this page. `strokeFile` and
 * `clickInfo` then hand out what has gathered, so they come after the marking.
 */
import type { QorJsonMap } from '../../src/json/qor_json'
import { Chance } from './chance'
import { lineHeight, padding, promptHeight, type Answer, type Frame, type Question } from './paper'

type Point = [x: number, y: number]

interface ClickMark {
  /** The scoring item. */
  sub: number
  text: string
  x: number
  y: number
}

/** Plays a teacher who has marked an answer with the red pen: ticks, rings and lines. */
export class EarlierMarking {
  /** The pictures of the answer, as boxes on the sheets. */
  private readonly images: readonly Frame[]
  private readonly strokes: { imageIndex: number; type: 'LINE'; points: Point[] }[] = []
  private readonly clicks: (ClickMark & { imageIndex: number })[] = []

  constructor(images: readonly Frame[]) {
    this.images = images
  }

  mark(question: Question, frames: readonly Frame[], { lines, scores, mistake }: Answer): void {
    const [first] = frames
    if (!first) return
    const { x } = first
    const isFree = typeof question.space === 'object'
    // an answer on a line of its own begins below the prompt
    const isBelow = isFree || question.space === 'line'
    const top = first.y + padding + (isBelow ? question.prompt.length * promptHeight : 0)
    const middleOf = (line: number) => top + line * lineHeight + 48
    if (question.space === 'composition') {
      for (const frame of frames) this.draw(frame, underline(frame.x + 420, frame.y + 500))
    } else if (mistake === undefined) {
      // By the last line, but no lower than the sixth: nine lines give 5, counted from 0.
      this.draw(first, tick(x + 1400, middleOf(Math.min(lines.length, 6) - 1)))
    } else {
      // Only a free answer has a ring at the line of its mistake; the others are struck through at
      // the first line.
      this.draw(first, isFree ? ring(x + 330, middleOf(mistake)) : slash(x + 1480, middleOf(0)))
    }
    for (const [sub, score] of scores.entries()) {
      // A score of 0 leaves no label. The labels stand one line apart, in the order of the scoring
      // items.
      if (score > 0) this.click(first, { sub, text: `+${score}`, x: x + 1750, y: middleOf(sub) })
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
        .map(({ sub, text, x, y }) => ({ sub, text, x, y })),
    }))
    return { sections }
  }

  private draw(frame: Frame, points: Point[]): void {
    const imageIndex = this.imageOf(frame)
    const image = this.images[imageIndex]
    if (!image) return
    // From sheet to picture: on a picture that begins at x 100 and is 1200 wide, 1500 becomes 1400
    // and is held at 1199.
    const own = points.map(([x, y]): Point => [
      within(x - image.x, image.w),
      within(y - image.y, image.h),
    ])
    this.strokes.push({ imageIndex, type: 'LINE', points: own })
  }

  private click(frame: Frame, mark: ClickMark): void {
    const imageIndex = this.imageOf(frame)
    const image = this.images[imageIndex]
    if (image) this.clicks.push({ ...mark, imageIndex, x: mark.x - image.x, y: mark.y - image.y })
  }

  private imageOf({ page }: Frame): number {
    // -1 if no picture shows the page; both callers then find no image and leave the mark out.
    return this.images.findIndex((image) => image.page === page)
  }
}

export function tick(x: number, y: number): Point[] {
  return [
    ...between([x, y], [x + 40, y + 52], 5),
    ...between([x + 40, y + 52], [x + 170, y - 74], 10),
  ]
}

function slash(x: number, y: number): Point[] {
  return between([x + 60, y - 60], [x - 50, y + 40], 12)
}

function underline(x: number, y: number): Point[] {
  return between([x, y], [x + 900, y], 45).map(([x, y], at): Point => [x, y + 9 * Math.sin(at)])
}

/** A stroke ends at the edge of its picture. */
function within(at: number, length: number): number {
  return Math.trunc(Math.min(Math.max(at, 0), length - 1))
}

/** A hand never closes a ring exactly. */
export function ring(x: number, y: number): Point[] {
  return Array.from({ length: 34 }, (_, at): Point => {
    // 34 points at 31 to the turn go a little past the start, while the radius grows from 250 to
    // 283, so the ends miss each other.
    const angle = -2.2 + (at / 31) * 2 * Math.PI
    return [x + (250 + at) * Math.cos(angle), y + (58 + at / 3) * Math.sin(angle)]
  })
}

function between([x, y]: Point, [toX, toY]: Point, steps: number): Point[] {
  // Seeded by the start, so a stroke from the same place shakes alike each time. `steps` must be
  // at least 2, as one step would divide 0 by 0 below.
  const chance = new Chance(`${x} ${y}`)
  return Array.from({ length: steps }, (_, at): Point => {
    const part = at / (steps - 1)
    const shake = chance.between(-2, 2)
    return [x + (toX - x) * part + shake, y + (toY - y) * part + shake]
  })
}
