import { underlined } from './question_formulas'
import { hasLine, hasLineAbove, isLine, readTable, sideOf, withIndex } from './read_table'

/** Question banks build formulas of small tables. Here they become MathML, which is typeset as all others. */
export function readTableFormulas(question: HTMLElement): void {
  for (const table of question.querySelectorAll<HTMLTableElement>('span table')) {
    // what lies in another formula has become a part of it
    if (!question.contains(table) || !isFormula(table)) continue
    if (canBeRead(table)) replaceByMath(table)
    else keepInText(table)
  }
}

/** For those that stay tables. */
export const tableFormulaStyle = `
  .table-formula { display: inline-table; margin: 0; vertical-align: middle; text-align: center; }
  .table-formula td { padding: 0 2px; border-width: 0; }`

function isFormula(table: HTMLTableElement): boolean {
  const cells = cellsOf(table)
  if (parseFloat(table.border) > 0 || cells.some((cell) => hasLine(cell) && hasSide(cell)))
    return false
  return parseFloat(table.cellSpacing) < 0 || (cells.length < 3 && cells.some(hasLine))
}

/** MathML can't hold these. */
const foreign = 'img, input, select, textarea, button, audio, video, svg, math, [data-qor-formula]'
const drawn = '[style*="url("]'
/** Signs that no name tells, in formulas that stay tables. */
export const signPictures = `.table-formula ${drawn}`

const canBeRead = (box: HTMLElement) =>
  !box.querySelector(foreign) &&
  ![...box.querySelectorAll<HTMLElement>('td, th')].some(hasSide) &&
  [...box.querySelectorAll<HTMLElement>(drawn)].every(signOf)

const cellsOf = (table: HTMLTableElement) => [...table.rows].flatMap(({ cells }) => [...cells])
const hasSide = ({ style }: HTMLElement) =>
  isLine(style.borderLeftStyle) || isLine(style.borderRightStyle)

/** A picture's name is the code of its sign, as in "8594.png" or "123L.png". A root's is told by the line behind it. */
function signOf(picture: HTMLElement): string {
  const [, code] = /["/](\d{2,5})[A-Z]?\.\w+["?]/.exec(picture.style.backgroundImage) ?? []
  if (picture.textContent.trim() !== '') return ''
  if (code !== undefined) return String.fromCodePoint(Number(code))
  const cell = picture.closest('td, th')
  const next =
    cell?.nextElementSibling ??
    cell?.parentElement?.previousElementSibling?.querySelector('[rowspan]')
  return next instanceof HTMLElement && hasLineAbove(next) ? '√' : ''
}

function replaceByMath(table: HTMLTableElement): void {
  const behind = indexBehind(table)
  for (const part of behind ? [table, behind] : [table]) {
    for (const box of part.querySelectorAll<HTMLElement>('td, th, div, p, span, u')) writeSign(box)
  }
  const formula = behind ? withIndex(readTable(table), behind) : readTable(table)
  behind?.remove()
  // a minus in the text would join a fraction's line
  table.outerHTML = `<math><mpadded width="+0.24em" lspace="0.12em">${formula}</mpadded></math>`
}

/** Signs are pictures, lines that a dot holds up, and blanks to fill in. */
function writeSign(box: HTMLElement): void {
  const text = box.textContent.trim()
  if (box.matches(drawn)) box.textContent = signOf(box)
  else if (box.matches(underlined) && text === '') box.textContent = '____'
  else if (hasLine(box) && (text === '.' || (text === '' && !box.matches('td, th')))) {
    box.textContent = '―'
    box.style.border = 'none'
  }
}

/** The index of a bracket stands in the text. */
function indexBehind(table: HTMLTableElement): HTMLElement | undefined {
  const next = (table.nextSibling ? table : table.parentElement)?.nextSibling
  return next instanceof HTMLElement && sideOf(next) && canBeRead(next) ? next : undefined
}

/** A table would end its paragraph. */
function keepInText(table: HTMLTableElement): void {
  table.classList.add('table-formula')
  const paragraph = table.closest('p')
  if (!paragraph) return
  const text = table.ownerDocument.createElement('div')
  text.style.cssText = paragraph.style.cssText
  text.append(...paragraph.childNodes)
  paragraph.replaceWith(text)
}
