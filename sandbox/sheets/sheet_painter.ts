/*
 * Turns a page of a student's answer sheet into a picture that is painted only when a piece of it
 * is cut out. Each cut paints the page anew on a canvas of its own: first the paper, then the
 * printed marks and head, then the boxes with their questions and handwriting. Print and
 * handwriting share one context, so colours and line styles have to be reset before printing goes
 * on. The seeds come from the student, the page and the place, so that separate cuts of a page
 * agree.
 */
import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas'
import type { Picture } from '../storage/picture_steps'
import { Chance } from './chance'
import { HandPen } from './hand_pen'
import {
  cropOf,
  lineHeight,
  padding,
  promptHeight,
  rowCount,
  rowHeight,
  sheetHeight,
  sheetWidth,
  squareColumns,
  squareSize,
  type Frame,
} from './paper'
import { PrintPen } from './print_pen'
import { layPaper } from './scanner_glass'
import type { SheetPage, SheetQuestion } from './sheet_page'

const ink = '#26262a'
const promptSize = 46
const handSize = 74
const left = 165
const rightChoices = 'BDACCBDA'
const right = sheetWidth - left

/** The scan of a page. Only the part that somebody wants to see is drawn. */
export function sheetPicture(sheet: SheetPage): Picture {
  const cut: Picture['cut'] = (x, y, w, h) => {
    const canvas = createCanvas(w, h)
    const context = canvas.getContext('2d')
    // Moves the wanted corner to the canvas origin; the painter keeps to sheet coordinates, and
    // what falls outside is clipped.
    context.translate(-x, -y)
    new SheetPainter(sheet, context).paint()
    return canvas
  }
  return { width: sheetWidth, height: sheetHeight, cut }
}

/** Prints the form of one page and fills it in, while it lies on the scanner. */
class SheetPainter {
  private readonly context: SKRSContext2D
  private readonly print: PrintPen
  private readonly sheet: SheetPage

  constructor(sheet: SheetPage, context: SKRSContext2D) {
    this.sheet = sheet
    this.context = context
    this.print = new PrintPen(context)
  }

  paint(): void {
    const { student, page } = this.sheet
    // Has to come first: it covers the whole sheet, and its shift and turn apply to all that
    // follows.
    layPaper(this.context, new Chance(`${student.number} ${page}`))
    this.usePrint()
    this.marks()
    if (this.sheet.page === 1) this.firstHead()
    else this.laterHead()
    for (const box of this.sheet.boxes) this.box(box)
  }

  /**
   * Needed before printing after other drawing: the dust leaves a grey fill, the pencil a grey
   * stroke. The line width isn't reset here, as frame sets its own.
   */
  private usePrint(): void {
    this.context.fillStyle = this.context.strokeStyle = ink
    this.context.lineCap = 'butt'
    this.context.lineJoin = 'miter'
  }

  /**
   * Student and place are passed apart: the first is the same for all fields, the second differs
   * from field to field.
   */
  private hand(place: string): HandPen {
    const { name, number } = this.sheet.student
    return new HandPen(this.context, name + number, `${this.sheet.page} ${place}`)
  }

  /** What the reading machine looks for: the corners, and the number of the page. */
  private marks(): void {
    const { context } = this
    for (const x of [80, sheetWidth - 140]) {
      for (const y of [90, sheetHeight - 130]) context.fillRect(x, y, 60, 36)
    }
    for (let bit = 0; bit < 4; bit++) {
      const x = 300 + bit * 80
      // The page number in binary, lowest bit on the left: page 5 fills the first and third box
      // and outlines the others. Four bits reach to page 15.
      if ((this.sheet.page >> bit) & 1) context.fillRect(x, 90, 48, 30)
      else this.frame({ x, y: 90, w: 48, h: 30 }, 3)
    }
    this.centred(`第 ${this.sheet.page} 页  共 ${this.sheet.pages} 页`, sheetHeight - 96, 36)
  }

  private firstHead(): void {
    const { school, title, student } = this.sheet
    this.print.weight = 'bold'
    this.centred(`${school}${title}`, 232, 68)
    this.centred('答 题 卡', 330, 60)
    // One print pen serves the whole page, so bold must not outlast the title.
    this.print.weight = 'normal'
    const fields = [
      ['姓名', student.name],
      ['班级', student.classorg],
      ['学号', student.number],
    ] as const
    for (const [at, [label, value]] of fields.entries()) {
      const y = 470 + at * 108
      this.usePrint()
      this.print.write(`${label}：`, left + 20, y, 50)
      this.context.fillRect(left + 160, y + 14, 700, 3)
      this.hand(label).write(value, left + 200, y, 72)
    }
    this.barcode(1240, 400)
    this.notes()
    this.choices()
  }

