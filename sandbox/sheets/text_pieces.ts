/**
 * Text with formulas: `{a|b}` is a fraction, `√{a}` a root, `^2` raises and `_1` lowers one
 * character, `~{a}` is struck out.
 */
export type TextPiece =
  | { kind: 'text'; text: string }
  | { kind: 'fraction'; top: TextPiece[]; bottom: TextPiece[] }
  | { kind: 'root' | 'struck' | 'raised' | 'lowered'; inside: TextPiece[] }

/**
 * A braced part cannot hold braces itself: in `√{{1|2}}` only the fraction matches and the rest
 * stays text. The `u` flag lets `.` take a whole code point after `^` or `_`.
 */
const formula =
  /\{(?<top>[^{}|]*)\|(?<bottom>[^{}]*)\}|√\{(?<root>[^{}]*)\}|~\{(?<struck>[^{}]*)\}|\^(?<raised>.)|_(?<lowered>.)/gu
const enclosing = ['root', 'struck', 'raised', 'lowered'] as const

export function textPieces(text: string): TextPiece[] {
  const pieces: TextPiece[] = []
  let end = 0
  for (const match of text.matchAll(formula)) {
    // Keeps the plain text between two formulas; `x^2` gives the text x, then a raised 2.
    if (match.index > end) pieces.push({ kind: 'text', text: text.slice(end, match.index) })
    pieces.push(pieceOf(match.groups ?? {}))
    end = match.index + match[0].length
  }
  if (end < text.length) pieces.push({ kind: 'text', text: text.slice(end) })
  return pieces
}

function pieceOf(groups: Record<string, string | undefined>): TextPiece {
  // Compares with undefined because an empty `√{}` captures '' and is still a root.
  const kind = enclosing.find((name) => groups[name] !== undefined)
  if (kind) return { kind, inside: textPieces(groups[kind] ?? '') }
  const { top = '', bottom = '' } = groups
  return { kind: 'fraction', top: textPieces(top), bottom: textPieces(bottom) }
}
