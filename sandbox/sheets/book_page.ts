import { schoolTime } from '../exams/school_time'
import { type Classorg, gradeClassName, type Student } from '../school/school'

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

/** Where things stand on the upright photo. A student photographs what is written, not the page. */
export class BookLayout {
  readonly width = 1600
  readonly height: number
  /** The rule on which the answer begins, from 0. */
  readonly firstAnswerRule: number

  constructor({ prompt, lines }: BookPage) {
    this.firstAnswerRule = 1 + rulesFor(prompt.join(''))
    const last = lines.reduce((rules, line) => rules + rulesFor(line), this.firstAnswerRule)
    this.height = Math.max(760, firstRule + (last + 1) * ruling)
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
