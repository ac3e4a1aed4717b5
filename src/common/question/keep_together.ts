/** A formula that can't be typeset may have many lines. */
export const togetherStyle = `
  .kept-together { white-space: nowrap; }
  .kept-together [data-qor-formula]:not(:has(svg, math)) { white-space: normal; }`

/** A factor, a sign, a bracket or the letter of an option. */
const before = /[-+＋－−±\w.．、（([［]{1,6}$/
const behind = /^[，。．、；：！？）,.;:!?)\]］]+/

/** Browsers end a line on either side of a formula, even before a comma. */
export function keepTogether(formula: Element): void {
  let whole = formula
  while (
    !whole.previousSibling &&
    !whole.nextSibling &&
    whole.parentElement?.matches('span, b, sup')
  ) {
    whole = whole.parentElement
  }
  const former = textOf(whole.previousSibling, 'lastChild')
  const next = textOf(whole.nextSibling, 'firstChild')
  const start = former?.data.search(before) ?? -1
  const [marks] = behind.exec(next?.data ?? '') ?? []
  const together = formula.ownerDocument.createElement('span')
  together.className = 'kept-together'
  whole.replaceWith(together)
  if (former && start >= 0) together.append(withStyle(former.splitText(start), together))
  together.append(whole)
  if (next && marks) {
    next.splitText(marks.length)
    together.append(withStyle(next, together))
  }
}

/** The letter of the right option is red. */
function withStyle(text: Text, { parentNode }: Element): Node {
  const span = text.parentNode?.cloneNode()
  if (!(span instanceof Element) || text.parentNode === parentNode) return text
  span.append(text)
  return span
}

/** Text programs put every few words into a `span`. */
function textOf(node: ChildNode | null, end: 'firstChild' | 'lastChild'): Text | undefined {
  if (node instanceof Text) return node
  const isPlain =
    node instanceof Element &&
    node.matches("span:not([class], [data-qor-formula], [style*='line'])")
  return isPlain ? textOf(node[end], end) : undefined
}
