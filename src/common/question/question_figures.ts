import { blocks, readableText } from './question_formulas'

/** On a paragraph or a table, "dotted" is a frame. */
const inText = `:where(:not(${blocks}))`

/**
 * A picture whose height is `auto` would be drawn out in a flexible row, to the height of the text beside it.
 * Words and numbers in a table stay whole, and what is too wide for a phone is pulled.
 */
export const figureStyle = `
  p { margin: 0; }
  p + p { margin-top: 0.4em; }
  :is(p, div, section, table):not([style*='relative']) { box-sizing: border-box; max-width: 100%; }
  figure, blockquote, pre { margin: 0.4em 0; }
  blockquote { padding-left: 1em; }
  video, audio { max-width: 100%; }
  video { height: auto; }
  li[data-list='bullet'] { list-style-type: disc; }
  :where([class*='underline']:not([class*='no-underline'])) { text-decoration: underline; }
  :where([class*='underline']:empty:not([class*='no-underline'])) { border-bottom: 1px solid; }
  :where([class*='underwav'], [class*='wavy']) { text-decoration: underline wavy; }
  :where([class*='underpoint'], [class*='dotted'])${inText} { text-emphasis: dot; text-emphasis-position: under right; }
  :where([class*='script-sub'])${inText} { font-size: 0.8em; vertical-align: sub; line-height: 0; }
  :where([class*='script-super'])${inText} { font-size: 0.8em; vertical-align: super; line-height: 0; }
  img { max-width: 100%; height: fit-content; vertical-align: middle; }
  .question-wide { position: relative; }
  .question-wide > div { overflow: auto; }
  .has-left::before, .has-right::after {
    position: absolute;
    inset: 0.4em 0;
    width: 16px;
    background: linear-gradient(to left, rgb(0 0 0 / 0.2), transparent);
    pointer-events: none;
    content: '';
  }
  .has-left::before { z-index: 1; transform: scaleX(-1); }
  .has-right::after { left: auto; }
  table { margin-block: 0.4em; border-collapse: collapse; }
  td, th { padding: 2px min(10px, 1.4vw); border: 1px solid #dbdfe9; overflow-wrap: normal; }`

/** For a question as a picture, where nothing can be pulled or played: what is too wide is made smaller. */
export const stillFigureStyle = `
  pre { white-space: pre-wrap; }
  .question-wide > div { overflow: visible; }
  .question-wide > div > table { font-size: min(1em, (100vw - 30px) / var(--letters)); }
  td, th { padding-inline: 0.4em; white-space: normal; }
  audio, video { display: none; }`

/** What text programs and page editors lay out with styles. Those of formulas stay. */
const laidOut = ':is(p, div, section, span, li, figure, table, img)[style]'

/** Lays a cleaned question out for a screen: its own styles were made for paper and for wide pages. */
export function arrangeFigures(question: HTMLElement): void {
  for (const sheet of question.querySelectorAll('style')) {
    sheet.textContent = bounded(sheet.textContent)
  }
  for (const styled of question.querySelectorAll('[style]')) {
    styled.setAttribute('style', bounded(styled.getAttribute('style') ?? ''))
  }
  for (const styled of question.querySelectorAll<HTMLElement>(laidOut)) keepInSight(styled)
  for (const image of question.querySelectorAll('img')) {
    loadAtOnce(image)
    keepShape(image)
    keepWidthBesideText(image)
  }
  for (const table of question.querySelectorAll<HTMLTableElement>('table:not(.table-formula)'))
    arrangeTable(table)
  for (const program of question.querySelectorAll('pre')) letPull(program)
}

/** The frame is as high as its question, so a share of the frame's height would grow without end. */
function bounded(style: string): string {
  return style.replace(/(?<![\w+/])[\d.]+[dsl]?v(?:h|b|max)\b/gi, 'auto')
}

function keepInSight(element: HTMLElement): void {
  const { style } = element
  const hasFigure = element.matches('img') || element.querySelector('img') !== null
  if (isAdrift(element, hasFigure)) {
    style.position = 'static'
    style.margin = ''
  }
  // a formula was lowered to its line, where it stands anyway
  const hasFormula = hasFigure || element.querySelector('math, [data-qor-formula]') !== null
  if (style.position === 'relative' && hasFormula) style.top = ''
  // an indent takes at most a quarter of the page, and none leads out of it
  for (const side of ['marginLeft', 'marginRight', 'marginTop', 'marginBottom'] as const) {
    if (/^-?[\d.]+[a-z]+$/.test(style[side])) style[side] = `clamp(0px, ${style[side]}, 25vw)`
  }
  if (element.matches('img') && style.marginLeft) {
    style.maxWidth = `calc(100% - ${style.marginLeft})`
  }
  if (element.matches('img, table')) return
  // on a phone a text has more lines
  if (style.position !== 'relative' && style.height) {
    style.minHeight = style.height
    style.height = ''
  }
  if (style.whiteSpace === 'nowrap' && lengthOf(element) > 20) style.whiteSpace = ''
}

