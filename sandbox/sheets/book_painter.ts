/*
 * Paints the photo that a student takes of a page, from the data in a `BookPage`. The layout sets
 * the size of the canvas, then one of three painters fills it, and the upright result is turned at
 * the end. The exercise book is built up from the desk to the light, and the order counts, since
 * each layer covers or tints those before it. Its slant, colours and lamp come from seeds made of
 * the page's data, so they are the same each time the page is painted.
 */
import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas'
import { pictureOf, runSteps, type Picture } from '../storage/picture_steps'
import { BookLayout, firstRule, ruling, type BookPage } from './book_page'
import { Chance } from './chance'
import { HandPen } from './hand_pen'
import { paintDrawing, paintScreenshot } from './phone_pictures'
import { PrintPen } from './print_pen'
import { grain } from './scanner_glass'

const handSize = 58
/** The fold of the book, the ruled part of the page, and its edges. */
const [fold, left, right, edge, top] = [90, 150, 1470, 1520, 56]

export function bookPicture(page: BookPage): Picture {
  const layout = new BookLayout(page)
  const canvas = createCanvas(layout.width, layout.height)
  const context = canvas.getContext('2d')
  if (page.shape === 'screenshot') paintScreenshot(page, layout, context)
  else if (page.shape === 'drawing') paintDrawing(page, layout, context)
  else new BookPainter(page, layout, context).paint()
  const upright = pictureOf(canvas)
  // Frames and layout count in upright coordinates, so the turning comes after all painting; with
  // 0 degrees the step is left out.
  return page.degrees ? pictureOf(runSteps(upright, `image/rotate,${page.degrees}`)) : upright
}

/** An open exercise book on a desk at home, under a lamp, seen from a phone held by hand. */
class BookPainter {
  private readonly page: BookPage
  private readonly layout: BookLayout
  private readonly context: SKRSContext2D
  /** A student's desk, book and pen are the same on every photo. */
  private readonly home: Chance
  private readonly moment: Chance
  /** Of the page, well below the photo. */
  private readonly bottom: number

  constructor(page: BookPage, layout: BookLayout, context: SKRSContext2D) {
    this.page = page
    this.layout = layout
    this.context = context
    this.home = new Chance(`${page.student.id} home`)
    this.moment = new Chance(`${page.student.id} ${page.number} ${page.date}`)
    // A slant of 0.022 lifts the corner of a page 1600 wide by about 18, so 150 to spare keeps the
    // desk from showing below.
    this.bottom = layout.height + 150
  }

  paint(): void {
    const { context, moment } = this
    const { width, height } = this.layout
    this.desk()
    context.save()
    context.translate(width / 2, height / 2)
    context.rotate(moment.between(-0.022, 0.022))
    // The turn is around the middle of the photo, but the shear grows from the top edge: at a
    // height of 2000 it shifts the bottom by up to 50.
    context.transform(1, 0, moment.between(-0.025, 0.025), 1, -width / 2, -height / 2)
    this.book()
    this.rules()
    this.handwriting()
    context.restore()
    // After `restore`, because frames are given in the photo's own coordinates and mustn't slant
    // with the book.
    this.frames()
    this.light()
    if (this.page.isBlurred) this.blur()
  }

  private desk(): void {
    const { context, home } = this
    const { width, height } = this.layout
    context.fillStyle = home.pick('#a9793f', '#6d4629', '#c9a877', '#5d7f96', '#b9b6ae', '#56705a')
    context.fillRect(0, 0, width, height)
    // The number of stripes depends on the height of the photo. Drawn from `home`, they would
    // shift its later draws, and the same student's paper and ink would change from photo to
    // photo.
    const wood = new Chance(this.page.student.id)
    for (let y = 0; y < height; y += wood.between(4, 16)) {
      context.fillStyle = `rgba(40, 20, 5, ${wood.between(0.02, 0.14)})`
      context.fillRect(0, y, width, wood.between(1, 5))
    }
  }

  /** The cover, the edges of the pages below, and the two open ones, which curve into the fold. */
  private book(): void {
    const { context, home, bottom } = this
    const paper = home.pick('#f6f3e8', '#f4f4f0', '#f5efdc', '#eff2ea')
    const leaves = [
      ['rgba(0, 0, 0, 0.12)', 26],
      ['rgba(0, 0, 0, 0.2)', 19],
      [home.pick('#b98f55', '#4f7fb0', '#7ba372'), 14],
      ['#d9d5c8', 8],
      ['#e8e5da', 4],
      [paper, 0],
    ] as const
    // From the outermost inwards: each leaf covers all of the one before but a rim. At the upper
    // right the shadow reaches 1546 and the paper 1520.
    for (const [colour, out] of leaves) {
      context.fillStyle = colour
      context.beginPath()
      context.moveTo(-100, top - out / 2)
      context.quadraticCurveTo(fold - 40, top - out / 2, fold, top + 16 - out)
      context.bezierCurveTo(
        fold + 120,
        top - 14 - out / 2,
        700,
        top - out / 2,
        edge + out,
        top - out / 2,
      )
      context.lineTo(edge + out + 10, bottom)
      context.lineTo(-100, bottom)
      context.fill()
    }
    const shade = context.createLinearGradient(fold - 110, 0, fold + 190, 0)
    // The gradient is 300 wide and starts 110 before the fold, so the darkest stop, 0.367, falls
    // on the fold itself.
    for (const [place, dark] of [
      [0, 0],
      [0.3, 0.14],
      [0.367, 0.45],
      [0.42, 0.16],
      [1, 0],
    ] as const) {
      shade.addColorStop(place, `rgba(50, 40, 25, ${dark})`)
    }
    context.fillStyle = shade
    context.fillRect(fold - 110, top + 6, 300, bottom)
  }

