/*
 * Writes the lines of questions and answers in the notation that a reader can show: HTML with TeX
 * or MathML, or plain text. Each form first has a line split into pieces, then descends into the
 * pieces nested in fractions, roots and scripts. A model answer is found by trying out a
 * question's own answers rather than being stored with it.
 */
import { Chance } from '../sheets/chance'
import type { Question } from '../sheets/paper'
import { textPieces, type TextPiece } from '../sheets/text_pieces'
import { total } from './worksheet'

/** The fullest of the answers that have neither a mistake nor a correction. */
export function modelAnswer(question: Question): string[] {
  // Both sorts are needed, and in this order. Sorting is stable, so among answers equal in points
  // and in number of lines the shorter text from the first sort stays ahead.
  const answers = Array.from({ length: 40 }, (_, at) => question.answer(new Chance(String(at))))
    .filter(({ mistake, lines }) => mistake === undefined && !lines.join().includes('~'))
    .toSorted((a, b) => a.lines.join().length - b.lines.join().length)
    .toSorted((a, b) => total(b.scores) - total(a.scores) || b.lines.length - a.lines.length)
  // If all forty tries have a mistake or a correction, the model answer has no lines.
  return answers[0]?.lines ?? []
}

/** All that the school has of a question. */
export function questionHtml({ prompt, figures = '' }: Question): string {
  return asHtml(prompt) + figures
}

/** Paragraphs of HTML, with fractions and roots as TeX. */
export function asHtml(lines: readonly string[], formula = asTex): string {
  const html = (piece: TextPiece) => {
    if (piece.kind === 'text') return piece.text
    // A raised piece outside a formula becomes ordinary superscript, so `formula` is not called
    // for it.
    return piece.kind === 'raised' ? `<sup>${tex(piece.inside)}</sup>` : formula(piece)
  }
  return lines.map((line) => `<p>${textPieces(line).map(html).join('')}</p>`).join('')
}

const asTex = (piece: TextPiece) => String.raw`\(${tex([piece])}\)`

/** For a web page, where no program typesets TeX. */
export const asMathml = (piece: TextPiece) => `<math>${mathml([piece])}</math>`

function mathml(pieces: readonly TextPiece[]): string {
  const one = (piece: TextPiece) => {
    if (piece.kind === 'text') return `<mtext>${piece.text.normalize('NFKC')}</mtext>`
    if (piece.kind === 'fraction')
      return `<mfrac>${mathml(piece.top)}${mathml(piece.bottom)}</mfrac>`
    if (piece.kind === 'root') return `<msqrt>${mathml(piece.inside)}</msqrt>`
    const script = piece.kind === 'raised' ? 'msup' : 'msub'
    // The empty row stands in for the base, which the element requires: the sign that the script
    // belongs to is in an earlier piece.
    return `<${script}><mrow></mrow>${mathml(piece.inside)}</${script}>`
  }
  // The row makes one element of however many pieces there are. A fraction needs this, because it
  // takes exactly two children.
  return `<mrow>${pieces.map(one).join('')}</mrow>`
}

function tex(pieces: readonly TextPiece[]): string {
  const signs = { root: String.raw`\sqrt`, raised: '^', lowered: '_', struck: String.raw`\cancel` }
  const one = (piece: TextPiece) => {
    if (piece.kind === 'text') return piece.text.normalize('NFKC')
    if (piece.kind === 'fraction')
      return String.raw`\dfrac{${tex(piece.top)}}{${tex(piece.bottom)}}`
    return `${signs[piece.kind]}{${tex(piece.inside)}}`
  }
  return pieces.map(one).join('')
}

/** For a document that knows no formulas. */
export function asPlainText(line: string): string {
  const plain = (pieces: readonly TextPiece[]): string => pieces.map(one).join('')
  // Brackets keep a sum together once the fraction bar or root sign is gone: x＋1 over 2 becomes
  // (x＋1)/2. Only the full-width plus and minus are looked for.
  const term = (pieces: readonly TextPiece[]) => plain(pieces).replace(/.*[＋－].*/, '($&)')
  const one = (piece: TextPiece): string => {
    if (piece.kind === 'text') return piece.text
    if (piece.kind === 'fraction') return `${term(piece.top)}/${term(piece.bottom)}`
    // The exponent's value is the position in this string, so it has to be a single digit: 2 picks
    // ².
    if (piece.kind === 'raised') return '⁰¹²³⁴⁵⁶⁷⁸⁹'.charAt(Number(plain(piece.inside)))
    return (piece.kind === 'root' ? '√' : '') + term(piece.inside)
  }
  return plain(textPieces(line))
}
