/*
 * Writes text on a canvas in the hand of one student, on top of `Pen`. The writer alone seeds the
 * lasting traits, while writer and place together seed the small tremor of each sign, so writing
 * the same page again gives the same result. A character is drawn in the font, as strokes from a
 * table, or as two narrowed parts, and its width is reckoned without the tremor.
 */
import type { SKRSContext2D } from '@napi-rs/canvas'
import { Chance } from './chance'
import { Pen } from './pen'

/** Signs that the handwriting font lacks, as strokes in a square of one unit; y goes up. */
const signs: Record<string, { width: number; strokes: string }> = {
  '△': { width: 0.75, strokes: '.05,.02 .38,.68 .68,.05 .03,.03' },
  '∠': { width: 0.7, strokes: '.55,.6 .05,.05 .62,.04' },
  '⊥': { width: 0.75, strokes: '.35,.62 .36,.05;.05,.04 .68,.06' },
  '∥': { width: 0.45, strokes: '.2,.65 .1,.02;.38,.66 .28,.02' },
  '≌': { width: 0.75, strokes: '.06,.52 .2,.62 .42,.48 .62,.58;.08,.32 .62,.34;.08,.16 .62,.18' },
  '∵': { width: 0.6, strokes: '.1,.4 .12,.37;.4,.42 .42,.39;.26,.14 .28,.11' },
  '∴': { width: 0.6, strokes: '.25,.42 .27,.39;.08,.14 .1,.11;.42,.15 .44,.12' },
  '≠': { width: 0.7, strokes: '.06,.42 .6,.44;.06,.22 .6,.24;.48,.62 .2,.04' },
  '≥': { width: 0.65, strokes: '.08,.62 .54,.42 .1,.22;.1,.08 .54,.1' },
  '≤': { width: 0.65, strokes: '.54,.62 .08,.42 .52,.22;.08,.1 .52,.08' },
  '÷': { width: 0.7, strokes: '.06,.32 .6,.34;.33,.56 .35,.53;.33,.12 .35,.09' },
  '×': { width: 0.6, strokes: '.08,.5 .48,.12;.46,.52 .1,.1' },
  '＋': { width: 0.7, strokes: '.06,.32 .6,.34;.33,.58 .34,.06' },
  '－': { width: 0.7, strokes: '.08,.32 .6,.34' },
  '＝': { width: 0.7, strokes: '.06,.42 .6,.44;.08,.22 .6,.24' },
  π: { width: 0.6, strokes: '.04,.42 .56,.46;.2,.44 .14,.04;.4,.45 .4,.1 .5,.04' },
  '|': { width: 0.35, strokes: '.18,.78 .16,-.1' },
}

/** The font writes some characters in their old form; they are put together from two others. */
const joined: Record<string, string> = { 时: '日寸' }

/** One student's hand: its slope, size, ink and unrest are the same on every page. */
export class HandPen extends Pen {
  private readonly slope: number
  private readonly scale: number
  private readonly weight: number
  private readonly spacing: number
  private readonly unrest: number
  private readonly chance: Chance

  constructor(context: SKRSContext2D, writer: string, place: string) {
    super(context)
    const character = new Chance(writer)
    // The order of these draws is part of the hand: a new one in between would change all traits
    // below it.
    this.slope = character.between(-0.2, 0.08)
    this.scale = character.between(0.88, 1.06)
    this.weight = character.between(0.002, 0.02)
    this.spacing = character.between(-0.02, 0.07)
    this.unrest = character.between(0.4, 1.3)
    this.chance = new Chance(`${writer} ${place}`)
    const ink = Math.round(character.between(22, 62))
    // Sets the ink on the shared context, so a caller who wants another colour sets it after
    // constructing the pen.
    context.fillStyle = context.strokeStyle = `rgb(${ink}, ${ink + 2}, ${ink + 8})`
    context.lineCap = context.lineJoin = 'round'
  }

  protected override glyph(character: string, x: number, y: number, size: number): void {
    const { context, chance, unrest } = this
    const sign = signs[character]
    // At size 58, with a scale of 1 and an unrest of 1, this lies between 55.1 and 60.9.
    const own = size * this.scale * (1 + chance.between(-0.05, 0.05) * unrest)
    context.save()
    context.translate(x, y + chance.between(-0.035, 0.035) * size * unrest)
    context.rotate(chance.between(-0.04, 0.04) * unrest)
    // y goes down on a canvas, so a negative slope leans the top to the right: at -0.2, a point 40
    // up moves by 8.
    context.transform(1, 0, this.slope, 1, 0, 0)
    context.lineWidth = size * this.weight
    context.font = `${own}px "Long Cang"`
    if (sign) this.sign(sign.strokes, own)
    else for (const part of joined[character] ?? character) this.part(part, character, own)
    context.restore()
  }

  private part(part: string, character: string, size: number): void {
    const { context } = this
    if (part !== character) {
      // The scales multiply until `glyph` restores the context: the first part is 0.62 as wide,
      // the second 0.62 × 0.62, about 0.38.
      context.scale(0.62, 1)
      context.lineWidth += size * 0.02
    }
    context.fillText(part, 0, 0)
    // The outline over the filled sign makes it bolder by the writer's weight.
    context.strokeText(part, 0, 0)
    context.translate(size * 0.7, 0)
  }

  protected override glyphWidth(character: string, size: number): number {
    const sign = signs[character]
    // Without the random part that `glyph` adds, so that the same character measures the same each
    // time and measuring uses up no draws.
    const own = size * this.scale
    this.context.font = `${own}px "Long Cang"`
    // this font's blanks and colons are as wide as its characters
    const narrow = character === ' ' ? 0.5 : 1
    const width = sign ? sign.width * own : this.context.measureText(character).width * narrow
    return width + this.spacing * size
  }

  protected override stroke(points: readonly (readonly [number, number])[], size: number): void {
    const { context, chance } = this
    const shake = () => chance.between(-0.03, 0.03) * size * this.unrest
    context.beginPath()
    for (const [x, y] of points) context.lineTo(x + shake(), y + shake())
    context.lineWidth = size * (0.035 + this.weight)
    context.stroke()
  }

  private sign(strokes: string, size: number): void {
    for (const stroke of strokes.split(';')) {
      const points = stroke.split(' ').map((point) => {
        const [x = 0, y = 0] = point.split(',').map(Number)
        // Turns the table's upward y into the canvas's downward one: ".35,.62" at size 50 becomes
        // 17.5 and -31.
        return [x * size, -y * size] as const
      })
      this.stroke(points, size)
    }
  }
}
