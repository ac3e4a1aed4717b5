/** A formula ends within its paragraph. */
const tex = String.raw`((?:(?!</)[^])+?)`

/** What is passed over comes first. A single "$" is a price. */
const pieces = new RegExp(
  [
    String.raw`<math\b[^]*?</math>`,
    String.raw`<[a-z][^<>]*>`,
    String.raw`\\\(${tex}\\\)`,
    String.raw`\\\[${tex}\\\]`,
    String.raw`\$\$${tex}\$\$`,
  ].join('|'),
  'gi',
)

/**
 * Replaces the TeX formulas of a piece of HTML. That is done before it is parsed, which would take
 * the "<b" of "a<b" for a tag.
 */
export function replaceFormulas(
  html: string,
  render: (tex: string, isOnOwnLine: boolean) => string,
): string {
  return html.replace(pieces, (piece, inline?: string, brackets?: string, dollars?: string) => {
    const formula = inline ?? brackets ?? dollars
    return formula === undefined ? piece : render(formula, inline === undefined)
  })
}
