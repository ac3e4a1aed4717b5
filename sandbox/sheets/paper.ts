import type { Chance } from './chance'

/** What a student wrote to a question. */
export interface Answer {
  /** Each on a line of its own, with formulas; a line of a composition is a paragraph. */
  lines: string[]
  /** What a careful teacher gives for it, item by item. */
  scores: number[]
  /** The line with the mistake. */
  mistake?: number | undefined
}

export interface Question {
  /** The printed number; one paper has it once. */
  seqName: string
  questionTypeCode: string
  /** The full marks of each scoring item. */
  itemScores: readonly number[]
  /** The lines printed above the answer. */
  prompt: readonly string[]
  /** What its author has put below the text, as HTML. The sheets don't print it. */
  figures?: string
  /**
   * The place for the answer: behind the prompt, on a printed line below it, on free lines, or on
   * squares over two pages.
   */
  space: 'blank' | 'line' | 'composition' | { lines: number }
  /** Draws one of the answers that students give. */
  answer: (chance: Chance) => Answer
}

export interface Paper {
  /** Part of the addresses of its sheets. */
  id: string
  title: string
  /** Questions in one printed box belong together and are marked as a group. */
  boxes: readonly (readonly Question[])[]
}

/** A part of a sheet, in its pixels. Pages count from 1. */
export interface Frame {
  page: number
  x: number
  y: number
  w: number
  h: number
}

export const sheetWidth = 2480
export const sheetHeight = 3508
export const promptHeight = 92
export const lineHeight = 106
export const squareSize = 106
export const squareColumns = 20
export const rowHeight = squareSize + 28

const left = 165
const width = sheetWidth - 2 * left
const bottom = 3330
const firstTop = 1130
const otherTop = 330
const boxGap = 30
/** Above and below the text of a question. */
export const padding = 26

/** Where each question stands on the sheets of a paper. */
export class PaperLayout {
  readonly frames = new Map<Question, Frame[]>()
  pages = 1
  private top = firstTop

  constructor(paper: Paper) {
    for (const box of paper.boxes) this.addBox(box)
  }

  private addBox(box: readonly Question[]): void {
    const [first] = box
    if (first?.space === 'composition') {
      this.addComposition(first)
      return
    }
    const height = box.reduce((sum, question) => sum + heightOf(question), 0)
    if (this.top + height > bottom) this.turnPage()
    for (const question of box) {
      this.frames.set(question, [this.take(heightOf(question))])
    }
    this.top += boxGap
  }

  private addComposition(question: Question): void {
    if (this.top > sheetHeight / 2) this.turnPage()
    const first = this.take(bottom - this.top)
    this.turnPage()
    this.frames.set(question, [first, this.take(bottom - this.top)])
  }

  private take(height: number): Frame {
    const frame = { page: this.pages, x: left, y: this.top, w: width, h: height }
    this.top += height
    return frame
  }

  private turnPage(): void {
    this.pages++
    this.top = otherTop
  }
}

/** The printed boxes stay visible around an answer. */
const margin = 14

/** What is cut out of the sheet for an answer. Of one on a printed line that is the line alone. */
export function cropOf({ space, prompt }: Pick<Question, 'space' | 'prompt'>, frame: Frame): Frame {
  const { page, x, y, w, h } = frame
  if (space !== 'line') {
    return { page, x: x - margin, y: y - margin, w: w + 2 * margin, h: h + 2 * margin }
  }
  const top = y + padding + prompt.length * promptHeight
  return { page, x: x + w - 1800 - margin, y: top, w: 1800, h: 90 }
}

/** How many rows of squares a composition has on one page. */
export function rowCount({ h }: Frame): number {
  return Math.floor((h - promptHeight - 2 * padding) / rowHeight)
}

function heightOf({ prompt, space }: Question): number {
  const lines = typeof space === 'object' ? space.lines : space === 'line' ? 1 : 0
  return prompt.length * promptHeight + lines * lineHeight + 2 * padding
}