  private laterHead(): void {
    const { school, title, student } = this.sheet
    this.print.write(`${school}${title}`, left, 210, 40)
    this.print.write('姓名：', left, 290, 40)
    this.context.fillRect(left + 120, 302, 380, 3)
    this.print.write('学号：', 760, 290, 40)
    this.context.fillRect(880, 302, 420, 3)
    this.hand('name').write(student.name, left + 150, 290, 62)
    this.hand('number').write(student.number, 910, 290, 62)
    this.usePrint()
    this.print.write('请在各题目的答题区域内作答，超出边框的答案无效', 1400, 290, 36)
  }

  private notes(): void {
    this.usePrint()
    const notes = [
      '1．选择题用2B铅笔填涂，修改时用橡皮擦净．',
      '2．其他题用黑色签字笔作答，不得使用涂改液．',
    ]
    for (const [at, note] of notes.entries()) this.print.write(note, left + 20, 800 + at * 62, 38)
  }

  /** A label that somebody has stuck on by hand. */
  private barcode(x: number, y: number): void {
    const { context } = this
    const { name, number, classorg } = this.sheet.student
    this.frame({ x, y, w: right - x, h: 300 }, 3)
    // The label turns by itself; restore brings back the tilt of the sheet for what is printed
    // next.
    context.save()
    context.translate(x + 130, y + 40)
    context.rotate(new Chance(number).between(-0.03, 0.03))
    context.fillStyle = '#f6f6f6'
    context.fillRect(-30, -20, 860, 250)
    context.fillStyle = ink
    let at = 0
    for (const bar of barsOf(number)) {
      context.fillRect(at, 0, bar, 130)
      at += bar + 6
    }
    this.print.write(`${number}   ${name}   ${classorg}`, 0, 190, 42)
    context.restore()
  }

  private choices(): void {
    // A chance of its own keeps the choices the same whatever else is drawn on the page.
    const chance = new Chance(`${this.sheet.student.number} choices`)
    const top = 930
    this.frame({ x: left, y: top, w: right - left, h: 170 }, 4)
    for (let number = 1; number <= rightChoices.length; number++) {
      // Two rows of four: question 6 is the second in the second row, at x 165 + 50 + 520 = 735
      // and y 930 + 66 + 70 = 1066.
      const x = left + 50 + ((number - 1) % 4) * 520
      const y = top + 66 + Math.floor((number - 1) / 4) * 70
      this.usePrint()
      this.print.write(String(number), x, y, 40)
      // Within the loop this hides the sheet's right edge of the same name, as left does below.
      const right = rightChoices.charAt(number - 1)
      // Four of the seven entries are the right letter: three here and one among A to D.
      const chosen = chance.pick(right, right, right, 'A', 'B', 'C', 'D')
      for (const [at, letter] of ['A', 'B', 'C', 'D'].entries()) {
        const left = x + 70 + at * 100
        this.print.write(`[ ${letter} ]`, left, y, 34)
        if (letter === chosen) this.pencil(left - 2, y - 34, chance)
      }
    }
  }

  /**
   * Scribbles seven strokes to and fro as one path. It draws from the same chance as the choices,
   * so another number of strokes would change the answers that follow.
   */
  private pencil(x: number, y: number, chance: Chance): void {
    const { context } = this
    context.strokeStyle = 'rgba(60, 60, 66, 0.82)'
    context.lineWidth = 9
    context.beginPath()
    for (let line = 0; line < 7; line++) {
      context.lineTo(x + chance.between(0, 6), y + 4 + line * 5.5)
      context.lineTo(x + chance.between(62, 74), y + 6 + line * 5.5)
    }
    context.stroke()
  }

  private box(questions: SheetQuestion[]): void {
    const [first, last] = [questions[0]?.frame, questions.at(-1)?.frame]
    if (!first || !last) return
    this.usePrint()
    // Questions in a box lie directly below each other, so one frame from the top of the first to
    // the foot of the last holds them all.
    this.frame({ ...first, h: last.y + last.h - first.y }, 5)
    for (const question of questions) this.question(question)
  }

