import type { Formula, TypesetFormulas } from './formula_typesetter'
import { replaceFormulas } from './replace_formulas'

/** A name of our own: questions come with the attributes of many editors. */
const marked = '[data-qor-formula]'

/** A page that was saved with KaTeX's drawings has each formula twice. */
export const formulaPlaceStyle = `
  .katex-mathml + .katex-html { display: none; }
  ${marked}[data-qor-formula='line'] { display: block; width: fit-content; max-width: 100%; margin: 0.4em auto; }
  ${marked}::after { content: attr(data-after); }`

/** Gives each formula of a piece of HTML an element of its own. */
export function markFormulas(html: string): string {
  return replaceFormulas(withoutPrefix(html), (tex, isOnOwnLine) => {
    // editors write a formula's "<" now as it is, now as "&lt;"
    const text = tex.replace(/<br\s*\/?>/gi, ' ').replaceAll('<', '&lt;')
    return `<span data-qor-formula="${isOnOwnLine ? 'line' : 'text'}">${text}</span>`
  })
}

/** Word writes `<m:math>`. */
function withoutPrefix(html: string): string {
  return html.replace(/<(\w+):math\b[^]*?<\/\1:math>/gi, (math, prefix: string) =>
    math.replace(new RegExp(`(</?)${prefix}:`, 'gi'), '$1'),
  )
}

/** The formulas of a cleaned question, in their order. Until they are typeset, room is kept for them. */
export function findFormulas(question: HTMLElement): Formula[] {
  for (const fenced of question.querySelectorAll('mfenced')) spellOut(fenced)
  for (const math of question.querySelectorAll('math')) {
    const place = question.ownerDocument.createElement('span')
    const isOnOwnLine = math.getAttribute('display') === 'block'
    place.dataset['qorFormula'] = isOnOwnLine ? 'line' : 'text'
    // its place has the line, together with the punctuation
    if (isOnOwnLine) {
      math.removeAttribute('display')
      math.setAttribute('displaystyle', 'true')
    }
    math.replaceWith(place)
    place.append(math)
  }
  return Array.from(question.querySelectorAll<HTMLElement>(marked), (place) => {
    const isOnOwnLine = place.dataset['qorFormula'] === 'line'
    if (isOnOwnLine) takePunctuation(place)
    const math = place.querySelector('math')
    // the browser knows the names of all characters, and draws the formula itself until then
    if (math) return { format: 'MathML', source: math.outerHTML, isOnOwnLine }
    place.style.cssText = `display: ${isOnOwnLine ? 'block' : 'inline-block'}; ${roomFor(place.textContent)}`
    return { format: 'TeX', source: place.textContent, isOnOwnLine }
  })
}

/** A comma or a full stop would begin the next line. */
function takePunctuation(place: HTMLElement): void {
  const paragraph = place.closest('p, div, li, td, th, body') ?? place
  const texts = place.ownerDocument.createTreeWalker(paragraph, NodeFilter.SHOW_TEXT)
  texts.currentNode = place
  let next = texts.nextNode()
  while (place.contains(next)) next = texts.nextNode()
  const [, marks, rest] =
    /^\s*([，。、；：！？）,.;:!?)]+)([^]*)$/.exec(next?.nodeValue ?? '') ?? []
  if (!next || !marks || rest === undefined) return
  place.dataset['after'] = marks
  next.nodeValue = rest
}

/** Commands that draw nothing themselves. */
const unseen =
  /\\(?:begin|end)\{[^}]*\}|\\(?:text|left|right|math\w+|rm|overset|underset|limits|d?frac)(?![a-z])/g

/** The signs of each row, with an "x" for every command. */
function rowsOf(tex: string): string[] {
  const rows = tex.replace(unseen, '').split('\\\\')
  return rows.map((row) => row.replace(/\\(?:[a-z]+|.)/gi, 'x').replace(/[{}^_&\s]/g, ''))
}

/** The text of a part of a question about as it is read, though its formulas are not typeset yet. */
export function readableText(part: Element): string {
  const copy = part.cloneNode(true) as Element
  for (const place of copy.querySelectorAll(marked)) {
    place.textContent = rowsOf(place.textContent).reduce((a, b) => (a.length > b.length ? a : b))
  }
  return copy.textContent.trim()
}

/** About as much as the formula takes, so that little moves when it comes. */
function roomFor(tex: string): string {
  const rows = rowsOf(tex)
  const width = 0.62 * Math.max(...rows.map(({ length }) => length))
  const height = Math.max(/frac|sum|int|lim|set/.test(tex) ? 1.7 : 1.1, rows.length * 1.5 - 0.4)
  return `width: ${width}em; max-width: 100%; height: ${height}em; overflow: hidden; visibility: hidden`
}

/** What can't be typeset stays as it was written. A question's frame does the same in its own script. */
export function placeFormulas(question: HTMLElement, { formulas }: TypesetFormulas): void {
  for (const [at, place] of question.querySelectorAll(marked).entries()) {
    place.removeAttribute('style')
    place.innerHTML = formulas[at] ?? place.innerHTML
  }
}

/** Chromium neither draws nor tells the brackets and commas of an `mfenced`. */
function spellOut(fenced: Element): void {
  const make = (name: string, ...content: (Node | string)[]) => {
    const element = fenced.ownerDocument.createElementNS(fenced.namespaceURI, name)
    element.append(...content)
    return element
  }
  const signs = (name: string, usual: string) => (fenced.getAttribute(name) ?? usual).trim()
  const separators = signs('separators', ',').replace(/\s/g, '')
  const entries = [...fenced.children].flatMap((entry, at) =>
    at === 0 ? [entry] : [make('mo', separators[at - 1] ?? separators.slice(-1)), entry],
  )
  fenced.replaceWith(
    make('mrow', make('mo', signs('open', '(')), ...entries, make('mo', signs('close', ')'))),
  )
}
