/*
 * Paints two kinds of picture for a book page: a practice app's screen full of sums with the
 * question below them, and a bare drawing of axes with handwritten lines. Both take the text from
 * the page and the place of the answer from the layout.
 */
import type { SKRSContext2D } from '@napi-rs/canvas'
import { firstRule, ruling, type BookLayout, type BookPage } from './book_page'
import { Chance } from './chance'
import { HandPen } from './hand_pen'
import { PrintPen } from './print_pen'

const left = 60
const printSize = 40

/** An evening's sums in a practice app, and the answer below them all. */
export function paintScreenshot(page: BookPage, layout: BookLayout, context: SKRSContext2D): void {
  const { student, date, number, prompt, lines } = page
  // Student and date are the seed, so a repainted picture shows the same sums.
  const chance = new Chance(`${student.id} ${date}`)
  context.fillStyle = '#eaf0f8'
  context.fillRect(0, 0, layout.width, layout.height)
  context.fillStyle = '#26262a'
  const pen = new PrintPen(context)
  const write = (text: string, rule: number, x = left) =>
    pen.write(text, x, firstRule + rule * ruling - 24, printSize)
  pen.write(`${date}　口算与笔记　${student.name}`, left, 120, 52)
  const asked = pen.wrap(`${number} ${prompt.join('')}`, layout.width - 2 * left, printSize)
  // The question ends right above the answer, and the sums fill what is left, two to a rule: with
  // firstAnswerRule 8 and a question of two lines, 12 sums stand on rules 0 to 5 and the question
  // on 6 and 7.
  const rules = layout.firstAnswerRule - asked.length
  for (let at = 0; at < 2 * rules; at++) {
    const [one, other] = [Math.round(chance.between(11, 99)), Math.round(chance.between(3, 29))]
    const x = at % 2 === 0 ? left : layout.width / 2
    write(`(${at + 1}) ${one}×${other}＝${one * other}`, Math.floor(at / 2), x)
  }
  for (const [at, text] of asked.entries()) write(text, rules + at)
  for (const [at, line] of lines.entries()) write(line, layout.firstAnswerRule + at)
}

/** Two axes with a line, and the answer: black, on nothing. */
export function paintDrawing(page: BookPage, layout: BookLayout, context: SKRSContext2D): void {
  const hand = new HandPen(context, page.student.id, page.number)
  context.fillStyle = context.strokeStyle = '#000'
  context.lineWidth = 5
  context.beginPath()
  // Each row is one stroke: the level axis, the upright one and the line falling to the right.
  for (const [x, y, toX, toY] of [
    [200, 480, 900, 480],
    [400, 580, 400, 60],
    [280, 90, 840, 510],
  ] as const) {
    context.moveTo(x, y)
    context.lineTo(toX, toY)
  }
  context.stroke()
  for (const [text, x, y] of [
    ['O', 345, 535],
    ['A', 430, 170],
    ['B', 800, 450],
    ['x', 910, 500],
    ['y', 345, 90],
  ] as const) {
    hand.write(text, x, y, 58)
  }
  for (const [at, line] of page.lines.entries())
    hand.write(line, 80, layout.answerLine(at) - 16, 54)
}
