/**
 * Turns a formula laid out with table cells, border lines and raised or lowered text into a MathML
 * string. readTable takes off the brackets at the sides, then readRows and readStack tell roots,
 * fractions, arrows and sums apart by the number of boxes and their lines. read goes down into a
 * box through linesOf and partsOf, which comes back to readTable for a table within, until
 * tokensOf escapes and wraps the text. The elements are left as they were, except that
 * readBesideRoot takes the order out of a root's sign.
 */
export const isLine = (style: string) => style !== '' && style !== 'none' && style !== 'hidden'
export const hasLineAbove = (box?: HTMLElement) => isLine(box?.style.borderTopStyle ?? '')
const hasLineBelow = (box?: HTMLElement) => isLine(box?.style.borderBottomStyle ?? '')
export const hasLine = (box: HTMLElement) => hasLineAbove(box) || hasLineBelow(box)

/** Without the wide signs of Chinese keyboards. Their commas belong to words. */
const usual = (text: string) =>
  text
    .replace(/(?![！，：；？])[！-～]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
    .replace(/[⎧⎨⎪⎩]/g, '{')
    .replace(/Σ/g, '∑')
/**
 * A brace drawn in the pieces "⎧⎨⎩" becomes "{{{" here, which signIn then takes for one "{".
 */
const textOf = (box?: HTMLElement) => usual(box?.textContent ?? '').replace(/\s/g, '')

/** The one sign that a box holds, which may be of several parts. */
const signIn = (box?: HTMLElement) => /^([^\p{L}\p{N}])\1*$/u.exec(textOf(box))?.[1] ?? ''
const isBracket = (box?: HTMLElement) => /[()[\]{}|‖]/.test(signIn(box))

const row = (...parts: string[]) => `<mrow>${parts.join('')}</mrow>`
const growing = (sign: string) => `<mo stretchy="true">${sign}</mo>`

function grid(rows: HTMLElement[][]): string {
  const cells = rows.map((boxes) => boxes.map((box) => `<mtd>${read(box)}</mtd>`).join(''))
  return `<mtable columnalign="left">${cells.map((each) => `<mtr>${each}</mtr>`).join('')}</mtable>`
}

/** A formula that is built of tables, as MathML. Brackets at its sides grow with what stands between them. */
export function readTable(table: HTMLTableElement): string {
  const rows = Array.from(table.rows, ({ cells }) => [...cells])
  const [first = []] = rows
  // A side cell counts as an end only if it reaches down all rows and isn't the only cell of the
  // first row.
  const ends = [first.at(0), first.at(-1)].map((cell) =>
    cell && first.length > 1 && cell.rowSpan >= rows.length ? cell : undefined,
  )
  const [left = '', right = ''] = ends.map((end) => (isBracket(end) ? growing(signIn(end)) : ''))
  if (left + right === '') return readRows(rows)
  // An end leaves the rows if it is empty or a bracket, which is drawn already; one with other
  // text stays part of the formula.
  const isBetween = (cell: HTMLTableCellElement) =>
    !ends.includes(cell) || (textOf(cell) !== '' && !isBracket(cell))
  const between = rows.map((cells) => cells.filter(isBetween))
  // Rows left without cells must go, since readRows decides by the number of rows and cells.
  return row(left, readRows(between.filter(({ length }) => length > 0)), right)
}

function readRows(rows: HTMLElement[][]): string {
  const [first = [], second = []] = rows
  const [left, right] = first
  // A table without rows comes here, too, and ends as an empty row.
  if (rows.every(({ length }) => length === 1)) return readStack(rows.flat())
  // The order of a root is the left cell, but MathML wants it behind what is under the root.
  if (rows.length === 2 && second.length === 1 && hasLineAbove(right)) {
    return `<mroot>${read(right)}${read(left)}</mroot>`
  }
  if (rows.length === 1 && first.slice(1).some(hasLineAbove))
    return row(...first.map(readBesideRoot))
  const isLetter = rows.length === 1 && first.length === 2 && textOf(left).length === 1
  const indices = isLetter && right ? linesOf(right) : []
  if (indices.length !== 2) return grid(rows)
  // The box has the upper index first, while MathML wants the lower one first: "x" beside the
  // lines "2" and "n" has n below and 2 above.
  return `<msubsup>${[left, ...indices.toReversed()].map(read).join('')}</msubsup>`
}

/**
 * The cell before a lined one is its root sign. It gives nothing itself, as the lined cell draws
 * both.
 */
function readBesideRoot(cell: HTMLElement, at: number, cells: HTMLElement[]): string {
  const [sign, next] = [cells[at - 1], cells[at + 1]]
  if (hasLineAbove(next)) return ''
  if (!sign || !hasLineAbove(cell)) return read(cell)
  // The order must leave the sign before its text is read, or it would be taken for a factor. What
  // remains beside "√" is one: "2√" before a lined "x" gives 2 and the root of x.
  const order = sign.querySelector<HTMLElement>('sup')
  order?.remove()
  const factor = tokensOf(textOf(sign).replace(/[√⎷]/g, ''))
  const root = order ? `<mroot>${read(cell)}${read(order)}</mroot>` : `<msqrt>${read(cell)}</msqrt>`
  return row(...factor, root)
}

const hasBounds = (box: HTMLElement) => /^(?:lim|max|min|[∑∏])$/.test(textOf(box))

/** Boxes that stand above each other. */
function readStack([upper, lower, ...more]: HTMLElement[]): string {
  if (!upper) return row()
  if (!lower) return hasLineAbove(upper) ? withMark(upper, '―') : read(upper)
  const [above, below] = [signIn(upper), signIn(lower)]
  // This comes before the test for lines, so an arrow or "=" in second place is never the lower
  // part of a fraction.
  if (/[→←↔⇀⇌⇄⇋=═―—]/.test(below)) return readArrow(below, upper, ...more)
  if (more.length === 0) {
    if (hasLineBelow(upper) || hasLineAbove(lower)) return readFraction(upper, lower)
    if (hasBounds(upper)) return `<munder>${read(upper)}${read(lower)}</munder>`
    if (above) return withMark(lower, above)
  }
  // Here "lower" is the middle box. With "n", "∑" and "i=1" from top to bottom, ∑ is the base, i=1
  // goes below and n above.
  if (more.length === 1 && hasBounds(lower))
    return `<munderover>${[lower, ...more, upper].map(read).join('')}</munderover>`
  return grid([upper, lower, ...more].map((box) => [box]))
}

function readFraction(upper: HTMLElement, lower: HTMLElement): string {
  const condition = upper.querySelector('td')
  // a text over a line of its own: with the fraction's, that is the "=" of a reaction
  if (condition && textOf(upper) === `${textOf(condition)}―`)
    return readArrow('=', condition, lower)
  return `<mfrac>${read(upper)}${read(lower)}</mfrac>`
}

function withMark(letters: HTMLElement, sign: string): string {
  // Keyboard signs become accents; others, such as "→", stay as they are.
  const mark = sign
    .replace(/[\^⌒⌢︵]/, '⏜')
    .replace(/[·.]/, '˙')
    .replace(/[―—]/, '¯')
  return `<mover>${read(letters)}${growing(mark)}</mover>`
}

/** It is as wide as its conditions. */
function readArrow(arrow: string, above: HTMLElement, below?: HTMLElement): string {
  const [over, under] = [above, below].map(
    (box) => `<mpadded width="+1em" lspace="0.5em">${read(box)}</mpadded>`,
  )
  // Without a third box, or with an empty one, nothing is put below the arrow.
  return textOf(below) === ''
    ? `<mover>${growing(arrow)}${over}</mover>`
    : `<munderover>${growing(arrow)}${under}${over}</munderover>`
}

/** The lines of a box, each as a box of its own. */
function linesOf(box: HTMLElement): HTMLElement[] {
  // Works on copies, so the box keeps its nodes. Neighbouring text and inline elements share one
  // `span`, and a `br`, `div` or `p` ends it: "a", `br`, "b" gives two lines, as the empty `br` is
  // dropped at the end.
  const lines: HTMLElement[] = []
  let isInText = false
  for (const node of box.childNodes) {
    const copy = node.cloneNode(true)
    const isBox = copy instanceof HTMLElement && copy.matches('br, div, p')
    if (isBox) lines.push(copy)
    else {
      if (!isInText) lines.push(box.ownerDocument.createElement('span'))
      lines.at(-1)?.append(copy)
    }
    isInText = !isBox
  }
  return lines.filter((line) => textOf(line) !== '')
}

function read(box?: HTMLElement): string {
  const lines = box ? linesOf(box) : []
  const [line] = lines
  if (lines.length > 1) return readStack(lines)
  // A single `div` or `p` may hold lines of its own, so it is opened again; inline content is read
  // part by part.
  return line?.matches('div, p') ? read(line) : row(...partsOf(line))
}

function partsOf(line?: HTMLElement): string[] {
  // An index takes the last part back off this list as its base. Numbers are one part, so "10"
  // with a raised "3" raises 10, not just its 0.
  const parts: string[] = []
  for (const node of line?.childNodes ?? []) {
    if (!(node instanceof HTMLElement)) parts.push(...tokensOf(usual(node.nodeValue ?? '')))
    else if (node instanceof HTMLTableElement) parts.push(readTable(node))
    else if (sideOf(node)) parts.push(withIndex(parts.pop(), node))
    else parts.push(inColour(node, read(node)))
  }
  return parts
}

/** As the answer in a blank. */
const inColour = ({ style: { color } }: HTMLElement, formula: string) =>
  color ? `<mstyle mathcolor="${color.replaceAll('"', '')}">${formula}</mstyle>` : formula

/** Whether a box is an index, and on which side. Styles and classes say "super" or "sub". */
export const sideOf = (box: Element) =>
  (['sup', 'sub'] as const).find((side) =>
    box.matches(
      `${side}, [style*="vertical-align:${side}"], [style*="vertical-align: ${side}"], [class*="script-${side}"]`,
    ),
  )

export function withIndex(base = row(), box: HTMLElement): string {
  // Only a lower index followed by an upper one is merged. The content of the `msub`, base and
  // index, is reused as it stands, and the upper index becomes the third child.
  const side = sideOf(box)
  // an ion has both
  const [, both] = side === 'sup' ? (/^<msub>(.*)<\/msub>$/.exec(base) ?? []) : []
  return both
    ? `<msubsup>${both}${read(box)}</msubsup>`
    : `<m${side}>${base}${read(box)}</m${side}>`
}

const isNumber = /^\d/
const isFunction = /^(?:sin|cos|tan|cot|log|ln|lg|lim)$/
const isName = /^[a-z\p{Script=Greek}∞∠∅⊙]/iu
const isOperator = /^[\p{Sm}\p{Ps}\p{Pe}*/·'′-]$/u

/** A wide space parts a value from its condition. */
const tokens =
  /\(\s+\)|\u3000\s*|\u00a0\s+|\d+(?:\.\d+)?%?|[a-z]{2,}(?:\s[a-z]{2,})*|[\p{Script=Han}！，：；？、。]+|_+|\S/giu

/** Several letters are one name. */
function tokensOf(text: string): string[] {
  return (text.match(tokens) ?? []).map((token) => {
    // "&" is replaced first, or the "&" of a fresh "&lt;" would be escaped again. The tests below
    // look at the token, because "&lt;" is no longer a single sign.
    const written = token
      .replace('&', '&amp;')
      .replace('<', '&lt;')
      .replace(/(?<=\()\s+/, '\u2003\u2003')
    if (isNumber.test(token)) return `<mn>${written}</mn>`
    // only a function has spaces around it
    if (isFunction.test(token)) return `<mi>${written}</mi>`
    if (isName.test(token)) return `<mi data-mjx-auto-op="false">${written}</mi>`
    return isOperator.test(token)
      ? `<mo stretchy="false" movablelimits="false">${written}</mo>`
      : `<mtext>${written}</mtext>`
  })
}
