/*
 * Lays out and draws text with nested formulas on a canvas, while a subclass decides what a single
 * glyph and a stroke look like. A string is parsed into pieces that are drawn from left to right;
 * a formula measures itself first and then calls back into the same code for what it contains.
 * Measuring and drawing are separate and must agree: a factor changed in one has to change in the
 * other, or later text overlaps or leaves a gap.
 */
import type { SKRSContext2D } from '@napi-rs/canvas'
import { textPieces, type TextPiece } from './text_pieces'

type Point = readonly [x: number, y: number]

/** Writes lines of text with formulas. `y` is always the baseline. */
export abstract class Pen {
  protected readonly context: SKRSContext2D

  constructor(context: SKRSContext2D) {
    this.context = context
  }

  /** Returns where the text ends. */
  write(text: string, x: number, y: number, size: number): number {
    return this.pieces(textPieces(text), x, y, size)
  }

  width(text: string, size: number): number {
    return this.widthOf(textPieces(text), size)
  }

  /** Cuts a text into lines that fit, at blanks where there are any. */
  wrap(text: string, width: number, size: number): string[] {
    const lines = ['']
    // A run of printable ASCII signs and √ keeps together with one blank behind it, and other
    // characters stand alone, so that Chinese text can break between them: '2x＋4' gives '2x', '＋'
    // and '4'.
    for (const word of text.match(/[!-~√]+(?:\{[^}]*\})? ?|./gu) ?? []) {
      const line = lines.at(-1) ?? ''
      // A word wider than the whole line still gets a line, since nothing is moved on from an
      // empty one. An empty text gives one empty line.
      if (line !== '' && this.width(line + word, size) > width) lines.push(word)
      else lines[lines.length - 1] = line + word
    }
    return lines
  }

  protected abstract glyph(character: string, x: number, y: number, size: number): void
  protected abstract glyphWidth(character: string, size: number): number
  /** A line of the pen, for fractions and roots. */
  protected abstract stroke(points: readonly Point[], size: number): void

  private pieces(pieces: TextPiece[], x: number, y: number, size: number): number {
    return pieces.reduce((at, piece) => this.piece(piece, at, y, size), x)
  }

  private piece(piece: TextPiece, x: number, y: number, size: number): number {
    if (piece.kind === 'text') return this.text(piece.text, x, y, size)
    // Formulas need their right edge before they are drawn, for centring and for the length of
    // their strokes.
    const end = x + this.widthOf([piece], size)
    if (piece.kind === 'fraction') this.fraction(piece, x, end, y, size)
    else if (piece.kind === 'root') this.root(piece.inside, x, end, y, size)
    else if (piece.kind === 'struck') this.struck(piece.inside, x, end, y, size)
    else {
      // At size 100 a raised piece stands 36 above the baseline and a lowered one 14 below it,
      // both at size 60.
      const raise = piece.kind === 'raised' ? 0.36 : -0.14
      this.pieces(piece.inside, x, y - size * raise, size * 0.6)
    }
    return end
  }

  private text(text: string, x: number, y: number, size: number): number {
    let at = x
    for (const character of text) {
      if (character !== ' ') this.glyph(character, at, y, size)
      at += this.glyphWidth(character, size)
    }
    return at
  }

  private fraction(
    { top, bottom }: Extract<TextPiece, { kind: 'fraction' }>,
    x: number,
    end: number,
    y: number,
    size: number,
  ): void {
    const small = size * 0.72
    const middle = (x + end) / 2
    // At size 100 the bar lies 32 above the baseline; the top is written 48 above the baseline and
    // the bottom 34 below.
    const bar = y - size * 0.32
    this.pieces(top, middle - this.widthOf(top, small) / 2, bar - size * 0.16, small)
    this.pieces(bottom, middle - this.widthOf(bottom, small) / 2, bar + size * 0.66, small)
    this.stroke(
      [
        [x + size * 0.05, bar],
        [end - size * 0.05, bar],
      ],
      size,
    )
  }

  private root(inside: TextPiece[], x: number, end: number, y: number, size: number): void {
    this.pieces(inside, x + size * 0.48, y, size)
    this.stroke(
      [
        [x + size * 0.04, y - size * 0.3],
        [x + size * 0.16, y - size * 0.36],
        [x + size * 0.28, y + size * 0.04],
        [x + size * 0.46, y - size * 0.9],
        [end, y - size * 0.9],
      ],
      size,
    )
  }

  private struck(inside: TextPiece[], x: number, end: number, y: number, size: number): void {
    this.pieces(inside, x, y, size)
    this.stroke(
      [
        [x - size * 0.05, y - size * 0.2],
        [end, y - size * 0.45],
        [x + size * 0.1, y - size * 0.32],
        [end + size * 0.05, y - size * 0.22],
      ],
      size,
    )
  }

  private widthOf(pieces: TextPiece[], size: number): number {
    return pieces.reduce((sum, piece) => sum + this.pieceWidth(piece, size), 0)
  }

  private pieceWidth(piece: TextPiece, size: number): number {
    if (piece.kind === 'text') {
      return piece.text.split('').reduce((sum, one) => sum + this.glyphWidth(one, size), 0)
    }
    if (piece.kind === 'fraction') {
      const small = size * 0.72
      return (
        Math.max(this.widthOf(piece.top, small), this.widthOf(piece.bottom, small)) + size * 0.2
      )
    }
    // The inside starts 0.48 in, so 0.06 of the bar is left behind it.
    if (piece.kind === 'root') return this.widthOf(piece.inside, size) + size * 0.54
    if (piece.kind === 'struck') return this.widthOf(piece.inside, size)
    return this.widthOf(piece.inside, size * 0.6)
  }
}
