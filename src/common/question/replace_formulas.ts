/** A formula ends within its paragraph. */
const tex = String.raw`((?:(?!</)[^])+?)`

/** A group, in which a dollar ends nothing, as in `\hbox{$…$}`. */
export const braces = Array.from({ length: 6 }).reduce<string>(
  (inner) => String.raw`\{(?:[^{}\\]|\\[^]|${inner})*\}`,
  String.raw`\{[^{}]*\}`,
)

const space = String.raw`(?:\s|&nbsp;)`
const chinese = String.raw`[\u3000-\u9fff\uff00-\uffef]`
const words = String.raw`(?:${chinese}|[a-z]{3,}\s+[a-z]{3,})`
const command = String.raw`(?:\\[a-z]|(?<!_)[_^](?:\{|${chinese}))`

/** In a spreadsheet, "$" keeps the row or the column of a cell: "=SUM($A$1:$B$3)". */
const cell = String.raw`\$[a-z]{1,2}\$?\d+(?=[-+*/:,)!&][^\s<$]*\$[a-z])`

/**
 * A single "$" can be a price: then a space stands just inside a dollar, a digit follows the second
 * one, or words without a command lie between. A space that ends a command belongs to it.
 */
const betweenDollars = [
  String.raw`(?<!\\)\$(?!\$|${space})`,
  String.raw`(?=[^$]*${command}|(?:(?!${words})[^$])*\$)`,
  String.raw`((?:(?!</)[^$\\{}]|\\[^]|${braces})+)`,
  String.raw`(?<!(?<!\\[a-z]*)${space})\$(?!\d)`,
].join('')

/** What is passed over comes first. */
const pieces = new RegExp(
  [
    String.raw`<(math|pre|code|style|textarea|script)\b[^]*?</\1>`,
    String.raw`<[a-z][^<>"]*(?:"[^"]*"[^<>"]*)*>`,
    String.raw`<[a-z][^<>]*>`,
    String.raw`\\\(${tex}\\\)`,
    String.raw`\\\[${tex}\\\]`,
    String.raw`\$\$${tex}\$\$`,
    String.raw`(\\begin\{([a-z]+\*?)\}(?:(?!</)[^])+?\\end\{\6\})`,
    cell,
    betweenDollars,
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
  return html.replace(pieces, (piece: string, _tag: string, ...found: (string | undefined)[]) => {
    const [inText, brackets, dollars, environment, , dollar] = found
    const formula = inText ?? dollar
    if (formula !== undefined) return render(formula, false)
    const onOwnLine = brackets ?? dollars ?? environment
    return onOwnLine === undefined ? piece : render(onOwnLine, true)
  })
}