  private question(question: SheetQuestion): void {
    const { frame, heading, prompt, space, lines } = question
    const [x, y] = [frame.x + 36, frame.y + padding]
    this.usePrint()
    // Follows the end of the text: the first prompt line goes on behind the heading, later ones
    // are indented by 60, and a blank begins behind the last. Without a prompt, as on a
    // composition's second page, it stays behind the heading.
    let end = this.print.write(heading, x, y + 62, promptSize) + 12
    for (const [at, line] of prompt.entries()) {
      end = this.print.write(line, at === 0 ? end : x + 60, y + 62 + at * promptHeight, promptSize)
    }
    // A printed line takes the very frame that cropOf cuts out, so drawing and cutting can't drift
    // apart.
    if (space === 'composition') this.composition(frame, lines)
    else if (space === 'blank') this.blank(end + 10, y + 62, lines[0] ?? '')
    else if (space === 'line') this.line(cropOf(question, frame), lines[0] ?? '')
    else this.answer(frame, prompt.length, lines)
  }

  private blank(x: number, y: number, text: string): void {
    this.context.fillRect(x, y + 12, 620, 3)
    this.hand(`${x} ${y}`).write(text, x + 40, y - 2, handSize)
  }

  /** The student needs all of it, and the result stands at its very end. */
  private line({ x, y, w, h }: Frame, text: string): void {
    this.context.fillRect(x, y + h - 5, w, 3)
    const hand = this.hand(`${x} ${y}`)
    const room = w - 16
    // Shrinks but never enlarges: with 1784 pixels of room, a text 3568 wide at size 74 is written
    // at 37. A width of 0 gives Infinity, and 74 remains.
    const size = Math.min(handSize, (handSize * room) / hand.width(text, handSize))
    hand.write(text, x + w - 8 - hand.width(text, size), y + h - 22, size)
  }

  private answer(frame: Frame, promptLines: number, lines: string[]): void {
    const hand = this.hand(String(frame.y))
    const chance = new Chance(`${this.sheet.student.number} ${frame.y}`)
    const indent = chance.between(50, 150)
    const top = frame.y + padding + promptLines * promptHeight + 78
    // Lines after the first may start up to 40 further right; the 60 kept free here take that in.
    const width = frame.w - indent - 60
    const wrapped = lines.flatMap((line) => hand.wrap(line, width, handSize))
    for (const [at, line] of wrapped.entries()) {
      const x = frame.x + indent + (at === 0 ? 0 : chance.between(0, 40))
      hand.write(line, x, top + at * lineHeight, handSize)
    }
  }

  private composition(frame: Frame, rows: string[]): void {
    const x = frame.x + (frame.w - squareColumns * squareSize) / 2
    const top = frame.y + padding + promptHeight
    this.context.strokeStyle = '#8d8d92'
    // The same rowCount has decided how many rows of text belong to this page, so text and squares
    // match.
    for (let row = 0; row < rowCount(frame); row++) {
      for (let column = 0; column < squareColumns; column++) {
        const place = { x: x + column * squareSize, y: top + row * rowHeight }
        this.frame({ ...place, w: squareSize, h: squareSize }, 2)
      }
    }
    const hand = this.hand('composition')
    for (const [row, text] of rows.entries()) {
      for (const [column, character] of text.split('').entries()) {
        // A row may hold up to two closing marks beyond its 20 squares; columns 20 and 21 are held
        // at 19.38 and so share the last square.
        const at = x + Math.min(column, squareColumns - 0.62) * squareSize
        hand.write(character, at + 14, top + row * rowHeight + 80, 82)
      }
    }
  }

  private centred(text: string, y: number, size: number): void {
    this.print.write(text, (sheetWidth - this.print.width(text, size)) / 2, y, size)
  }

  private frame({ x, y, w, h }: Omit<Frame, 'page'>, lineWidth: number): void {
    this.context.lineWidth = lineWidth
    this.context.strokeRect(x, y, w, h)
  }
}

/** The widths of the bars: each digit has five, two of them wide. */
function barsOf(number: string): number[] {
  const digits = '00110 10001 01001 11000 00101 10100 01100 00011 10010 01010'.split(' ')
  // Each digit adds five bars between three at the start and three at the end, so two digits give
  // 16; a letter adds none.
  const code = number
    .split('')
    .map((digit) => digits[Number(digit)] ?? '')
    .join('')
  return `110${code}101`.split('').map((wide) => (wide === '1' ? 14 : 5))
}
