import type { Formula, TypesetFormulas } from './formula_typesetter'
import { keepTogether } from './keep_together'
import { braces, replaceFormulas } from './replace_formulas'
import { formulaPlace as marked } from './stored_formulas'

/** The fractions of two lines would touch, and read as one. */
export const formulaPlaceStyle = `
  ${marked}[style^='width'] { display: inline-block; max-width: 100%; margin-top: 0.25em; overflow: hidden; visibility: hidden; }
  ${marked}[data-qor-formula='line'] { display: block; width: fit-content; max-width: 100%; margin: 0.4em auto; }
  ${marked} :is(svg, math) { margin-top: 0.25em; }
  ${marked} svg:not(td *) { max-width: 100%; height: auto; }
  ${marked}::after { content: attr(data-after); }
  .before-formula { margin-right: 1em; }`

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
    place.dataset['qorFormula'] = math.getAttribute('display') === 'block' ? 'line' : 'text'
    // its place has the line, together with the punctuation
    math.removeAttribute('display')
    math.setAttribute('displaystyle', 'true')
    math.replaceWith(place)
    place.append(math)
  }
  let former: HTMLElement | undefined
  return Array.from(question.querySelectorAll<HTMLElement>(marked), (place) => {
    arrangeInLine(place, former)
    former = place
    const math = place.querySelector('math')
    // the browser knows the names of all characters, and draws the formula itself until then
    if (math) return { format: 'MathML', source: math.outerHTML }
    place.style.cssText = roomFor(place.textContent)
    return { format: 'TeX', source: place.textContent }
  })
}

const reason = /^\s*(?:[∵∴]|\\(?:because|therefore))/
const nextStep = /^\s*=/

/**
 * Question banks and editors mark every formula for a line of its own. It has one only where it is alone
 * in its paragraph, with the punctuation mark behind it, which would begin the next line. The steps of a
 * solution stand below each other.
 */
function arrangeInLine(place: HTMLElement, former?: HTMLElement): void {
  const isMarkedForLine = place.dataset['qorFormula'] === 'line'
  if (isMarkedForLine && isBeforeFormula(place)) place.classList.add('before-formula')
  const followsText =
    reason.test(place.textContent) ||
    (nextStep.test(place.textContent) && former?.dataset['qorFormula'] !== 'line')
  if (followsText || !isAlone(place) || isOption(place)) place.dataset['qorFormula'] = 'text'
  if (place.dataset['qorFormula'] === 'text') {
    keepTogether(place)
    return
  }
  const behind = [...beside(place, 'nextSibling')]
  place.dataset['after'] = behind.map(seen).join('')
  // its spaces would take a line, too
  for (const node of [...beside(place, 'previousSibling'), ...behind]) node.remove()
}

/** Its letter may lie in a box of its own, and the formula in several. */
function isOption(place: HTMLElement): boolean {
  let box: Node | null = place.closest(blocks)
  while (box) {
    const former = box.previousSibling ? seen(box.previousSibling) : ''
    if (former !== '') return /^[(（]?[A-HＡ-Ｈ][)）]?[．.、:：]?$/.test(former)
    box = box.previousSibling ?? box.parentNode
  }
  return false
}

function isBeforeFormula(place: HTMLElement): boolean {
  const next = nearest(place, 'nextSibling')
  return next !== undefined && seen(next).startsWith(aFormula)
}

function isAlone(place: HTMLElement): boolean {
  if (place.closest('li, dd, td, th')) return false
  if (nearest(place, 'previousSibling')) return false
  for (const node of beside(place, 'nextSibling')) {
    if (!/^[，。．、；：！？）,.;:!?)]*$/.test(seen(node))) return false
  }
  return true
}

type Side = 'previousSibling' | 'nextSibling'

/** The first thing that a reader sees on one side of it in its paragraph. */
export function nearest(place: ChildNode, side: Side): ChildNode | undefined {
  for (const node of beside(place, side)) if (seen(node) !== '') return node
  return undefined
}

/** What stands on one side of it in its paragraph, the nearest first. */
function* beside(place: ChildNode, side: Side): Generator<ChildNode, void> {
  let node: ParentNode | ChildNode | null = place
  while (node && !isBlock(node)) {
    const next: ChildNode | null = node[side]
    if (next && isBlock(next)) return
    if (next) yield next
    node = next ?? node.parentNode
  }
}

export const blocks = `address, article, aside, blockquote, body, center, dd, div, dl, dt, fieldset, figcaption, figure,
  footer, form, h1, h2, h3, h4, h5, h6, header, hr, li, main, ol, p, pre, section, table, td, th, ul`
const isBlock = (node: Node) => node instanceof Element && node.matches(blocks)

export const underlined = "u, [style*='underline'], [class*='underline']"
const things = `br, img, svg, input, select, textarea, button, audio, video, [style*='border'], ${underlined}`
const [aFormula, something] = ['\u{fffb}', '\u{fffc}']

/** What a reader sees of it: the spaces of editors are nothing, but a picture or a blank to fill in is something. */
export function seen(node: Node): string {
  if (!(node instanceof Element))
    return (node.nodeValue ?? '').replace(/[\s\u200b-\u200d\u2060]/g, '')
  if (node.matches(marked)) return aFormula
  if (node.matches(things)) return something
  return Array.from(node.childNodes, seen).join('')
}

/** Commands that draw nothing themselves. */
const unseen =
  /\\(?:begin|end)\{[^}]*\}|\\(?:left|right)\.|\\(?:text|left|right|math\w+|rm|overset|underset|limits)(?![a-z])/g

const fraction = new RegExp(String.raw`\\[cdt]?frac\s*(${braces})\s*(${braces})`, 'g')

/** A fraction is as wide as the longer of its parts. */
function withoutFractions(tex: string): string {
  const flat = tex.replace(fraction, (_, over: string, under: string) =>
    over.length > under.length ? over : under,
  )
  return flat === tex ? tex : withoutFractions(flat)
}

/** The signs of a row, with an "x" for every command. */
const signsOf = (row: string) =>
  withoutFractions(row)
    .replace(unseen, '')
    .replace(/\\(?:(sin|cos|tan|log|ln)|[a-z]+|.)/gi, '$1x')
    .replace(/[{}^_&\s]/g, '')

const rowsOf = (tex: string) => tex.split('\\\\').filter((row) => signsOf(row) !== '')

const widest = (tex: string) =>
  rowsOf(tex)
    .map(signsOf)
    .reduce((a, b) => (a.length > b.length ? a : b), '')

/** The text of a part of a question about as it is read, though its formulas are not typeset yet. */
export function readableText(part: Element): string {
  const copy = part.cloneNode(true) as Element
  for (const place of copy.querySelectorAll(marked)) place.textContent = widest(place.textContent)
  return copy.textContent.trim()
}

/** About as much as the formula takes, so that little moves when it comes. */
function roomFor(tex: string): string {
  const signs = widest(tex)
  const width = 0.63 * (signs.length + signs.replace(/[^-+=<>]/g, '').length)
  const height = rowsOf(tex).reduce((sum, row) => sum + heightOf(row), 0)
  const depth = height > 1.6 ? height / 2 - 0.25 : 0.3
  return `width: ${width}em; height: ${height}em; vertical-align: ${-depth}em`
}

function heightOf(row: string): number {
  if (/\\(sum|int)/.test(row)) return 2.8
  if (/frac|binom/.test(row)) return /frac[^}]*\\frac/.test(row) ? 3.2 : 2.4
  return /over|under|lim|sqrt/.test(row) ? 1.5 : 1.25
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
