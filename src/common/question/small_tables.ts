import { keepTogether } from './keep_together'

/**
 * Question banks build fractions and roots of small tables, which would end their paragraph. A row that
 * has a line below it ends at the table's baseline, so that all fraction bars lie in one line.
 */
export const smallTableStyle = `
  .as-table {
    display: inline-table;
    margin: 0.25em 0.2em 0;
    border-spacing: 0;
    line-height: 1.25;
    text-align: center;
    vertical-align: 0.3em;
  }
  .as-rows { display: table-row-group; }
  .as-row { display: table-row; }
  .as-cell { display: table-cell; padding: 0.1em 0.15em 0; vertical-align: bottom; }
  .as-block { display: block; }
  .as-table.is-line { margin-inline: 0.15em 0.1em; vertical-align: baseline; }
  .is-line > * > * > .as-cell { vertical-align: baseline; }
  .is-root > * > * > :first-child {
    position: relative;
    min-width: 0.7em;
    -webkit-text-fill-color: transparent;
  }
  .is-root > * > * > :first-child::before {
    position: absolute;
    inset: 0;
    background: currentColor;
    clip-path: polygon(
      0 64%, 30% 54%, calc(52% + 0.5px) 86%, calc(100% - 1px) 0, 100% 0, 100% 1px, calc(52% + 1px) 100%, 52% 100%, 22% 62%, 3% 68%
    );
    content: '';
  }
  .as-table :is(sub, sup) { font-size: 0.7em; line-height: 0; }
  .as-table sup { vertical-align: 0.65em; }`

const classes: Record<string, string> = {
  table: 'as-table',
  thead: 'as-rows',
  tbody: 'as-rows',
  tfoot: 'as-rows',
  tr: 'as-row',
  th: 'as-cell',
  td: 'as-cell',
  div: 'as-block',
  p: 'as-block',
}

/** Puts the fractions and roots that are tables into the text. */
export function putSmallTablesIntoText(question: HTMLElement): void {
  const tables = [...question.querySelectorAll<HTMLTableElement>('span table')]
  // the inner ones first
  for (const table of tables.toReversed()) if (isFormula(table)) putIntoText(table)
}

const cellsOf = (table: HTMLTableElement) => [...table.rows].flatMap(({ cells }) => [...cells])

function isFormula(table: HTMLTableElement): boolean {
  const cells = cellsOf(table)
  if (cells.length > 2) return false
  const isFramed = parseFloat(table.border) > 0
  return parseFloat(table.cellSpacing) < 0 || (!isFramed && cells.some(hasOnlyItsLine))
}

const hasOnlyItsLine = ({ style }: HTMLElement) =>
  !isLine(style.borderLeftStyle) &&
  (isLine(style.borderTopStyle) || isLine(style.borderBottomStyle))

const isLine = (style: string) => style !== '' && style !== 'none' && style !== 'hidden'

function putIntoText(table: HTMLTableElement): void {
  const cells = cellsOf(table)
  const names = [table.rows.length === 1 && 'is-line', isRoot(cells) && 'is-root']
  const parts = [table, ...table.querySelectorAll<HTMLElement>(Object.keys(classes).join())]
  const [whole] = parts.map(asSpan)
  whole?.classList.add(...names.filter((name) => name !== false))
  if (whole) keepTogether(whole)
}

/** The sign is a character that few fonts have, or a picture of another page. Here it grows with what it covers. */
function isRoot([sign, radicand]: HTMLElement[]): boolean {
  if (!sign || !radicand || !isLine(radicand.style.borderTopStyle)) return false
  for (const part of [sign, ...sign.querySelectorAll<HTMLElement>('*')]) {
    if (part.style.backgroundImage && part.textContent.trim() === '') part.textContent = '√'
  }
  sign.innerHTML = sign.innerHTML.replace('⎷', '√')
  return sign.textContent.trim() === '√'
}

/** Of its own styles only the lines stay. */
function asSpan(element: HTMLElement): HTMLElement {
  const span = element.ownerDocument.createElement('span')
  span.className = classes[element.localName] ?? ''
  span.style.borderTop = element.style.borderTop
  span.style.borderBottom = element.style.borderBottom
  span.append(...element.childNodes)
  element.replaceWith(span)
  return span
}
