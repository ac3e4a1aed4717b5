import { schoolTime } from '../exams/school_time'
import { type Classorg, gradeClassName, type Student } from '../school/school'

/**
 * What a student hands in instead of a photo that is as wide as the page: an upright one of the whole
 * page, a long screenshot, or a drawing without a background.
 */
export type PictureShape = 'upright' | 'screenshot' | 'drawing'

/** Everything that is to be seen on the photo of one page of an exercise book. */
export interface BookPage {
  student: { id: string; name: string }
  classorg: string
  date: string
  /** Of the question: "3." or "4.(2)". */
  number: string
  /** The student copies the question. */
  prompt: readonly string[]
  lines: readonly string[]
  /** Clockwise from upright. */
  degrees: number
  isBlurred: boolean
  /** The file says how it is turned back, as a phone's camera does. */
  hasOrientation?: boolean
  shape?: PictureShape | undefined
  /** Squares on the upright photo, each by its upper left corner and its side. */
  frames?: readonly (readonly [x: number, y: number, side: number])[]
}

/** What a student writes at the top of the page. */
export function bookHeading(student: Student, classorg: Classorg, time: number) {
  return {
    student: { id: String(student.id), name: student.name },
    classorg: gradeClassName(classorg),
    date: schoolTime(time).slice(5, 10).replace('-', '.'),
  }
}

export const ruling = 92
export const firstRule = 230
/** About so many characters fill a line; a letter takes less than half the place of one. */
const lineLength = 22

/** Each with the rule on which the answer begins, where that isn't below the question. */
const shapes: Record<PictureShape, { width: number; height: number; answerAt?: number }> = {
  upright: { width: 1500, height: 2000 },
  screenshot: { width: 1080, height: 14_000, answerAt: 143 },
  drawing: { width: 1200, height: 1500, answerAt: 5 },
}

/** Where things stand on the upright photo. Most students photograph what is written, not the page. */
export class BookLayout {
  readonly width: number
  readonly height: number
  /** The rule on which the answer begins, from 0. */
  readonly firstAnswerRule: number

  constructor({ prompt, lines, shape }: BookPage) {
    const own = shape && shapes[shape]
    this.firstAnswerRule = own?.answerAt ?? 1 + rulesFor(prompt.join(''))
    const last = lines.reduce((rules, line) => rules + rulesFor(line), this.firstAnswerRule)
    this.width = own?.width ?? 1600
    this.height = own?.height ?? Math.max(760, firstRule + (last + 1) * ruling)
  }

  /** The baseline of a line of the answer. */
  answerLine(line: number): number {
    return firstRule + (this.firstAnswerRule + line) * ruling
  }
}

function rulesFor(text: string): number {
  // a formula takes about half the place of its spelling
  const letters = text.match(/[ -~＋－＝]/g)?.length ?? 0
  return Math.ceil((text.length - letters * 0.6) / lineLength)
}