  private rules(): void {
    const { context } = this
    const colour = this.home.pick('#7fa3c4', '#86b097', '#9a9fa8')
    context.fillStyle = context.strokeStyle = colour
    const rule = (y: number, lineWidth: number) => {
      context.lineWidth = lineWidth
      context.beginPath()
      context.moveTo(-100, y)
      context.lineTo(fold - 50, y + 5)
      context.moveTo(left - 15, y + 7)
      context.bezierCurveTo(left + 120, y - 4, 700, y, right, y)
      context.stroke()
    }
    rule(firstRule - 8, 4)
    for (let y = firstRule; y < this.bottom; y += ruling) rule(y, 1.8)
    const print = new PrintPen(context)
    for (const [label, x] of [
      ['班级', 180],
      ['姓名', 700],
      ['日期', 1130],
    ] as const) {
      print.write(label, x, firstRule - 42, 34)
    }
  }

  private handwriting(): void {
    const { context, moment } = this
    const { student, classorg, date, number, prompt, lines } = this.page
    const hand = new HandPen(context, student.id, number)
    // Replaces the ink that the `HandPen` constructor has just set on the context, so it has to
    // come after it.
    context.fillStyle = context.strokeStyle = this.home.pick('#1d1f27', '#22252e', '#1f2f6e')
    for (const [text, x] of [
      [classorg.length > 8 ? classorg.slice(0, 7) : classorg, 270],
      [student.name, 790],
      [date, 1220],
    ] as const) {
      hand.write(text, x, firstRule - 36, handSize)
    }
    const onRules = (texts: readonly string[], indent: number, from: number) => {
      const rows = texts.flatMap((text) => hand.wrap(text, right - left - indent - 20, handSize))
      for (const [at, row] of rows.entries()) {
        const x = left + indent + moment.between(0, 22)
        hand.write(row, x, firstRule + (from + at) * ruling - 16, handSize)
      }
      return from + rows.length
    }
    const next = onRules([`${number} ${prompt.join('')}`], 20, 1)
    // The layout only estimates how many rules the question takes. If it says 3 and the question
    // has wrapped as far as rule 3, the answer begins on 4 instead of writing over it.
    onRules(lines, moment.between(60, 110), Math.max(next, this.layout.firstAnswerRule))
  }

  private frames(): void {
    const { context } = this
    context.strokeStyle = '#4a4f5c'
    context.lineWidth = 3
    for (const [x, y, side] of this.page.frames ?? []) context.strokeRect(x, y, side, side)
  }

  /** The lamp stands to one side, and the phone casts a shadow. */
  private light(): void {
    const { context, moment } = this
    const { width, height } = this.layout
    const [x, y] = [moment.between(0.2, 0.8) * width, moment.between(0, 0.4) * height]
    const tint = this.home.pick('70, 45, 10', '25, 30, 50', '45, 40, 30')
    const lamp = context.createRadialGradient(x, y, 150, x, y, width)
    lamp.addColorStop(0, `rgba(${tint}, 0.02)`)
    lamp.addColorStop(1, `rgba(${tint}, ${moment.between(0.25, 0.42)})`)
    const phone = moment.between(0.3, 1) * width
    const shadow = context.createRadialGradient(phone, height + 160, 330, phone, height + 160, 560)
    shadow.addColorStop(0, `rgba(20, 20, 30, ${moment.between(0.05, 0.2)})`)
    shadow.addColorStop(1, 'rgba(20, 20, 30, 0)')
    for (const fill of [lamp, shadow, context.createPattern(grain(), 'repeat') ?? '']) {
      context.fillStyle = fill
      context.fillRect(0, 0, width, height)
    }
  }

  /** The hand shook. */
  private blur(): void {
    const { context } = this
    // The canvas is drawn over itself, softened, and then once more, fainter and shifted by 7 and
    // 4, which gives a double edge. Filter and alpha stay set, so nothing may be painted after
    // this.
    context.filter = 'blur(3px)'
    context.drawImage(context.canvas, 0, 0)
    context.globalAlpha = 0.45
    context.drawImage(context.canvas, 7, 4)
  }
}