/**
 * What lies "over the text" in a text program would lie on it here, or outside. Names in a drawing keep
 * their places.
 */
function isAdrift({ style, parentElement }: HTMLElement, hasFigure: boolean): boolean {
  if (style.position !== 'absolute' && style.position !== 'fixed') return false
  const drawing = parentElement?.closest<HTMLElement>('[style*="relative"]')
  return style.position === 'fixed' || !drawing || (hasFigure && drawing.style.height === '')
}

/** Pages that load a picture when it comes into sight keep its address elsewhere until then. */
function loadAtOnce(image: HTMLImageElement): void {
  const address = image.dataset['src'] ?? image.dataset['original']
  if (address && !image.getAttribute('src')) image.setAttribute('src', address)
}

/** A picture that is too wide for the screen is made smaller, not narrower. */
function keepShape(image: HTMLImageElement): void {
  const { style } = image
  const height = /^\s*[\d.]+(?=\s*(px\s*)?$)/.exec(image.getAttribute('height') ?? '')
  if (height && !style.height && !style.width && !image.hasAttribute('width')) {
    style.height = `${parseFloat(height[0])}px`
  }
  if (style.width.endsWith('px') && style.height.endsWith('px')) {
    style.aspectRatio = `${parseFloat(style.width)} / ${parseFloat(style.height)}`
    style.height = 'fit-content'
  } else {
    style.objectFit = 'contain'
  }
}

/** A table gives its room to the text, and would leave a stamp of a picture that may shrink. */
function keepWidthBesideText(image: HTMLImageElement): void {
  let isBesideText = false
  let share = 80
  for (let cell = cellAround(image); cell; cell = cellAround(cell.parentElement)) {
    const cells = [...(cell.parentElement?.children ?? [])]
    share /= cells.length
    isBesideText ||= cells.reduce((sum, one) => sum + (one === cell ? 0 : lengthOf(one)), 0) > 20
  }
  if (!isBesideText) return
  const { style } = image
  style.maxWidth = `${share}vw`
  // it would be a share of a cell that is as wide as its picture
  if (style.width.endsWith('%')) style.width = ''
  if (image.getAttribute('width')?.endsWith('%')) image.removeAttribute('width')
}

const cellAround = (element: Element | null | undefined) => element?.closest('td, th')

const lengthOf = (element: Element) => readableText(element).replace(/\s/g, '').length

/** Its edges show where it goes on. */
function letPull(wide: HTMLElement): void {
  const { ownerDocument } = wide
  const frame = ownerDocument.createElement('div')
  const pulled = ownerDocument.createElement('div')
  frame.className = 'question-wide'
  wide.replaceWith(frame)
  frame.append(pulled)
  pulled.append(wide)
}

function arrangeTable(table: HTMLTableElement): void {
  const widths = [...table.rows].map(({ cells }) =>
    [...cells].reduce((sum, cell) => sum + keepWordsWhole(cell), 0),
  )
  const isBesideText = table.style.float || /^(left|right)$/i.test(table.align)
  if (isBesideText || cellAround(table.parentElement)) return
  letPull(table)
  const letters = Math.max(...widths)
  // the narrowest board, that of a phone, has room for these
  if (letters < 45) return
  table.style.setProperty('--letters', String(letters))
  for (const styled of table.querySelectorAll<HTMLElement>('[style]')) styled.style.fontSize = ''
}

/**
 * A number keeps its sign. A Chinese text, which may break anywhere, has two characters on a line, and four
 * where a row begins. Answers about how wide the cell is at least, in `em`.
 */
function keepWordsWhole(cell: HTMLTableCellElement): number {
  const text = readableText(cell)
  const words = text.match(/[!-˿＋－]+/g) ?? []
  const chinese = Math.min(
    cell.cellIndex === 0 ? 4 : 2,
    text.match(/\p{Script=Han}/gu)?.length ?? 0,
  )
  if (chinese) cell.style.minWidth = `${chinese}em`
  if (words[0] === text && !cell.querySelector('img')) cell.style.whiteSpace = 'nowrap'
  return Math.max(chinese, ...words.map(({ length }) => length * 0.6)) + 1
}
