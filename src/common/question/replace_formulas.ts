/** A formula ends within its paragraph. */
const tex = String.raw`((?:(?!</)[^])+?)`

/** Braces in which a dollar ends nothing, as in `\hbox{$…$}`. */
const braces = Array.from({ length: 6 }).reduce<string>(
  (inner) => String.raw`\{(?:[^{}\\]|\\[^]|${inner})*\}`,
  String.raw`\{[^{}]*\}`,
)

const space = String.raw`(?:\s|&nbsp;)`
const chinese = String.raw`[\u3000-\u9fff\uff00-\uffef]`

/**
 * A single "$" can be a price: then a space stands just inside a dollar, a digit follows the second
 * one, or Chinese text without a command lies between.
 */
const betweenDollars = [
  String.raw`(?<!\\)\$(?!\$|${space})`,
  String.raw`(?=[^$]*\\[a-z]|(?:(?!${chinese})[^$])*\$)`,
  String.raw`((?:(?!</)[^$\\{}]|\\[^]|${braces})+)`,
  String.raw`(?<!${space})\$(?!\d)`,
].join('')

/** What is passed over comes first. */
const pieces = new RegExp(
  [
    String.raw`<(math|pre|code|style|textarea)\b[^]*?</\1>`,
    String.raw`<[a-z][^<>]*>`,
    String.raw`\\\(${tex}\\\)`,
    String.raw`\\\[${tex}\\\]`,
    String.raw`\$\$${tex}\$\$`,
    String.raw`(\\begin\{([a-z]+\*?)\}(?:(?!</)[^])+?\\end\{\6\})`,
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
